// Provides the texts and fonts of the rating window. They are downloaded, so that the wording can be changed
// without updating the game.
#pragma once

#include "features/rating/rules/rate_us_logic_controller.h"
#include "features/rating/texts/rate_us_fonts_controller.h"

namespace rating {

// Lists the text files of the downloaded pack.
struct RateUsLocalizationConfig : ui::LocalizationTextFiles {
  static constexpr std::string_view RecordName = "RateUsLocalizationConfig";
};

class RateUsLocalizationFacade {
 public:
  struct Services {
    engine::Engine& Engine;
    core::IDataProvider& Store;
    core::IConfigController& Remote;
    content::ResourcesProvider& Resources;
    const ui::ILanguageDetector& Languages;
    ui::LocalizationController& GameTexts;
    ui::FontsController& GameFonts;
    RateUsLogicController& Logic;
  };
  // Downloads the texts as soon as the configuration enables the game's own rating window.
  RateUsLocalizationFacade(const Services& services, ui::FontsControllerSettings fonts,
                           ui::CultureInfoConfig cultures);
  ~RateUsLocalizationFacade();

  // Uses the downloaded texts if they are available in the player's language, and otherwise those of the
  // game. The window only calls this when it opens, so its texts don't change while the player reads them.
  void SelectLocalizationController();
  ui::LocalizationController& CurrentController() const;
  ui::FontsController& CurrentFontsController() const;

  // Sets the rating window's language, which takes precedence over the device's languages.
  void SetPreferredLanguage(std::string_view code);
  void ResetPreferredLanguage();

 private:
  struct Module;
  void LoadIfNeeded();
  void OnTextsLoaded(const base::Bytes& bytes);
  void SelectModuleLanguage();
  bool ModuleHasLanguage(std::string_view code) const;

  Services _services;
  ui::FontsControllerSettings _fontsSettings;
  ui::CultureInfoConfig _cultures;
  std::unique_ptr<Module> _module;  // null until the texts have been downloaded
  bool _isLoading = false;
  bool _isModuleCurrent = false;
  base::Scope _scope;
};

}  // namespace rating
