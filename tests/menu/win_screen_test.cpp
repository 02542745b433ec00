// A won game and its celebration, played as people play it.
#include <gmock/gmock.h>

#include "engine/content/assets.h"
#include "game/core/i_board_view.h"
#include "game/flow/win_widgets.h"
#include "game/screen/board/i_board_window.h"
#include "menu/win/settings_driven_widget.h"
#include "menu/win/win_screen_controller.h"
#include "tests/game/window/player.h"
#include "tests/support/players.h"

namespace menu {
namespace {

using testing::ElementsAre;

// One that has nothing to say about any game.
class SilentWidget final : public SettingsDrivenWidget {
 public:
  bool Configure(const game::WinScreenSettings&, ui::Action) override { return false; }
};
class SilentProvider final : public game::BaseWidgetProvider {
 protected:
  void AddWidgetsInternal(game::WinScreenWidgets& widgets) override {
    widgets.push_back(
        std::make_shared<game::DefaultWinScreenWidgetWrapper>(engine::Template("layouts/silent_widget")));
  }
};

class WinScreenTest : public test::PlayedLevel {
 protected:
  explicit WinScreenTest(engine::EngineSettings settings = {}) : PlayedLevel(std::move(settings)) {}

  void Win() {
    for (const int cell : OpenCells())
      for (int attempts = 0; attempts < 20 && DigitAt(cell) != Answer(cell) && !Screen(); ++attempts) {
        if (DigitAt(cell) == 0 && Sees("9")) Enter(cell, Answer(cell));
        if (cell == OpenCells().back()) return;
        Wait(0.1);
      }
  }
  WinScreenController* Screen() {
    return dynamic_cast<WinScreenController*>(Get<ui::WindowsManager>().GetTop());
  }
  bool WaitForScreen() {
    for (int frame = 0; frame < 300 && !Screen(); ++frame) RunFrames(1);
    return Screen();
  }
  engine::Bitmap Picture() { return *_engine.GetRenderer().ReadScreen(); }
};

TEST_F(WinScreenTest, CelebratesInOrderThenTakesInputAndGoesOn) {
  Open("classic easy", R"({"ads": {"interstitial": false}})");
  _engine.GetTypes().Add<SilentWidget>("SilentWidget");
  _engine.GetAssets().AddText("layouts/silent_widget",
                              "<node name='silent'><OpacityGroup/>"
                              "<SilentWidget group='#silent' content='#silent'/></node>");
  Get<game::WinWidgetFeatures>().Add(game::WinWidget::Events,
                                     [] { return std::make_unique<SilentProvider>(); });
  Win();
  ASSERT_TRUE(WaitForScreen());

  std::vector<std::string> events;
  const auto shown = Get<base::GlobalSignals>().GameViewShown.Subscribe([&] { events.push_back("shown"); });
  const auto finished =
      Screen()->AnimationFinished.Subscribe([&](WinScreenController&) { events.push_back("finished"); });
  const auto alphaOf = [&](std::string_view name) {
    const engine::Node* node = Screen()->GetView()->FindDeep(name);
    return node ? node->Get<engine::OpacityGroup>()->Alpha() : -1;
  };
  Do("key escape");
  Wait(0.7);
  EXPECT_EQ(alphaOf("ground"), 1);
  EXPECT_EQ(alphaOf("controls"), 0);
  Wait(1);
  EXPECT_EQ(alphaOf("controls"), 1);
  EXPECT_LT(alphaOf("statistics"), 1);
  Tap("new_game");  // too early
  Wait(0.6);
  EXPECT_EQ(alphaOf("statistics"), 1);
  EXPECT_FALSE(Sees("Cancel"));
  EXPECT_THAT(events, ElementsAre());
  Wait(1);
  EXPECT_THAT(events, ElementsAre("finished", "shown"));
  EXPECT_FALSE(Screen()->GetView()->FindDeep("silent"));
  Do("key escape");
  ASSERT_TRUE(Screen());
  Wait(2);
  EXPECT_EQ(_engine.GetTweens().CountRunning(), 0U);

  Tap("new_game");
  Wait(1);
  Tap("difficulty_easy");
  Wait(2);
  EXPECT_FALSE(Screen());
  EXPECT_EQ(Read("score"), "0");
}

// --- the picture takes the place of the board

class WinHandOverTest : public WinScreenTest, public testing::WithParamInterface<test::Player> {
 protected:
  WinHandOverTest()
      : WinScreenTest({.device = GetParam().screen.profile,
                       .isLandscape = GetParam().isLandscape,
                       .language = GetParam().language}) {}
};

// Pixels inside the area whose colours differ by more than the eye sees.
int CountChanges(const engine::Bitmap& before, const engine::Bitmap& after, const base::Rect& area) {
  constexpr int Invisible = 8;
  int changes = 0;
  const int top = before.height - static_cast<int>(area.Max().y);
  for (int y = top; y < top + static_cast<int>(area.height); ++y)
    for (int x = static_cast<int>(area.x); x < static_cast<int>(area.Max().x); ++x) {
      const auto* first = &before.rgba[static_cast<std::size_t>(y * before.width + x) * 4];
      const auto* second = &after.rgba[static_cast<std::size_t>(y * before.width + x) * 4];
      changes += !std::equal(first, first + 3, second,
                             [](int one, int other) { return std::abs(one - other) <= Invisible; });
    }
  return changes;
}

TEST_P(WinHandOverTest, ChangesNoPixelOfTheBoard) {
  GetParam().screen.ApplyTo(_engine.GetDevice());
  Open("classic easy");
  const auto corners = Get<game::IBoardWindow>().GameArea().WorldCorners();
  const auto area = base::Rect::FromCorners(engine::WorldToScreen(_engine, corners[0]),
                                            engine::WorldToScreen(_engine, corners[2]));
  Win();
  Wait(0.9);
  // The selection is all that the picture leaves out.
  _engine.GetScenes().FindFirst<game::IBoardView>()->Cells().ClearSelection(true, game::CellModifier::None);
  engine::Bitmap before;
  for (int frame = 0; frame < 60 && !Screen(); ++frame) {
    RunFrames(1);
    if (!Screen()) before = Picture();
  }
  ASSERT_TRUE(Screen());
  // The edges of a few digits are rounded to the other side; a shift by one pixel changes tens of thousands.
  EXPECT_LT(CountChanges(before, Picture(), area), 100);
}

INSTANTIATE_TEST_SUITE_P(
    Players, WinHandOverTest,
    testing::Values(test::Player{.name = "phone"}, test::Player{.name = "arabic", .language = "ar"},
                    test::Player{.name = "landscape", .screen = test::Tablet, .isLandscape = true}));

}  // namespace
}  // namespace menu
