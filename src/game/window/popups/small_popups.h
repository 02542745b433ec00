// Popups with questions or news, shown over a level or the main menu.
#pragma once

#include "base/terms/game_terms.h"
#include "ui/windows/windows_manager.h"

namespace game {

// Tells the player that the board is full but wrong, and offers to turn on mistake checking.
void OpenWrongSolutionPopup(ui::WindowsManager& windows, ui::Action onPopupClosed);

// These popups introduce a feature to the player.
void OpenFastModePopup(ui::WindowsManager& windows);
void OpenUserProgressPopup(ui::WindowsManager& windows);

struct FastGiantDeleteSettings {
  // The difficulty that the popup recommends as a replacement for the removed ones, or Undefined.
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Undefined;
  ui::Action OnClick;  // called when the popup closes, no matter how
};
// Tells the player that the difficulties Fast and Giant were removed from the game.
void OpenFastGiantDeletePopup(ui::WindowsManager& windows, FastGiantDeleteSettings settings);

// Starts a new level. For analytics, `popupId` is the id of the open popup, and `screenId` the id of the
// screen below it.
void StartLevelOfDifficulty(base::LevelDifficulty difficulty, std::string_view screenId,
                            std::string_view popupId);

}  // namespace game
