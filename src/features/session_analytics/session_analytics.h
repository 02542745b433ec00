// Sends data about the device and the player's settings to analytics, on launch and at the start of every
// session.
#pragma once

#include "base/scope.h"
#include "base/terms/settings.h"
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

}  // namespace session_analytics
