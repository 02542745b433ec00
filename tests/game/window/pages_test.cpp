// Tests the windows that open over a level, for players with different devices, languages and themes. If the
// environment variable SUDOKU_PICTURES names a folder, screenshots are saved there.
#include "engine/text/text.h"
#include "game/flow/end/are_you_sure_controller.h"
#include "game/window/game_window_controller.h"
#include "game/window/popups/small_popups.h"
#include "game/window/popups/unlock_difficulty_popup.h"
#include "tests/support/played_level.h"
#include "tests/support/players.h"

namespace game {
namespace {

using base::LevelDifficulty;

class LevelPages : public test::PlayedLevel,
                   public testing::WithParamInterface<test::Player>,
                   public IWinRateController {
 protected:
  LevelPages()
      : PlayedLevel({.device = GetParam().screen.profile,
                     .isLandscape = GetParam().isLandscape,
                     .language = GetParam().language}) {
    GetParam().screen.ApplyTo(_engine.GetDevice());
  }
  float GetWinRate(base::GameMode, base::GameType, LevelDifficulty, int) const override { return 33.333f; }

  // Checks that no text is cut off and that the node `whole` is completely on the screen.
  void Look(const std::string& name, const std::string& whole) {
    Wait(0.6);
    for (const auto& scene : _engine.GetScenes().All())
      for (const auto* text : scene->Root().GetAllInChildren<engine::Text>(engine::NodeFilter::OnlyActive))
        EXPECT_FALSE(text->IsCut()) << name << " " << text->node().Path() << ": " << text->GetText();
    const engine::Device& device = _engine.GetDevice();
    const base::Vec2 screen =
        base::Vec2{static_cast<float>(device.Width()), static_cast<float>(device.Height())} /
        drive::Screen(_engine).PixelsPerUnit();
    const base::Rect place = PlaceOf(whole);
    EXPECT_TRUE(place.x >= 4 && place.y >= 4 && place.Max().x <= screen.x - 4 &&
                place.Max().y <= screen.y - 4)
        << name;
    SaveScreenshot(name + "-" + GetParam().name);
  }
  void LookAndLeave(const std::string& name, const std::string& whole = "card") {
    Look(name, whole);
    Do("key escape");
    Wait(0.5);
  }
};

TEST_P(LevelPages, HaveRoomForEveryText) {
  StartInMenu(R"({"values": {"start_message": 1}, "ads": {"banner": true}})",
              {.theme = static_cast<int>(GetParam().theme)});
  Bind<IWinRateController>(*this);
  Do("start classic easy");
  Wait(0.6);
  LookAndLeave("start-message", "start_message/bubble");
  auto& window = Get<GameWindowController>();
  window.ShowAutocompleteStreak(12, {});
  LookAndLeave("streak", "streak_message/bubble");
  window.ShowInfoMessage({1, 4}, false, ReasonType::Erase);
  LookAndLeave("info", "info");
  for (int tip = 0; tip < 5; ++tip) {
    Tap("pause");
    LookAndLeave("pause" + std::to_string(tip), "tip");
  }

  auto& windows = Get<ui::WindowsManager>();
  OpenWrongSolutionPopup(windows, {});
  LookAndLeave("wrong-solution");
  OpenFastModePopup(windows);
  LookAndLeave("fast-mode");
  OpenUserProgressPopup(windows);
  LookAndLeave("user-progress");
  OpenFastGiantDeletePopup(windows, {LevelDifficulty::Extreme, {}});
  LookAndLeave("removed-difficulty");
  windows.Open<UnlockDifficultyPopupController>(UnlockDifficultySettings{LevelDifficulty::Evil, 3}, true);
  LookAndLeave("unlock");

  Get<AreYouSureController>().Enabled = true;
  Lose();
  Wait(1.5);
  Look("second-chance", "card");
  Tap("cancelSlot");
  Wait(0.5);
  EXPECT_EQ(Top(), "are_you_sure");
  Look("are-you-sure", "card");
}

std::vector<test::Player> AllPlayers() {
  std::vector<test::Player> players = test::Players;
  players.push_back({.name = "squat", .screen = {{"phone", 720, 1200, 326, false}}, .language = "de"});
  players.push_back(
      {.name = "arabic_landscape", .screen = test::Tablet, .isLandscape = true, .language = "ar"});
  return players;
}

INSTANTIATE_TEST_SUITE_P(Players, LevelPages, testing::ValuesIn(AllPlayers()),
                         [](const auto& info) { return info.param.name; });

}  // namespace
}  // namespace game
