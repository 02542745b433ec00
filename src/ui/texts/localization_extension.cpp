/*
 * Builds localization keys from difficulty names and prepares texts for display. The functions
 * that return a difficulty's text go through GetLocalization, which looks up the key, converts the
 * text with ToDisplayText and, for languages written from right to left, applies FixArabic last.
 * GetFloatLocalization instead assembles a number around a localized separator.
 */
#include "ui/texts/localization_extension.h"

#include "base/terms/game_modes.h"
#include "base/text.h"
#include "ui/texts/arabic_fixer.h"
#include "ui/texts/plain_text.h"

namespace ui {

namespace {
std::string NameOf(base::LevelDifficulty difficulty) {
  // The keys below contain this name, so changing the name of a difficulty also changes the keys
  // under which its texts must exist.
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
  const std::string text = ToDisplayText(localization, localization.GetValueByKey(key));
  return localization.IsArabic() ? FixArabic(text) : text;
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
  // Shows bold parts in a color instead. Both tags have to be replaced so that they still form a
  // pair: "<b>5</b>" becomes "<#FFD60A>5</color>".
  return base::Replace(base::Replace(text, "<b>", "<#FFD60A>"), "</b>", "</color>");
}

std::string GetFloatLocalization(const LocalizationController& localization, float number) {
  const int wholePart = static_cast<int>(number);
  // The cast cuts off further decimals instead of rounding: 3.0625 leaves 6.25, which becomes 6.
  // The format pads it to "06", since the result would otherwise read as 3.6 instead of 3.06.
  const int hundredths = static_cast<int>((number - static_cast<float>(wholePart)) * 100);
  return base::Format("{0}{1}{2:00}", wholePart, localization.GetValueByKey("fractional_separator"),
                      hundredths);
}

}  // namespace ui
