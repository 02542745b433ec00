// Opens the "Me" window. Its row for support messages is hidden until the player receives one.
#pragma once

#include "features/me/me_window_app_state_sender.h"
#include "menu/me_controller.h"

namespace platform {
class VardZendesk;
}

namespace me {

class SudokuMeController final : public menu::ISudokuMeController {
 public:
  struct Services {
    const MeSettings& Settings;
    MeWindowAppStateSender& StateSender;
    platform::VardZendesk& HelpCenter;
    core::GlobalSettingsSerializationController& GlobalSettings;
  };
  explicit SudokuMeController(const Services& services);

  bool IsEnabled() const override { return true; }
  void OpenWindow(const std::vector<base::TabBarButtonType>& tabs) override;

 private:
  void OnMessagesCount(int count);

  Services _services;
  base::Subscription _messagesSubscription;
};

}  // namespace me
