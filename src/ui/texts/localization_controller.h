// The texts of the game in the player's language.
//
//   auto& localization = *LocalizationController::Instance();
//   localization.GetValueByKey("common_ok");
//   Listen(localization.OnLanguageChange, [this] { Fill(); });
//
// Layouts need none of this: <LocalizedText key="common_ok" style="button"/>.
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

  // The game's own, as the container has it. A module with its own texts makes another one and keeps it.
  static LocalizationController* Instance();

  // After every change, and once at the beginning.
  base::Signal<> OnLanguageChange;
  void Initialize();

  // Empty for an unknown key. The game's own texts come first, then those that features brought along.
  std::string GetValueByKey(std::string_view key, bool useAdditionalAsFallback = true) const;
  // The other way round, with the texts of one type only.
  std::string GetValueByKey(std::string_view key, std::string_view type, bool useMainAsFallback) const;
  std::string GetValueByKey(std::string_view key, const char* type) const = delete;
  // Enumerators are keys by their names.
  template <base::NamedEnum Key, class... Rest>
  std::string GetValueByKey(Key key, const Rest&... rest) const {
    return GetValueByKey(base::NameOf(key), rest...);
  }

  // What the screen shows for a key without a text, which is reported once: the key while the game is being
  // made, nothing when it is played.
  std::string ShowMissing(std::string_view key);

  // In any spelling. What no file serves means the default language. Not kept for the next start.
  void SetLanguage(std::string_view languageCode);

  const LocalizationTextFileProvider& Provider() const { return _provider; }
  const CultureNumberFormatter& NumberFormatter() const { return _numberFormatter; }
  const std::string& GetActual() const { return _provider.GetActualCode(); }
  std::string GetActualFileCode() const { return _provider.GetActualFileCode(); }
  const std::string& GetDefault() const { return _provider.GetDefaultCode(); }
  bool IsExist(std::string_view language) const { return _provider.IsExist(language); }
  // Written from right to left; then texts, windows and some pictures are arranged the other way round.
  bool IsArabic() const { return _provider.IsArabic(); }
  bool UseHindu() const { return _provider.Files().UseHindu; }
  bool UseHijriCalendar() const { return _provider.Files().UseHijriCalendar; }

  // All files, in their order: every code and language, or one for each file.
  std::vector<std::string> GetAllFileCodes() const;
  std::vector<std::string> GetLanguagesList() const;
  std::vector<std::string> GetLanguagesListUnique() const;
  std::vector<LocalizationLanguage> GetLanguages() const;
  std::vector<LocalizationLanguage> GetLanguagesUnique() const;

  // Texts that a feature brings along. They follow the language.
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

// The language as windows see it.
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
