// "ex.dat": the levels that live events have already used, so that players don't get them again too soon.
#pragma once

#include "serialization/record.h"

namespace serialization {

struct EventExcludeData {
  std::map<int, std::vector<int>> Levels;  // by LevelDifficulty, in order of use
  std::int64_t StartTime = 0;              // Unix time when this entry was created

  bool operator==(const EventExcludeData&) const = default;
};

struct EventsExcludeLevelsData {
  std::map<int, EventExcludeData> Events;  // by event id

  bool operator==(const EventsExcludeLevelsData&) const = default;
};

template <>
struct Record<EventExcludeData> {
  static constexpr RecordInfo Info{.name = "EventExcludeData", .classId = 81};
  static constexpr std::tuple Fields{Field{1, &EventExcludeData::Levels, FieldRule::List},
                                     Field{2, &EventExcludeData::StartTime}};
};

template <>
struct Record<EventsExcludeLevelsData> {
  static constexpr RecordInfo Info{.name = "EventsExcludeLevelsData", .classId = 80, .payloadType = 8};
  static constexpr std::tuple Fields{Field{1, &EventsExcludeLevelsData::Events}};
};

}  // namespace serialization
