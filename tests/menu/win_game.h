// A fixture that opens a level and can show its win screen directly, and fakes of the features that add
// something to the win screen.
#pragma once

#include <gmock/gmock.h>

#include "engine/input/input.h"
#include "game/core/board/i_board_view.h"
#include "game/flow/end/game_end_controller.h"
#include "menu/win/settings_driven_widget.h"
#include "menu/win/win_game_field_root.h"
#include "menu/win/win_screen_controller.h"
#include "tests/menu/menu_fakes.h"
#include "tests/support/played_level.h"
#include "ui/transitions/vard_transition.h"
#include "ui/windows/windows_by_record.h"

namespace test {

struct FakeCelebration final : engine::Component, menu::IWinScreenCelebration {
  void Show() override { CallLog::Write(node().Name() + " shown"); }
  void Animate() override { CallLog::Write(node().Name() + " animated"); }
};
struct FakeStars final : menu::IDifficultyProgressWinScreen {
  bool NeedShowStarsOnWinScreen() const override { return isDue; }
  engine::Template Celebration() const override { return engine::Template("layouts/Stars"); }
  bool isDue = true;
};
struct FakeRank final : menu::IUserProgressWinScreen {
  menu::UserProgressType Type() const override { return type; }
  engine::Template Celebration() const override { return engine::Template("layouts/Rank"); }
  menu::UserProgressType type = menu::UserProgressType::Experience;
};
struct FakeBestScores final : menu::IBestScoresWinScreen {
  bool IsAvailable() const override { return true; }
  bool HasPreview() const override { return showsBoard; }
  void Fill(engine::Node& block, const game::WinScreenSettings&) override {
    AddCard(block.engine(), "Best", "", "200 48").Make(block);
  }
  bool showsBoard = true;
};
struct FakeEventColours final : menu::IWinEventColours {
  std::optional<menu::WinEventColours> FindWinScreenColours(base::GameType) const override {
    using base::Colour;
    return menu::WinEventColours{Colour::FromRgb(0xE0559A), Colour::FromRgb(0xF08A5D),
                                 Colour::FromRgb(0x6A2C70), Colour::FromRgb(0x3A1040),
                                 Colour::FromRgb(0x2E8B57), Colour::White()};
  }
};

// A widget that deactivates its node while it is hidden, so it takes no space in the list. A widget named
// "Silent" has nothing to show, and the win screen drops it.
struct FakeWinWidget final : menu::SettingsDrivenWidget {
  bool Configure(const game::WinScreenSettings&, ui::Action) override { return node().Name() != "Silent"; }
  void Show() override {
    node().SetActive(true);
    SettingsDrivenWidget::Show();
  }
  void Hide() override {
    node().SetActive(false);
    SettingsDrivenWidget::Hide();
  }
};
// Wraps a widget that may have an animation of its own, which lasts half a second.
struct FakeWrapper final : game::WinScreenWidgetWrapper {
  enum class Animation { None, Own, InFocus };
  FakeWrapper(engine::Template widget, Animation animation)
      : WinScreenWidgetWrapper(std::move(widget)), _animation(animation) {}
  bool HasIsolatedAnimation() const override { return _animation != Animation::None; }
  bool ShouldFocusForAnimation() const override { return _animation == Animation::InFocus; }
  void Animate(ui::Action onComplete) override {
    CallLog::Write(_instance->node().Name() + " animated");
    _instance->After(0.5f, std::move(onComplete));
  }

 private:
  Animation _animation;
};

class WonLevel : public PlayedLevel {
 protected:
  using PlayedLevel::PlayedLevel;

  void OpenLevel(const std::string& level = "classic easy") {
    Open(level);
    _engine.GetTypes().Add<FakeCelebration>("FakeCelebration");
    _engine.GetTypes().Add<FakeWinWidget>("FakeWinWidget");
    for (const char* name : {"Stars", "Rank"}) AddCard(_engine, name, "<FakeCelebration/>", "240 160");
  }
  std::shared_ptr<FakeWrapper> CreateWidget(const std::string& name, FakeWrapper::Animation animation = {}) {
    return std::make_shared<FakeWrapper>(
        AddCard(_engine, name,
                "<LayoutElement preferred='-1 88'/><OpacityGroup/><FakeWinWidget group='#" + name +
                    "' content='#face'/>"),
        animation);
  }

  // Enters all missing digits, from the edges of the board to its centre, and waits until the level is over.
  void Solve() {
    auto cells = FindEmptyCells();
    std::ranges::stable_sort(cells, std::greater(), [](int cell) {
      return std::max(std::abs(cell % 9 - 4), std::abs(cell / 9 - 4));
    });
    const auto isOpen = [&](int cell) { return _engine.GetInput().IsOn() && DigitAt(cell) == 0; };
    // The game rejects digits for a moment while autocomplete fills the board, so try again.
    for (const int cell : cells)
      for (int attempts = 0; attempts < 50 && isOpen(cell); ++attempts) {
        Wait(0.1);
        if (isOpen(cell) && Read("skip").empty()) Enter(cell, CorrectDigit(cell));
      }
    for (int frame = 0; frame < 300 && _engine.GetInput().IsOn(); ++frame) RunFrames(1);
  }

  // Returns the result of a level of type `gameType`, with the widgets that the win screen would show.
  game::WinScreenSettings CreateResult(base::GameType gameType = base::GameType::Default) {
    auto* root = _engine.GetScenes().FindFirst<menu::WinGameFieldRoot>();
    game::WinScreenSettings result;
    result.GameType = gameType;
    result.Score = 4820;
    result.Time = 765;
    result.WinGameFieldRoot = root;
    result.WidgetWrappers = root->GetAllWidgetsWrappers();
    return result;
  }
  // Shows the win screen as if the board had just been completed.
  void ShowWinScreen(game::WinScreenSettings result) {
    auto& board = *_engine.GetScenes().FindFirst<game::IBoardView>();
    board.Cells().ClearSelection(game::DeselectCell, game::CellModifier::None);
    result.WinGameFieldRoot->CaptureWinSnapshot(board);
    dynamic_cast<engine::Component&>(board).node().SetActive(false);
    Get<game::IWinAnimation>().PlayOpenWinScreenAnimation([&] {
      ui::OpenFor(Get<ui::WindowsManager>(), std::move(result), false,
                  std::make_shared<ui::HideLaterTransition>(0.6f));
    });
  }
  // Waits until the opening animations of the win screen are over. Returns how many seconds that took.
  double WaitForOpening() {
    int frames = 0;
    for (; frames < 900 && !Screen()->IsAnimationsFinished; ++frames) RunFrames(1);
    return frames / 60.0;
  }

  menu::WinScreenController* Screen() {
    return dynamic_cast<menu::WinScreenController*>(Get<ui::WindowsManager>().GetTop());
  }
  engine::Node* FindPart(std::string_view name) { return Screen()->GetView()->FindDeep(name); }
  float AlphaOf(std::string_view name) { return FindPart(name)->Get<engine::OpacityGroup>()->Alpha(); }
  // Returns the bounds of a node in canvas units. They are measured from the centre of the screen, and the y
  // axis points up.
  base::Rect PlaceOf(std::string_view name) { return FindPart(name)->BoundsIn(*Screen()->GetView()); }
};

}  // namespace test
