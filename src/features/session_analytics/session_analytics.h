// Tells analytics of the device and of the player's settings: once when it is made, and at the start of every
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

  static void SendSessionEachNDays();  // for a caller that has a rule for when

 private:
  void OnSessionStateChanged(platform::VardSessionState state) const;

  Services _services;
  base::Scope _scope;
};

// The file of that event's period. Without it, what earlier versions kept in the preferences is taken over.
class SessionAnalyticsDataSerializationController final : public core::SaveFile<SessionAnalyticsData> {
 public:
  static constexpr std::string_view FileName = "session_analytics.dat";
  SessionAnalyticsDataSerializationController(base::Path file, const core::IDataProvider& preferences);
};

}  // namespace session_analytics
