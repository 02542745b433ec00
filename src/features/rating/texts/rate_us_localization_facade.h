// The texts and typefaces of the rating window. They are downloaded, so that the wording can change without
// an update; until both are there in the player's language, the window takes those of the game.
#pragma once

#include "features/rating/rules/rate_us_logic_controller.h"
#include "features/rating/texts/rate_us_fonts_controller.h"

namespace rating {

// The record in the package of texts.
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
  // Fetches the texts as soon as the own window is wanted.
  RateUsLocalizationFacade(const Services& services, ui::FontsControllerSettings fonts,
                           ui::CultureInfoConfig cultures);
  ~RateUsLocalizationFacade();

  void SelectLocalizationController();  // before the window opens
  ui::LocalizationController& CurrentController() const;
  ui::FontsController& CurrentFontsController() const;

  void SetPreferredLanguage(std::string_view code);  // before those of the device, and kept
  void ResetPreferredLanguage();

 private:
  struct Module;
  void LoadIfWanted();
  void OnTextsLoaded(const base::Bytes& bytes);
  void SelectModuleLanguage();
  bool ModuleHasLanguage(std::string_view code) const;

  Services _services;
  ui::FontsControllerSettings _fontsSettings;
  ui::CultureInfoConfig _cultures;
  std::unique_ptr<Module> _module;  // none until its texts are there
  bool _isLoading = false;
  bool _moduleHasSuchLanguage = false;
  bool _isModuleCurrent = false;
  base::Scope _scope;
};

}  // namespace rating
