// Chooses a language file and provides its strings. When the game starts, the choice depends on the device's
// preferred languages.
#pragma once

#include "ui/texts/culture_info.h"
#include "ui/texts/language_detector.h"

namespace ui {

class LocalizationTextFileProviderBase {
 public:
  virtual ~LocalizationTextFileProviderBase() = default;

  // Returns null if the current file doesn't contain the key.
  const std::string* TryGetValue(std::string_view key) const;
  const LocalizationData& GetActualLocalization() const { return _actualLocalizationData; }

  // "Actual" refers to the current language, and "Default" to the one that is used if no other fits.
  const std::string& GetActualCode() const { return GetCode(_actual); }
  std::string GetActualFileCode() const { return _actual ? _actual->FileCode() : ""; }
  std::vector<std::string> GetActualCodes() const;
  std::vector<LocalizationLanguage> GetActualLanguages() const;
  const std::string& GetDefaultCode() const { return GetCode(_default); }
  std::vector<LocalizationLanguage> GetDefaultLanguages() const;
  const LocalizationTextFiles& Files() const { return _localizationFiles; }
  bool IsExist(std::string_view code) const;  // whether a file lists exactly this code
  bool IsArabic() const { return _actual && _actual->IsArabic; }

  // Switches to this language, or to the default one if the game doesn't support it. Skips files that can't
  // be read. If no file can be read, keeps the current strings.
  void SetActualLocalization(std::string_view code);

 protected:
  explicit LocalizationTextFileProviderBase(LocalizationTextFiles files);
  LocalizationTextFileProviderBase(const LocalizationTextFileProviderBase&) = delete;

  bool TrySetFile(const LocalizationTextFile* file);
  void ParseLanguageCode(std::string_view code);

  bool _isInitialized = false;

 private:
  static const std::string& GetCode(const LocalizationTextFile* file);
  bool TrySetCode(std::string_view code);

  const LocalizationTextFiles _localizationFiles;
  const LocalizationTextFile* _default = nullptr;
  const LocalizationTextFile* _actual = nullptr;
  LocalizationData _actualLocalizationData;
};

// The strings of the game itself, or of a module with its own LocalizationController.
class LocalizationTextFileProvider final : public LocalizationTextFileProviderBase {
 public:
  LocalizationTextFileProvider(const ILanguageDetector& detector, LocalizationTextFiles files,
                               CultureInfoConfig cultureInfoConfig);
  void Initialize();  // only the first call has an effect

  // Returns an empty string if the current language has no separator of its own.
  std::string GetSeparator(SeparatorType type) const;

 private:
  bool ParseLanguages(const std::vector<LocalizationLanguage>& languages);

  const ILanguageDetector& _languageDetector;
  const CultureInfoConfig _cultureInfoConfig;
};

// The strings that a feature adds to the game. They always follow the game's language.
class AdditionalLocalizationTextFileProvider final : public LocalizationTextFileProviderBase {
 public:
  AdditionalLocalizationTextFileProvider(std::string type, std::string name, LocalizationTextFiles files,
                                         int priority);
  void Initialize(std::string_view actualCode);  // only the first call has an effect

  const int ProviderPriority;      // the highest priority is searched first
  const std::string ProviderName;  // the provider's type, despite the name
  const std::string InternalName;

  bool HasAnyLanguageFile() const { return !Files().FilesList.empty(); }
  bool HasLanguageCode(std::string_view code) const { return IsExist(code); }
};

}  // namespace ui
