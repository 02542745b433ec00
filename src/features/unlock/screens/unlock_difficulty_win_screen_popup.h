// Announces on the win screen of an ordinary level that a difficulty was unlocked.
#pragma once

#include "features/unlock/rules/unlock_difficulty_controller.h"
#include "features/unlock/screens/unlock_difficulty_popup.h"
#include "menu/popups/win_screen_popups.h"
#include "ui/windows/windows_manager.h"

namespace unlock {

class UnlockDifficultyWinScreenPopup final : public menu::WinScreenPopup {
 public:
  explicit UnlockDifficultyWinScreenPopup(UnlockDifficultyController& controller) : _controller(controller) {}
  menu::PopupPriority Priority() const override { return menu::PopupPriority::UnlockDifficultyWinScreen; }

  bool TryShow() override {
    const base::LevelDifficulty unlockedDifficulty = _controller.GetLastUnlockedDifficulty();
    if (GameType != base::GameType::Default || !_controller.NeedShowUnlockPopup(unlockedDifficulty))
      return false;
    WindowsManager->Open<UnlockDifficultyPopupController>(
        UnlockDifficultySettings{unlockedDifficulty, _controller.GamesNeeded(unlockedDifficulty)},
        ui::AsPopup);
    _controller.SaveUnlockPopupShown(unlockedDifficulty);
    return true;
  }

  // Marks the announcement as shown, even if the win screen has chosen another popup.
  void UpdateValues() override {
    const base::LevelDifficulty unlockedDifficulty = _controller.GetLastUnlockedDifficulty();
    if (_controller.NeedShowUnlockPopup(unlockedDifficulty))
      _controller.SaveUnlockPopupShown(unlockedDifficulty);
  }

 private:
  UnlockDifficultyController& _controller;
};

}  // namespace unlock
