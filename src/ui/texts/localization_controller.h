// Provides the game's strings in the player's language.
//
//   auto& localization = *LocalizationController::Instance();
//   localization.GetValueByKey("common_ok");
//   Listen(localization.OnLanguageChange, [this] { Fill(); });
//
// Layouts don't need this class: <LocalizedText key="common_ok" style="button"/>.
#pragma once

#include <set>

#include "base/enum_names.h"
#include "ui/texts/additional_providers_manager.h"
#include "ui/texts/culture_info.h"
#include "ui/windows/window.h"

namespace ui {

class LocalizationController : public base::Tracked {
 public:
  explicit LocalizationController(LocalizationTextFileProvider& provider);
  virtual ~LocalizationController() = default;
  LocalizationController(const LocalizationController&) = delete;

  // The game's own controller. Modules with their own strings create a separate one.
  static LocalizationController* Instance();

  // Raised after each language change, and once by Initialize.
  base::Signal<> OnLanguageChange;
  void Initialize();

  // Returns the string for a key, or an empty string if there is none. Searches the game's own strings first,
  // then those that features have added.
  std::string GetValueByKey(std::string_view key, bool useAdditionalAsFallback = true) const;
  // Searches the strings that features have added under `type` first, then the game's own strings.
  std::string GetValueByKey(std::string_view key, std::string_view type, bool useMainAsFallback) const;
  std::string GetValueByKey(std::string_view key, const char* type) const = delete;
  // Uses the name of the enumerator as the key.
  template <base::NamedEnum Key, class... Rest>
  std::string GetValueByKey(Key key, const Rest&... rest) const {
    return GetValueByKey(base::NameOf(key), rest...);
  }

  // Call this if GetValueByKey has returned an empty string. If the key doesn't exist, logs a warning. Debug
  // builds then also return the key, so that it appears on the screen.
  std::string GetPlaceholderForMissingKey(std::string_view key);

  // Accepts any spelling of a language code, such as "pt-BR". Unsupported languages select the default one.
  // The choice isn't saved.
  void SetLanguage(std::string_view languageCode);

  const LocalizationTextFileProvider& Provider() const { return _provider; }
  const CultureNumberFormatter& NumberFormatter() const { return _numberFormatter; }
  const std::string& GetActual() const { return _provider.GetActualCode(); }
  std::string GetActualFileCode() const { return _provider.GetActualFileCode(); }
  const std::string& GetDefault() const { return _provider.GetDefaultCode(); }
  bool IsExist(std::string_view language) const { return _provider.IsExist(language); }
  // Whether the current language is written from right to left. If so, windows are mirrored.
  bool IsArabic() const { return _provider.IsArabic(); }
  bool UseHindu() const { return _provider.Files().UseHindu; }
  bool UseHijriCalendar() const { return _provider.Files().UseHijriCalendar; }

  // Return the languages of all language files. GetAllFileCodes and the `Unique` functions return only one
  // value per file.
  std::vector<std::string> GetAllFileCodes() const;
  std::vector<std::string> GetLanguagesList() const;
  std::vector<std::string> GetLanguagesListUnique() const;
  std::vector<LocalizationLanguage> GetLanguages() const;
  std::vector<LocalizationLanguage> GetLanguagesUnique() const;

  // Adds a feature's strings, for example from a pack. Language changes are applied automatically. Returns
  // false if the provider has no files, or if one with the same ProviderName and InternalName exists.
  bool TryAddAdditionalProvider(std::unique_ptr<AdditionalLocalizationTextFileProvider> provider);
  bool TryRemoveProvider(std::string_view type) { return _providersManager.TryRemoveProvider(type); }
  bool TryRemoveProvider(std::string_view type, std::string_view providerName) {
    return _providersManager.TryRemoveProvider(type, providerName);
  }
  bool HasProvider(std::string_view type) const { return _providersManager.HasProvider(type); }
  bool HasProvider(std::string_view type, std::string_view providerName) const {
    return _providersManager.HasProvider(type, providerName);
  }

 private:
  LocalizationTextFileProvider& _provider;
  CultureNumberFormatter _numberFormatter;
  AdditionalProvidersManager _providersManager;
  std::set<std::string, std::less<>> _reportedKeys;
  bool _isInitialized = false;
};

using LocalizationControllerBase = LocalizationController;

// Tells windows which language the game uses, and when it changes.
class LocalizationListener final : public ILocalizationListener {
 public:
  explicit LocalizationListener(LocalizationController& localization);
  std::string GetLanguageCode() const override { return _localization.GetActual(); }
  std::string GetDefaultLanguageCode() const { return _localization.GetDefault(); }
  bool IsArabic() const override { return _localization.IsArabic(); }

 private:
  LocalizationController& _localization;
  base::Subscription _onLanguageChange;
};

}  // namespace ui
