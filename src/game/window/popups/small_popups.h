// Popups with questions or news, over a level or the main menu. They look like alerts.
#pragma once

#include "base/terms/game_terms.h"
#include "ui/windows/windows_manager.h"

namespace game {

// For a board that is full but wrong while mistakes aren't shown. The player can turn on mistake checking
// here.
void OpenWrongSolutionPopup(ui::WindowsManager& windows, ui::Action onPopupClosed);

// These two functions open a popup that introduces a feature.
void OpenFastModePopup(ui::WindowsManager& windows);
void OpenUserProgressPopup(ui::WindowsManager& windows);

struct FastGiantDeleteSettings {
  // The difficulty that is offered instead, or Undefined.
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Undefined;
  ui::Action OnClick;  // called for every way to close the popup
};
// Tells the player that two difficulties, Fast and Giant, were removed from the game.
void OpenFastGiantDeletePopup(ui::WindowsManager& windows, FastGiantDeleteSettings settings);

// Starts a new ordinary level. `popup` is the id of the popup that was open, and `screen` is the id of the
// screen below it. Both are used for analytics.
void StartLevelOfDifficulty(base::LevelDifficulty difficulty, std::string_view screen,
                            std::string_view popup);

}  // namespace game
