// Opens a popup in the main menu that introduces ranks to the player. Wins earn experience points from then
// on.
#pragma once

#include "base/terms/window_ids.h"
#include "features/ranks/rules/user_progress_manager.h"
#include "game/window/popups/feature_introduction.h"
#include "menu/popups/main_screen_popups.h"

namespace ranks {

class UserProgressMainScreenPopup final : public menu::BaseMainScreenPopup {
 public:
  UserProgressMainScreenPopup(ui::WindowsManager& windows, UserProgressManager& manager)
      : _windows(windows), _manager(manager) {
    AddPopupCloseListener(windows, base::WindowsId::UserProgressPopup);
  }
  menu::PopupPriority Priority() const override { return menu::PopupPriority::UserProgress; }

  bool TryShow() override {
    if (!_manager.NeedToShowOnboardingPopup()) return false;
    game::OpenFeatureIntroduction(_windows, base::WindowsId::UserProgressPopup,
                                  _manager.ShowsOnlyExperience() ? "_plain" : "");
    _manager.OnboardingPopupShowed();
    return true;
  }

 private:
  ui::WindowsManager& _windows;
  UserProgressManager& _manager;
};

}  // namespace ranks
