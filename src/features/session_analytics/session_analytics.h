// Sends data about the device and the player's settings to analytics, on launch and at the start of every
// session.
#pragma once

#include "base/scope.h"
#include "base/terms/settings.h"
#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
#include "features/session_analytics/wire/session_analytics_data.h"
#include "platform/services/vard_app_controller.h"

namespace engine {
class Device;
}

namespace session_analytics {

class SessionAnalytics {
 public:
  struct Services {
    platform::VardAppController& App;
    const base::ISettings& Settings;
    const engine::Device& Device;
  };
  explicit SessionAnalytics(const Services& services);

  static void SendSessionEachNDays();  // not called yet, because there is no rule for when to send it

 private:
  void OnSessionStateChanged(platform::VardSessionState state) const;

  Services _services;
  base::Scope _scope;
};

// Stores the data for the event `SessionEachNDays`. If the file can't be read, uses the preferences, where
// earlier versions stored the same data.
class SessionAnalyticsDataSerializationController final : public core::SaveFile<SessionAnalyticsData> {
 public:
  static constexpr std::string_view FileName = "session_analytics.dat";
  SessionAnalyticsDataSerializationController(base::Path file, const core::IDataProvider& preferences);
};

}  // namespace session_analytics
