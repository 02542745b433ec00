// Helper functions for strings that are shown on several screens.
#pragma once

#include <string>
#include <string_view>

#include "base/terms/game_terms.h"
#include "ui/texts/localization_controller.h"

namespace ui {

std::string ToLocalizationKeyMenu(base::LevelDifficulty difficulty);       // "main_menu_newgame_easy"
std::string ToLocalizationKeyWinScreen(base::LevelDifficulty difficulty);  // "win_screen_difficulty_easy"

// Returns the text for a key, prepared for display in the current language. Placeholders such as {0} are left
// for the caller to fill in.
std::string GetLocalization(const LocalizationController& localization, std::string_view key);
std::string GetWinScreenLocalizedDifficulty(const LocalizationController& localization,
                                            base::LevelDifficulty difficulty);
std::string GetTrendLocalizedDifficulty(const LocalizationController& localization,
                                        base::LevelDifficulty difficulty);
std::string GetResetStatisticDescription(const LocalizationController& localization,
                                         base::LevelDifficulty difficulty);
// Like GetLocalization, but shows bold parts in yellow instead.
std::string GetTrendDescription(const LocalizationController& localization, std::string_view key);

// Formats a number with two decimals and the current language's decimal separator, for example "12,50".
// Further decimals are truncated, not rounded.
std::string GetFloatLocalization(const LocalizationController& localization, float number);

}  // namespace ui
