#include "ui/texts/localization_extension.h"

#include "base/terms/game_modes.h"
#include "base/text.h"
#include "ui/texts/arabic_fixer.h"
#include "ui/texts/plain_text.h"

namespace ui {

namespace {
std::string NameOf(base::LevelDifficulty difficulty) {
  return base::ToLower(base::NameOf(difficulty));
}
}  // namespace

std::string ToLocalizationKeyMenu(base::LevelDifficulty difficulty) {
  return "main_menu_newgame_" + NameOf(difficulty);
}
std::string ToLocalizationKeyWinScreen(base::LevelDifficulty difficulty) {
  return "win_screen_difficulty_" + NameOf(difficulty);
}

std::string GetLocalization(const LocalizationController& localization, std::string_view key) {
  const std::string value = ToDisplayText(localization, localization.GetValueByKey(key));
  return localization.IsArabic() ? FixArabic(value) : value;
}

std::string GetWinScreenLocalizedDifficulty(const LocalizationController& localization,
                                            base::LevelDifficulty difficulty) {
  return GetLocalization(localization, ToLocalizationKeyWinScreen(difficulty));
}
std::string GetTrendLocalizedDifficulty(const LocalizationController& localization,
                                        base::LevelDifficulty difficulty) {
  return GetLocalization(localization, "trend_" + NameOf(difficulty));
}
std::string GetResetStatisticDescription(const LocalizationController& localization,
                                         base::LevelDifficulty difficulty) {
  return GetLocalization(localization, NameOf(difficulty) + "_statistics_will_be_lost");
}

std::string GetTrendDescription(const LocalizationController& localization, std::string_view key) {
  const std::string text = GetLocalization(localization, key);
  return base::Replace(base::Replace(text, "<b>", "<#FFD60A>"), "</b>", "</color>");
}

std::string GetFloatLocalization(const LocalizationController& localization, float value) {
  const int whole = static_cast<int>(value);
  const int hundredths = static_cast<int>((value - static_cast<float>(whole)) * 100);
  return base::Format("{0}{1}{2:00}", whole, localization.GetValueByKey("fractional_separator"), hundredths);
}

}  // namespace ui
