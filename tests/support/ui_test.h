// A fixture with the game's themes, texts and UI components, on the screen of a simulated phone or tablet.
//
//   using AlertTest = test::UiTest;
//   TEST_F(AlertTest, …) { Node& card = Make("<node>…</node>"); Tap(card); SaveScreenshot("alert"); }
#pragma once

#include "engine/draw/camera.h"
#include "engine/draw/renderer.h"
#include "engine/engine_types.h"
#include "engine/input/input.h"
#include "engine/scene/layout.h"
#include "tests/support/game_test.h"
#include "tests/support/players.h"
#include "tests/support/texts.h"
#include "ui/themes/game_theme_manager.h"
#include "ui/ui_types.h"

namespace test {

class UiTest : public GameTest {
 protected:
  explicit UiTest(const Screen& screen = TallPhone, bool isLandscape = false);

  // Creates nodes from an XML layout, on a canvas that covers the screen.
  engine::Node& Make(std::string_view layout);

  void Press(const engine::Node& node);
  void PressAt(base::Vec2 pixels, int finger = 0);
  void Release(int finger = 0);
  void Tap(const engine::Node& node);

  Texts _texts{_engine};
  core::MemoryPreferences _preferences;
  core::KeyValueDataProvider _store{_preferences};
  core::GlobalSettingsSerializationController _settings{_folder / "global_settings.dat", _preferences, false};
  ui::PaletteDictionary _palettes = ui::PaletteDictionary::Load(_engine);
  ui::ThemeManager _featureThemes{_store, ui::ThemesCatalog::Load(_engine, _palettes)};
  ui::GameThemeManager _themes{_engine, _settings, _featureThemes, _palettes};
  engine::Node& _canvas = _root.AddChild("canvas");
};

}  // namespace test
