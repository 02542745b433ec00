// Asks the player to rate the game when the time is right, either in our own window or in the system's
// dialog, and handles the player's answer.
#pragma once

#include "features/rating/rules/rate_us_logic_controller.h"
#include "features/rating/screens/rate_us_window.h"
#include "menu/popups/win_screen_popups.h"
#include "menu/win/win_features.h"

namespace rating {

class RateUsController final : public menu::IRatingPrompt {
 public:
  using Placement = RateUsAnalytics::Placement;
  struct Services {
    RateUsLogicController& Logic;
    INativeRateUsProvider& Native;
    RateUsLocalizationFacade& Localization;
    IRateUsUiAdapter& Ui;
  };
  explicit RateUsController(const Services& services) : _services(services) {}

  // Shows the prompt if it is due. Returns whether it was shown.
  bool ShowRateDialog(Placement placement);
  // Shows the prompt even if it isn't due, unless the player has already rated the game or the prompt is
  // disabled.
  bool ShowRateDialogForced(Placement placement);
  void MigrateFromCustomRate(const RateUsMigrationData& data) { _services.Logic.MigrateFromCustomRate(data); }

  bool IsDue() override { return _services.Logic.NeedShowRateUs().Result; }

 private:
  bool ShowSystemDialog(const RateUsConfig& config, Placement placement);
  bool ShowPrompt(const RateUsConfig& config, Placement placement, RateUsAnalytics::Reason ownWindowReason);
  void OpenOwnWindow(const RateUsConfig& config, Placement placement);
  void OnAnswer(RateUsAnalytics::PopupAction action, Placement placement);

  Services _services;
};

class RateUsWinScreenPopup final : public menu::WinScreenPopup {
 public:
  explicit RateUsWinScreenPopup(RateUsController& rating) : _rating(rating) {}
  menu::PopupPriority Priority() const override { return menu::PopupPriority::RateUsWinScreen; }
  bool TryShow() override;

 private:
  RateUsController& _rating;
};

}  // namespace rating
