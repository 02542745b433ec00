// Chooses the language file that is in use and answers from it: for the game's own texts by the languages of
// the device, for those of a downloaded feature by the language that the game has.
#pragma once

#include "ui/texts/culture_info.h"
#include "ui/texts/language_detector.h"

namespace ui {

class LocalizationTextFileProviderBase {
 public:
  virtual ~LocalizationTextFileProviderBase() = default;

  // None when the file in use lacks the key.
  const std::string* TryGetValue(std::string_view key) const;
  const LocalizationData& GetActualLocalization() const { return _actualLocalizationData; }

  // Of the file in use, of the default one, of all.
  const std::string& GetActualCode() const { return Code(_actual); }
  std::string GetActualFileCode() const { return _actual ? _actual->FileCode() : ""; }
  std::vector<std::string> GetActualCodes() const;
  std::vector<LocalizationLanguage> GetActualLanguages() const;
  const std::string& GetDefaultCode() const { return Code(_default); }
  std::vector<LocalizationLanguage> GetDefaultLanguages() const;
  const LocalizationTextFiles& Files() const { return _localizationFiles; }
  bool IsExist(std::string_view code) const;  // a file lists exactly this code
  bool IsArabic() const { return _actual && _actual->IsArabic; }

  // Switches to the file that the code means, or to the default one. A file that can't be read leaves its
  // place to the next; when none can, everything stays as it is.
  void SetActualLocalization(std::string_view code);

 protected:
  explicit LocalizationTextFileProviderBase(LocalizationTextFiles files);
  LocalizationTextFileProviderBase(const LocalizationTextFileProviderBase&) = delete;

  bool TrySetFile(const LocalizationTextFile* file);
  void ParseLanguageCode(std::string_view code);

  bool _isInitialized = false;

 private:
  static const std::string& Code(const LocalizationTextFile* file);
  bool TrySetCode(std::string_view code);

  const LocalizationTextFiles _localizationFiles;
  const LocalizationTextFile* _default = nullptr;
  const LocalizationTextFile* _actual = nullptr;
  LocalizationData _actualLocalizationData;
};

// The texts of the game.
class LocalizationTextFileProvider final : public LocalizationTextFileProviderBase {
 public:
  LocalizationTextFileProvider(const ILanguageDetector& detector, LocalizationTextFiles files,
                               CultureInfoConfig cultureInfoConfig);
  void Initialize();  // once

  // Empty when the language in use has none of its own.
  std::string GetSeparator(SeparatorType type) const;

 private:
  bool ParseLanguages(const std::vector<LocalizationLanguage>& languages);

  const ILanguageDetector& _languageDetector;
  const CultureInfoConfig _cultureInfoConfig;
};

// The texts that a feature brings along. Those of one type belong together.
class AdditionalLocalizationTextFileProvider final : public LocalizationTextFileProviderBase {
 public:
  AdditionalLocalizationTextFileProvider(std::string type, std::string name, LocalizationTextFiles files,
                                         int priority);
  void Initialize(std::string_view actualCode);  // once

  const int ProviderPriority;      // the highest is asked first
  const std::string ProviderName;  // the type
  const std::string InternalName;

  bool HasAnyLanguageFile() const { return !Files().FilesList.empty(); }
  bool HasLanguageCode(std::string_view code) const { return IsExist(code); }
};

}  // namespace ui
