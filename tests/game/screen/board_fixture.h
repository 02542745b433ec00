// A board on the screen with the rules of the game behind it, in a window that is nothing but its game area.
//
//   Open(MakeConfig(GameMode::Classic));
//   Tap(4, 0);
//   EXPECT_EQ(At(4, 0).Modifier(), CellModifier::Selected);
#pragma once

#include "core/project_context.h"
#include "engine/canvas/canvas.h"
#include "engine/draw/camera.h"
#include "engine/draw/renderer.h"
#include "engine/engine_types.h"
#include "engine/input/input.h"
#include "game/screen/board/board_types.h"
#include "game/screen/board/board_view_interactable.h"
#include "tests/game/core/game_fixture.h"
#include "tests/support/game_test.h"
#include "ui/controls/zoomable_pan.h"
#include "ui/ui_types.h"

namespace game::tests {

// As wide as the game's own, at its height on a phone.
struct BoardWindow final : IBoardWindow, base::Tracked {
  BoardWindow(engine::Engine& engine, engine::Node& root) : node(root.AddChild("window")) {
    const bool isTablet = engine.GetDevice().Profile().isTablet;
    auto& canvas = node.Add<engine::Canvas>();
    canvas.SetReference(isTablet ? base::Vec2{768, 1024} : base::Vec2{375, 667});
    plate = &engine::CreateLayout(
        engine, isTablet ? "layouts/board/game_area_tablet" : "layouts/board/game_area", &node);
    const float size = isTablet ? 668 : canvas.Size().x - 8;
    plate->SetSize({size, size});
    node.SetOrder(-1);  // the board lies on it
    provider.SetListener(*plate->GetInChildren<InteractionProviderListener>());
  }
  const engine::Node& GameArea() const override { return *plate->Find("game_area"); }
  ui::ZoomablePan* ZoomablePan() override { return plate->GetInChildren<ui::ZoomablePan>(); }
  InteractionProvider& GameAreaInteractionProvider() override { return provider; }

  engine::Node& node;
  engine::Node* plate = nullptr;
  InteractionProvider provider;
};

class BoardScreen : public test::GameTest {
 protected:
  explicit BoardScreen(engine::DeviceProfile device = engine::DeviceProfile::Phone())
      : GameTest({.device = std::move(device)}) {
    engine::RegisterEngineTypes(_engine.GetTypes());
    ui::RegisterUiTypes(_engine.GetTypes());
    RegisterBoardTypes(_engine.GetTypes());
    _engine.GetRenderer().DrawOnlyWhenRead(true);
    _services.Services().BindExisting<ui::IThemeManager>(_themes);
    _window = std::make_unique<BoardWindow>(_engine, _root);
    _services.Services().BindExisting<IBoardWindow>(*_window);
    RunFrames(1);
  }
  void TearDown() override {
    _board.reset();
    GameTest::TearDown();
  }

  void Load(GameMode mode) {
    _board.reset();
    if (!_scene.empty()) _engine.GetScenes().Unload(_scene);
    _scene = mode == GameMode::Killer ? "KillerGameScene" : "ClassicGameScene";
    _engine.GetScenes().Load(_scene, engine::Scenes::Mode::Add);
    RunFrames(1);
    _view = _engine.GetScenes().FindFirst<BoardViewInteractable>();
    _board = std::make_unique<BoardController>(BoardSurroundings{
        *_view, _input, _gameWindow, _buttons, _signals, _settings, _rules, _around, [](base::SoundType) {}});
  }
  void Open(LevelConfig config) {
    Load(config.Mode);
    _board->Initialize(std::move(config), nullptr);
    RunFrames(1);
  }
  void Continue(LevelConfig config, std::shared_ptr<LevelData> data) {
    Load(config.Mode);
    _board->Initialize(std::move(config), std::move(data), nullptr);
    RunFrames(1);
  }

  IBoardModel& Model() { return *_board->Model(); }
  Cell& At(int x, int y) { return _view->Cells().At({x, y}); }
  void Set(int x, int y, int digit) { Model().Cells().SetCell(CellPosition{x, y}, digit, false, false); }

  base::Vec2 PixelsOf(int x, int y) {
    return engine::WorldToScreen(_engine, At(x, y).node().WorldPosition());
  }
  void Press(int x, int y, int finger = 0) {
    _engine.GetInput().Press(finger, PixelsOf(x, y));
    RunFrames(1);
  }
  void Release(int finger = 0) {
    _engine.GetInput().Release(finger);
    RunFrames(1);
  }
  void Tap(int x, int y) {
    Press(x, y);
    Release();
  }

  core::MemoryPreferences _preferences;
  core::KeyValueDataProvider _store{_preferences};
  core::GlobalSettingsSerializationController _global{_folder / "global_settings.dat", _preferences, false};
  ui::PaletteDictionary _palettes = ui::PaletteDictionary::Load(_engine);
  ui::ThemeManager _modules{_store, ui::ThemesCatalog::Load(_engine, _palettes)};
  ui::GameThemeManager _themes{_engine, _global, _modules, _palettes};
  core::ProjectContext _services;
  std::unique_ptr<BoardWindow> _window;

  Log _heard;
  PlayersSettings _settings;
  Rules _rules;
  base::GlobalSignals _signals;
  Input _input;
  Window _gameWindow;
  Buttons _buttons;
  Surroundings _around{_heard};
  std::string _scene;
  BoardViewInteractable* _view = nullptr;
  std::unique_ptr<BoardController> _board;
};

}  // namespace game::tests
