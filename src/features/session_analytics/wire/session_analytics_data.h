// The data in "session_analytics.dat". It is meant for the event `SessionEachNDays`, which isn't sent yet.
#pragma once

#include "serialization/record.h"

namespace session_analytics {

struct SessionAnalyticsData {
  std::string DayStart;
  std::string DayEnd;
  bool DaySent = false;
  bool IsMigrated = false;

  bool operator==(const SessionAnalyticsData&) const = default;
};

}  // namespace session_analytics

template <>
struct serialization::Record<session_analytics::SessionAnalyticsData> {
  using Data = session_analytics::SessionAnalyticsData;
  static constexpr RecordInfo Info{.name = "SessionAnalyticsData", .classId = 1, .payloadType = 32};
  static constexpr std::tuple Fields{Field{1, &Data::DayStart}, Field{2, &Data::DayEnd},
                                     Field{3, &Data::DaySent}, Field{4, &Data::IsMigrated}};
};
