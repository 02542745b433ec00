/*
 * Fills the session data from older preferences through the import step of SaveFile.
 */
#include "features/session_analytics/session_analytics_storage.h"

namespace session_analytics {

SessionAnalyticsDataSerializationController::SessionAnalyticsDataSerializationController(
    base::Path file, const core::IDataProvider& preferences)
    : SaveFile(std::move(file)) {
  // DaySent falls back to false if its preference is missing. The key strings must stay unchanged,
  // or the old values won't be found.
  ImportOldValues([&](SessionAnalyticsData& data) {
    data.DayStart = preferences.GetValue<std::string>("SessionVardDayStart");
    data.DayEnd = preferences.GetValue<std::string>("SessionVardDayEnd");
    data.DaySent = preferences.GetValue("SessionVardDaySent", false);
  });
}

}  // namespace session_analytics
