/*
 * Converts the platform's list of preferred languages into codes or language records, keeping its
 * order. Both methods request the list again on each call.
 */
#include "ui/texts/language_detector.h"

#include "platform/services/vard_utils.h"

namespace ui {

std::vector<std::string> LanguageDetector::GetLocalizationCodes() const {
  std::vector<std::string> codes;
  for (const platform::Language& language : _vardUtils.GetDevicePreferredLanguages()) {
    // The codes go from specific to general, so a caller that takes the first supported one gets
    // the closest match. A language without script and country adds just its plain code.
    if (!language.Script.empty()) codes.push_back(language.Code + "_" + language.Script);
    if (!language.Country.empty()) codes.push_back(language.Code + "_" + language.Country);
    codes.push_back(language.Code);
  }
  return codes;
}

std::vector<LocalizationLanguage> LanguageDetector::GetLanguages() const {
  std::vector<LocalizationLanguage> languages;
  for (const platform::Language& language : _vardUtils.GetDevicePreferredLanguages()) {
    languages.push_back({language.Code, language.Country, language.Script});
    languages.back().FixValues();
  }
  return languages;
}

}  // namespace ui
