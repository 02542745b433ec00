// Announces on the win screen of an ordinary level that a difficulty was unlocked.
#pragma once

#include "features/unlock/rules/unlock_difficulty_controller.h"
#include "game/window/popups/unlock_difficulty_popup.h"
#include "menu/popups/win_screen_popups.h"
#include "ui/windows/windows_manager.h"

namespace unlock {

class UnlockDifficultyWinScreenPopup final : public menu::WinScreenPopup {
 public:
  explicit UnlockDifficultyWinScreenPopup(UnlockDifficultyController& locks) : _locks(locks) {}
  menu::PopupPriority Priority() const override { return menu::PopupPriority::UnlockDifficultyWinScreen; }

  bool TryShow() override {
    const base::LevelDifficulty newest = _locks.GetLastUnlockedDifficulty();
    if (GameType != base::GameType::Default || !_locks.NeedShowUnlockPopup(newest)) return false;
    WindowsManager->Open<game::UnlockDifficultyPopupController>(
        game::UnlockDifficultySettings{newest, _locks.GamesNeeded(newest)}, true);
    _locks.SaveUnlockPopupShown(newest);
    return true;
  }

  // Called after the win screen has chosen which popup to show. The announcement then counts as shown, even
  // if the win screen has chosen another popup.
  void UpdateValues() override {
    const base::LevelDifficulty newest = _locks.GetLastUnlockedDifficulty();
    if (_locks.NeedShowUnlockPopup(newest)) _locks.SaveUnlockPopupShown(newest);
  }

 private:
  UnlockDifficultyController& _locks;
};

}  // namespace unlock
