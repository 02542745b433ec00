// Provides the texts of the game in the player's language.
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

  // Returns the game's controller from the service container. Modules that have their own texts create
  // another one.
  static LocalizationController* Instance();

  // Raised after each change of the language, and once by Initialize.
  base::Signal<> OnLanguageChange;
  void Initialize();

  // Returns an empty string if there is no such key. Searches the game's own texts first, then those of
  // features.
  std::string GetValueByKey(std::string_view key, bool useAdditionalAsFallback = true) const;
  // Searches the texts of features with this type first, then the game's own.
  std::string GetValueByKey(std::string_view key, std::string_view type, bool useMainAsFallback) const;
  std::string GetValueByKey(std::string_view key, const char* type) const = delete;
  // Uses the name of the enumerator as the key.
  template <base::NamedEnum Key, class... Rest>
  std::string GetValueByKey(Key key, const Rest&... rest) const {
    return GetValueByKey(base::NameOf(key), rest...);
  }

  // Call this if GetValueByKey has returned an empty string. If the key doesn't exist, it logs a warning the
  // first time, and in debug builds it returns the key, so that the screen shows it. In all other cases it
  // returns an empty string.
  std::string ShowMissing(std::string_view key);

  // Accepts any spelling of the code, such as "pt-BR". If the game doesn't support the language, it uses the
  // default language. The choice isn't saved.
  void SetLanguage(std::string_view languageCode);

  const LocalizationTextFileProvider& Provider() const { return _provider; }
  const CultureNumberFormatter& NumberFormatter() const { return _numberFormatter; }
  const std::string& GetActual() const { return _provider.GetActualCode(); }
  std::string GetActualFileCode() const { return _provider.GetActualFileCode(); }
  const std::string& GetDefault() const { return _provider.GetDefaultCode(); }
  bool IsExist(std::string_view language) const { return _provider.IsExist(language); }
  // Whether the language is written from right to left. Windows are mirrored in such a language.
  bool IsArabic() const { return _provider.IsArabic(); }
  bool UseHindu() const { return _provider.Files().UseHindu; }
  bool UseHijriCalendar() const { return _provider.Files().UseHijriCalendar; }

  // These functions go through all language files in their order. The `Unique` functions return one language
  // per file.
  std::vector<std::string> GetAllFileCodes() const;
  std::vector<std::string> GetLanguagesList() const;
  std::vector<std::string> GetLanguagesListUnique() const;
  std::vector<LocalizationLanguage> GetLanguages() const;
  std::vector<LocalizationLanguage> GetLanguagesUnique() const;

  // Adds texts of a feature, for example from a pack. They also change with the language.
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
  std::set<std::string, std::less<>> _missing;
  bool _isInitialized = false;
};

using LocalizationControllerBase = LocalizationController;

// Provides the current language to windows.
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
