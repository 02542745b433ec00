// Small helpers for the texts that several screens of the game show.
#pragma once

#include <string>
#include <string_view>

#include "base/terms/game_terms.h"
#include "ui/texts/localization_controller.h"

namespace ui {

std::string ToLocalizationKeyMenu(base::LevelDifficulty difficulty);       // "main_menu_newgame_easy"
std::string ToLocalizationKeyWinScreen(base::LevelDifficulty difficulty);  // "win_screen_difficulty_easy"

// The text of a key as it is put into a Text: Arabic shaped. Patterns are filled afterwards.
std::string GetLocalization(const LocalizationController& localization, std::string_view key);
std::string GetWinScreenLocalizedDifficulty(const LocalizationController& localization,
                                            base::LevelDifficulty difficulty);
std::string GetTrendLocalizedDifficulty(const LocalizationController& localization,
                                        base::LevelDifficulty difficulty);
std::string GetResetStatisticDescription(const LocalizationController& localization,
                                         base::LevelDifficulty difficulty);
// What is bold there is sun yellow here.
std::string GetTrendDescription(const LocalizationController& localization, std::string_view key);

// A share of a hundred with two decimals, cut off and not rounded: "12,50".
std::string GetFloatLocalization(const LocalizationController& localization, float value);

}  // namespace ui
