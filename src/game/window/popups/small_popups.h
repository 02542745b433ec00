// Questions and news over a level or over the menu that have the look of an alert.
#pragma once

#include "base/terms/game_terms.h"
#include "ui/windows/windows_manager.h"

namespace game {

// The board is full and wrong, and nothing has told the player so: they may have their mistakes shown from
// now on.
void OpenWrongSolutionPopup(ui::WindowsManager& windows, ui::Action onPopupClosed);

// Each introduces a feature.
void OpenFastModePopup(ui::WindowsManager& windows);
void OpenUserProgressPopup(ui::WindowsManager& windows);

struct FastGiantDeleteSettings {
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Undefined;  // to try instead; Undefined: none
  ui::Action OnClick;                                                   // whatever the player answers
};
// Two difficulties have left the game.
void OpenFastGiantDeletePopup(ui::WindowsManager& windows, FastGiantDeleteSettings settings);

// Deals a new ordinary level and starts it, as the answer to a popup over this screen.
void StartLevelOfDifficulty(base::LevelDifficulty difficulty, std::string_view screen,
                            std::string_view popup);

}  // namespace game
