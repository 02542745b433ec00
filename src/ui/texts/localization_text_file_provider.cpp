/*
 * Keeps a list of language files together with the strings of the one in use, and switches between
 * them. Each switch ends in TrySetFile, which replaces the current file and its strings together
 * or leaves both as they were. The game's provider takes its first language from the detector and
 * matches it by code, country and script, while an additional provider is given a code and
 * resolves it against its own list. Until a file has been loaded, lookups return null and the
 * current code is empty.
 */
#include "ui/texts/localization_text_file_provider.h"

#include <algorithm>

namespace ui {

LocalizationTextFileProviderBase::LocalizationTextFileProviderBase(LocalizationTextFiles files)
    : _localizationFiles(std::move(files)) {
  const auto defaultFile =
      std::ranges::find(_localizationFiles.FilesList, true, &LocalizationTextFile::IsDefault);
  // The first file marked as default counts. The pointer stays valid because the list is a const
  // member and the provider can't be copied.
  if (defaultFile != _localizationFiles.FilesList.end()) _default = &*defaultFile;
}

// The result points into the current map, so don't keep it across a language change, which
// replaces the map.
const std::string* LocalizationTextFileProviderBase::TryGetValue(std::string_view key) const {
  const auto entry = _actualLocalizationData.find(key);
  return entry == _actualLocalizationData.end() ? nullptr : &entry->second;
}

const std::string& LocalizationTextFileProviderBase::GetCode(const LocalizationTextFile* file) {
  // Static because the function returns a reference, which has to outlive the call.
  static const std::string noCode;
  return file ? file->LanguageCode : noCode;
}

std::vector<std::string> LocalizationTextFileProviderBase::GetActualCodes() const {
  return _actual ? _actual->LanguageCodes() : std::vector<std::string>();
}
std::vector<LocalizationLanguage> LocalizationTextFileProviderBase::GetActualLanguages() const {
  return _actual ? _actual->Languages : std::vector<LocalizationLanguage>();
}
std::vector<LocalizationLanguage> LocalizationTextFileProviderBase::GetDefaultLanguages() const {
  return _default ? _default->Languages : std::vector<LocalizationLanguage>();
}

// The code must be spelled as ToString writes it: "ptbr" can be found, "pt-BR" can't.
bool LocalizationTextFileProviderBase::IsExist(std::string_view code) const {
  return std::ranges::any_of(_localizationFiles.FilesList, [&](const LocalizationTextFile& file) {
    return std::ranges::count(file.LanguageCodes(), code) > 0;
  });
}

bool LocalizationTextFileProviderBase::TrySetFile(const LocalizationTextFile* file) {
  // Loads into a local variable first, so that a null or unreadable file leaves the current
  // language untouched.
  auto data = file ? file->CreateData() : std::nullopt;
  if (!data) return false;
  _actual = file;
  _actualLocalizationData = *std::move(data);
  return true;
}

bool LocalizationTextFileProviderBase::TrySetCode(std::string_view code) {
  return std::ranges::any_of(_localizationFiles.FilesList, [&](const LocalizationTextFile& file) {
    // If a file with this code can't be loaded, the search goes on to the next file that lists it.
    return std::ranges::count(file.LanguageCodes(), code) > 0 && TrySetFile(&file);
  });
}

void LocalizationTextFileProviderBase::ParseLanguageCode(std::string_view code) {
  if (!TrySetCode(FixCode(code, _localizationFiles))) TrySetCode(GetDefaultCode());
}

void LocalizationTextFileProviderBase::SetActualLocalization(std::string_view code) {
  // An empty code is ignored, and the current code doesn't cause its file to be read again.
  if (!code.empty() && code != GetActualCode()) ParseLanguageCode(code);
}

// The detector is kept by reference and is first asked in Initialize, so it must still exist then.
LocalizationTextFileProvider::LocalizationTextFileProvider(const ILanguageDetector& detector,
                                                           LocalizationTextFiles files,
                                                           CultureInfoConfig cultureInfoConfig)
    : LocalizationTextFileProviderBase(std::move(files)),
      _languageDetector(detector),
      _cultureInfoConfig(std::move(cultureInfoConfig)) {}

void LocalizationTextFileProvider::Initialize() {
  if (_isInitialized) return;
  _isInitialized = true;
  // The default languages are used only if no device language leads to a file that can be loaded.
  if (!ParseLanguages(_languageDetector.GetLanguages())) ParseLanguages(GetDefaultLanguages());
}

// Uses the first language that has any matching file, even if a later language would match better.
bool LocalizationTextFileProvider::ParseLanguages(const std::vector<LocalizationLanguage>& languages) {
  return std::ranges::any_of(languages, [&](const LocalizationLanguage& language) {
    // Tries just the best file for each language. If that one can't be loaded, the next language
    // follows, not the second-best file.
    return TrySetFile(SelectPreferredFile(language, Files()));
  });
}

std::string LocalizationTextFileProvider::GetSeparator(SeparatorType type) const {
  return _cultureInfoConfig.FindSeparator(GetActualCode(), type);
}

AdditionalLocalizationTextFileProvider::AdditionalLocalizationTextFileProvider(std::string type,
                                                                               std::string name,
                                                                               LocalizationTextFiles files,
                                                                               int priority)
    : LocalizationTextFileProviderBase(std::move(files)),
      ProviderPriority(priority),
      ProviderName(std::move(type)),
      InternalName(std::move(name)) {}

void AdditionalLocalizationTextFileProvider::Initialize(std::string_view actualCode) {
  if (_isInitialized) return;
  _isInitialized = true;
  // The game's code is resolved against this provider's own files, so a feature that lacks the
  // language falls back to its own default.
  ParseLanguageCode(actualCode);
}

}  // namespace ui
