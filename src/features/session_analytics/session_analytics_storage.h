// Stores the data for the event `SessionEachNDays`. Currently unused.
#pragma once

#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
#include "features/session_analytics/wire/session_analytics_data.h"

namespace session_analytics {

// If the file can't be read, uses the preferences, where earlier versions stored the same data.
class SessionAnalyticsDataSerializationController final : public core::SaveFile<SessionAnalyticsData> {
 public:
  static constexpr std::string_view FileName = "session_analytics.dat";
  SessionAnalyticsDataSerializationController(base::Path file, const core::IDataProvider& preferences);
};

}  // namespace session_analytics
