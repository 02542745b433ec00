// A screen with the game's strings, themes and controls, which is reused for all fuzz inputs.
#pragma once

#include "engine/canvas/canvas.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "tests/support/folders.h"
#include "tests/support/programs_folder.h"
#include "tests/support/texts.h"
#include "ui/themes/game_theme_manager.h"

namespace fuzz {

class FuzzedScreen {
 public:
  static FuzzedScreen& Get() {
    // Never destroyed, because on exit, the graphics drivers are unloaded first.
    static auto* const screen = new FuzzedScreen;
    return *screen;
  }

  // Runs a frame with the new nodes on the canvas, then deletes them.
  void ShowAndClear() {
    engine.Frame();
    canvas.DestroyChildren();
    engine.Frame();
  }

  engine::Engine engine{{.dataFolder = test::SharedTemporaryFolder(), .assetsFolder = test::AssetsFolder()}};
  engine::Node& canvas = engine.GetScenes().PersistentRoot().AddChild("canvas");

 private:
  FuzzedScreen() {
    engine.GetRenderer().DrawOnlyForScreenshots(true);
    _texts.project.Services().BindExisting(_modules);
    _texts.project.Services().BindExisting(_themes);
    canvas.Add<engine::Canvas>();
  }

  test::Texts _texts{engine};
  core::MemoryPreferences _preferences;
  core::KeyValueDataProvider _store{_preferences};
  core::GlobalSettingsSerializationController _settings{test::SharedTemporaryFolder() / "settings",
                                                        _preferences, false};
  ui::PaletteDictionary _palettes = ui::PaletteDictionary::Load(engine);
  ui::ThemeManager _modules{_store, ui::ThemesCatalog::Load(engine, _palettes)};
  ui::GameThemeManager _themes{engine, _settings, _modules, _palettes};
};

}  // namespace fuzz
