// Provides a test with the game's texts and fonts. `languages` are the player's preferred languages.
//
//   test::Texts _texts{_engine};             // English
//   _texts.localization.SetLanguage("ar");
#pragma once

#include "core/services/project_context.h"
#include "engine/engine_types.h"
#include "ui/texts/bind_texts.h"
#include "ui/texts/text_types.h"
#include "ui/ui_types.h"

namespace test {

class Languages final : public ui::ILanguageDetector {
 public:
  explicit Languages(std::vector<ui::LocalizationLanguage> languages) : _languages(std::move(languages)) {}
  std::vector<std::string> GetLocalizationCodes() const override { return {}; }
  std::vector<ui::LocalizationLanguage> GetLanguages() const override { return _languages; }

 private:
  std::vector<ui::LocalizationLanguage> _languages;
};

class Texts {
 public:
  explicit Texts(engine::Engine& engine, std::vector<ui::LocalizationLanguage> languages = {{"en"}})
      : localization(ui::BindLocalization(project.Services(), engine,
                                          std::make_unique<Languages>(std::move(languages)))),
        fonts(ui::BindFonts(project.Services(), engine, localization)) {
    engine::RegisterEngineTypes(engine.GetTypes());
    ui::RegisterUiTypes(engine.GetTypes());
  }

  core::ProjectContext project;
  ui::LocalizationController& localization;
  ui::FontsController& fonts;
};

}  // namespace test
