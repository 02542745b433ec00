// Asks for a rating when it is due, with our own window or the system's dialog, and acts on the answer.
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

  // True when something was shown.
  bool ShowRateDialog(Placement placement);
  // Whatever the counters say, and without moving them; but never to who has rated.
  bool ShowRateDialogForced(Placement placement);
  void MigrateFromCustomRate(const RateUsMigrationData& data) { _services.Logic.MigrateFromCustomRate(data); }

  bool IsDue() override { return _services.Logic.NeedShowRateUs().Result; }

 private:
  bool Show(const RateUsConfig& config, Placement placement, RateUsAnalytics::Reason ownWindowReason);
  void OpenOwnWindow(const RateUsConfig& config, Placement placement);
  void Answer(RateUsAnalytics::PopupAction action, Placement placement);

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
