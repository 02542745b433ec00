/*
 * Answers text lookups from two sources, the game's own provider and the manager of added
 * providers; the overloads of GetValueByKey differ in which comes first. SetLanguage updates both
 * sources and the number formatter before it raises OnLanguageChange, so listeners can read the
 * new texts and separators at once. Initialize raises the same signal for the starting language,
 * so one handler covers both cases.
 */
#include "ui/texts/localization_controller.h"

#include "base/runtime.h"
#include "core/services/project_context.h"

namespace ui {

LocalizationController::LocalizationController(LocalizationTextFileProvider& provider)
    : _provider(provider), _numberFormatter(provider) {}

LocalizationController* LocalizationController::Instance() {
  return core::ProjectContext::GetInstance<LocalizationController>();
}

void LocalizationController::Initialize() {
  if (_isInitialized) return;
  // Set the flag before raising the signal, so that a listener that calls Initialize again returns
  // at once.
  _isInitialized = true;
  // The formatter read its separators in the constructor, and the provider's language may have
  // changed since then.
  _numberFormatter.ConfigureCultureInfo();
  OnLanguageChange.Invoke();
}

std::string LocalizationController::GetValueByKey(std::string_view key, bool useAdditionalAsFallback) const {
  const std::string* text = _provider.TryGetValue(key);
  // Only a missing key leads to the second source. A key whose text is empty counts as found.
  if (!text && useAdditionalAsFallback) text = _providersManager.TryGetValueByKey(key);
  return text ? *text : "";
}

std::string LocalizationController::GetValueByKey(std::string_view key, std::string_view type,
                                                  bool useMainAsFallback) const {
  const std::string* text = _providersManager.TryGetValueByKey(key, type);
  if (!text && useMainAsFallback) text = _provider.TryGetValue(key);
  return text ? *text : "";
}

std::string LocalizationController::GetPlaceholderForMissingKey(std::string_view key) {
  const bool isEmptyOnPurpose = _provider.TryGetValue(key) || _providersManager.TryGetValueByKey(key);
  if (isEmptyOnPurpose) return "";
  // The set accepts each key once, so a text that is requested again and again causes a single
  // warning per controller.
  const bool isFirstReport = _reportedKeys.emplace(key).second;
  if (isFirstReport) base::LogWarning("[Localization]", "no text for " + std::string(key));
#ifdef NDEBUG
  return "";
#else
  return std::string(key);
#endif
}

void LocalizationController::SetLanguage(std::string_view languageCode) {
  // Only the exact current code is ignored. Another spelling of the same language passes this
  // check, so the separators are read and the signal is raised again.
  if (languageCode.empty() || languageCode == GetActual()) return;
  // Copy the code, because `languageCode` may refer to a string that changes below.
  const std::string code(languageCode);
  _provider.SetActualLocalization(code);
  _providersManager.SetLanguageCode(code);
  _numberFormatter.ConfigureCultureInfo();
  OnLanguageChange.Invoke();
}

std::vector<std::string> LocalizationController::GetAllFileCodes() const {
  std::vector<std::string> codes;
  for (const LocalizationTextFile& file : _provider.Files().FilesList) codes.push_back(file.FileCode());
  return codes;
}

std::vector<std::string> LocalizationController::GetLanguagesList() const {
  std::vector<std::string> codes;
  for (const LocalizationLanguage& language : GetLanguages()) codes.push_back(language.ToString());
  return codes;
}

std::vector<std::string> LocalizationController::GetLanguagesListUnique() const {
  std::vector<std::string> codes;
  for (const LocalizationTextFile& file : _provider.Files().FilesList) codes.push_back(file.LanguageCode);
  return codes;
}

std::vector<LocalizationLanguage> LocalizationController::GetLanguages() const {
  std::vector<LocalizationLanguage> languages;
  // A file can serve several languages, so this list can be longer than the list of files.
  for (const LocalizationTextFile& file : _provider.Files().FilesList)
    languages.insert(languages.end(), file.Languages.begin(), file.Languages.end());
  return languages;
}

std::vector<LocalizationLanguage> LocalizationController::GetLanguagesUnique() const {
  std::vector<LocalizationLanguage> languages;
  for (const LocalizationTextFile& file : _provider.Files().FilesList)
    if (!file.Languages.empty()) languages.push_back(file.Languages.front());
  return languages;
}

bool LocalizationController::TryAddAdditionalProvider(
    std::unique_ptr<AdditionalLocalizationTextFileProvider> provider) {
  if (!provider || !provider->HasAnyLanguageFile()) return false;
  // SetLanguage reaches only providers that have already been added, so a new one has to be given
  // the current language first.
  provider->Initialize(GetActual());
  return _providersManager.AddProvider(std::move(provider));
}

LocalizationListener::LocalizationListener(LocalizationController& localization)
    : _localization(localization), _onLanguageChange(localization.OnLanguageChange.Subscribe([this] {
        // The code is read when the signal arrives. By then SetLanguage has finished the switch,
        // so windows receive the new language.
        LocalizationChanged.Invoke(GetLanguageCode());
      })) {}

}  // namespace ui
