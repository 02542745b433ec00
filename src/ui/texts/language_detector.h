// Provides the device's preferred languages, most preferred first.
#pragma once

#include "ui/texts/localization_files.h"

namespace platform {
class VardUtils;
}

namespace ui {

class ILanguageDetector {
 public:
  virtual ~ILanguageDetector() = default;
  // Returns up to three codes for each language, for example "zh_Hant", "zh_TW" and "zh".
  virtual std::vector<std::string> GetLocalizationCodes() const = 0;
  virtual std::vector<LocalizationLanguage> GetLanguages() const = 0;
};

class LanguageDetector final : public ILanguageDetector {
 public:
  explicit LanguageDetector(const platform::VardUtils& vardUtils) : _vardUtils(vardUtils) {}
  std::vector<std::string> GetLocalizationCodes() const override;
  std::vector<LocalizationLanguage> GetLanguages() const override;

 private:
  const platform::VardUtils& _vardUtils;
};

}  // namespace ui
