// Tests the celebration after a won level.
#include "engine/draw/particles.h"
#include "game/screen/board/i_board_window.h"
#include "platform/ads/ads_sudoku_manager.h"
#include "tests/menu/win_game.h"
#include "tests/support/menu_game.h"
#include "tests/support/players.h"
#include "ui/sound/playback_controller.h"
#include "ui/themes/game_theme_manager.h"

namespace menu {
namespace {

using test::BindFake;
using testing::ElementsAre;

class WinScreenTest : public test::WonLevel {
 protected:
  using WonLevel::WonLevel;

  // Allows ads only after the level has been opened.
  void OpenLevelWithAdvertisement() {
    OpenLevel();
    Get<platform::SimulatedDevice>().Script().Ads.Interstitial = true;
    Get<platform::AdsSudokuManager>().SetInterstitialEnable(true);
  }
  bool IsWinSoundPlaying() {
    return Get<ui::PlaybackController>().GetPlayingSounds(base::NameOf(base::SoundType::Win)) > 0;
  }
};

TEST_F(WinScreenTest, CelebratesInOrderThenTakesInputAndGoesOn) {
  OpenLevelWithAdvertisement();
  Solve();
  RunUntil("the win screen", [&] { return Screen() != nullptr; });

  bool isShown = false;
  const auto shown = Get<base::GlobalSignals>().GameViewShown.Subscribe([&] { isShown = true; });
  const auto& ads = Get<platform::AdsSudokuManager>();
  const base::Vec2 boardInGame = Part("frame")->Position();
  // Listed in reverse order: if two of these events happen in the same frame, the later one is logged first,
  // and the test fails.
  std::vector<std::pair<std::string, std::function<bool()>>> awaited{
      {"shown", [&] { return isShown; }},
      {"widgets", [&] { return AlphaOf("statistics") > 0; }},
      {"confetti", [&] { return Part("papers")->Get<engine::Particles>()->IsPlaying(); }},
      {"flight", [&] { return Part("frame")->Position() != boardInGame; }},
      {"closed", [&] { return !ads.IsInterstitialShown(); }},
      {"sound", [&] { return IsWinSoundPlaying(); }},
      {"ground", [&] { return AlphaOf("ground") == 1; }}};
  std::vector<std::string> log;
  std::map<std::string, double> at;
  for (int frame = 0; frame < 900 && !isShown; ++frame) {
    if (frame == 360) Tap("close");
    if (frame == 490) Tap("new_game");  // input is still ignored
    RunFrames(1);
    std::erase_if(awaited, [&](const auto& event) {
      if (!event.second()) return false;
      log.push_back(event.first);
      at[event.first] = frame / 60.0;
      return true;
    });
  }
  EXPECT_THAT(log, ElementsAre("ground", "closed", "sound", "flight", "confetti", "widgets", "shown"));
  constexpr double TwoFrames = 0.04;
  EXPECT_NEAR(at["ground"], 0.6, TwoFrames);
  EXPECT_NEAR(at["flight"] - at["sound"], 1.0, TwoFrames);
  EXPECT_NEAR(at["confetti"] - at["sound"], 1.6, TwoFrames);

  Do("key escape");
  Wait(2);
  ASSERT_TRUE(Screen());
  EXPECT_EQ(_engine.GetTweens().CountRunning(), 0U);
  Get<platform::SimulatedDevice>().Script().Ads.Interstitial = false;
  Tap("new_game");
  Wait(1);
  Tap("difficulty_easy");
  Wait(2);
  EXPECT_FALSE(Screen());
  EXPECT_EQ(Read("score"), "0");
}

struct RatingIsDue final : IRatingPrompt {
  bool IsDue() override { return true; }
};

TEST_F(WinScreenTest, RatingPromptTakesThePlaceOfTheAdvertisement) {
  OpenLevelWithAdvertisement();
  BindFake<IRatingPrompt, RatingIsDue>();
  std::vector<bool> told;
  auto result = Result();
  result.OnFinishAppear = [&](bool isRatingDue) { told.push_back(isRatingDue); };
  Celebrate(result);
  EXPECT_FALSE(Get<platform::AdsSudokuManager>().IsInterstitialShown());
  EXPECT_TRUE(IsWinSoundPlaying());
  WaitForOpening();
  Tap("new_game");
  Wait(1);
  test::TakeEvents();
  Tap("cancel");
  Wait(1);
  EXPECT_THAT(test::TakeEvents(), testing::Contains("gameResult_newGameMenu_cancel {}"));
  EXPECT_THAT(told, ElementsAre(true));
}

// --- rotating a tablet

class TurnedWinScreenTest : public WinScreenTest, public testing::WithParamInterface<double> {
 protected:
  TurnedWinScreenTest() : WinScreenTest({.device = test::Tablet.profile}) {}
};

TEST_P(TurnedWinScreenTest, BoardLandsInItsPlaceWheneverItHappens) {
  OpenLevel();
  Celebrate(Result());
  Wait(GetParam());
  Do("rotate");
  bool hasConfetti = GetParam() > 1.6;
  for (int frame = 0; frame < 300; ++frame) {
    RunFrames(1);
    const engine::Node& papers = *Part("wide_confetti")->FindDeep("papers");
    hasConfetti |= papers.IsActive() && papers.Get<engine::Particles>()->IsPlaying();
  }
  SaveScreenshot("win-turned-" + base::ToText(GetParam()));
  EXPECT_TRUE(hasConfetti);
  const base::Rect board = PlaceOf("frame");
  const base::Rect place = PlaceOf("board_place");
  EXPECT_NEAR(board.height, 0.4 * PlaceOf("safe").height, 0.1);
  EXPECT_NEAR((board.Center() - place.Center()).Length(), 0, 0.1);
  EXPECT_NEAR((PlaceOf("rays").Center() - place.Center()).Length(), 0, 0.1);
  Tap("main");
  Wait(2);
  EXPECT_EQ(Scene(), "Menu");
}

// The number of seconds from the start of the celebration until the tablet is rotated: while the background
// appears, while the board moves, while the widgets appear, and at the end.
INSTANTIATE_TEST_SUITE_P(Moments, TurnedWinScreenTest, testing::Values(0.3, 1.3, 1.8, 5.0));

TEST_F(TurnedWinScreenTest, RaysStandBehindTheBoardAlsoAfterTheListWasScrolled) {
  OpenLevel();
  auto result = Result();
  for (const char* name : {"A", "B", "C", "D", "E", "F"}) result.WidgetWrappers.push_back(Widget(name));
  Celebrate(result);
  WaitForOpening();
  const base::Vec2 board = PlaceOf("board_place").Center();
  Do("drag scroll 0 -200 0.3");
  ASSERT_GT(PlaceOf("board_place").Center().y, board.y + 100);
  Do("rotate");
  Wait(0.5);
  EXPECT_NEAR((PlaceOf("rays").Center() - PlaceOf("board_place").Center()).Length(), 0, 0.1);
}

// --- replacing the board with its screenshot

int CountChanges(const engine::Bitmap& before, const engine::Bitmap& after, const base::Rect& area) {
  int changes = 0;
  const int bottom = before.height - static_cast<int>(area.y);
  for (int y = before.height - static_cast<int>(std::ceil(area.Max().y)); y < bottom; ++y)
    for (int x = static_cast<int>(area.x); x < static_cast<int>(std::ceil(area.Max().x)); ++x) {
      const auto first = static_cast<std::size_t>(y * before.width + x) * 4;
      changes += !std::equal(&before.rgba[first], &before.rgba[first + 3], &after.rgba[first]);
    }
  return changes;
}

class WinHandOverTest : public WinScreenTest {
 protected:
  using WinScreenTest::WinScreenTest;

  // `Solve` ends in the centre of the board, so that the animation that spreads from the last digit is over
  // in time.
  void ExpectNoPixelToChange() {
    const auto corners = Get<game::IBoardWindow>().GameArea().WorldCorners();
    const auto area = base::Rect::FromCorners(engine::WorldToScreen(_engine, corners[0]),
                                              engine::WorldToScreen(_engine, corners[2]));
    ASSERT_GT(area.width, 600);
    Solve();
    Wait(0.9);
    // The win screen shows a screenshot of the board, without the selection and without the texts that the
    // game window shows above the board.
    Get<ui::WindowsManager>().node().FindDeep("above")->SetActive(false);
    _engine.GetScenes().FindFirst<game::IBoardView>()->Cells().ClearSelection(true, game::CellModifier::None);
    engine::Bitmap before;
    for (int frame = 0; frame < 60 && !Screen(); ++frame) {
      before = *_engine.GetRenderer().ReadScreen();
      RunFrames(1);
    }
    ASSERT_TRUE(Screen());
    ASSERT_FALSE(_engine.GetScenes().FindFirst<game::IBoardView>());
    EXPECT_EQ(CountChanges(before, *_engine.GetRenderer().ReadScreen(), area), 0);
  }
};

TEST_F(WinHandOverTest, ChangesNoPixelOfCages) {
  OpenLevel("killer easy");
  ExpectNoPixelToChange();
}

TEST_F(WinHandOverTest, ChangesNoPixelOfABoardThatHasFilledItself) {
  OpenLevel();
  Get<base::ISettings>().SetValue(base::SettingsItemType::Autocomplete, true);
  ExpectNoPixelToChange();
}

class PlayersHandOverTest : public WinHandOverTest, public testing::WithParamInterface<test::Player> {
 protected:
  PlayersHandOverTest()
      : WinHandOverTest({.device = GetParam().screen.profile,
                         .isLandscape = GetParam().isLandscape,
                         .language = GetParam().language}) {}
};

TEST_P(PlayersHandOverTest, ChangesNoPixelOfTheBoard) {
  GetParam().screen.ApplyTo(_engine.GetDevice());
  OpenLevel();
  Get<ui::IThemeManager>().SetTheme(GetParam().theme);
  ExpectNoPixelToChange();
}

// Adds more languages, and devices where a canvas unit isn't a whole number of pixels.
std::vector<test::Player> PlayersOfAllLanguages() {
  auto players = test::Players;
  players.push_back(
      {.name = "french", .screen = {{"phone", 1080, 2340, 403, false}, 44, 24}, .language = "fr"});
  players.push_back({.name = "spanish", .screen = {{"tablet", 1200, 1920, 224, true}}, .language = "es"});
  players.push_back({.name = "arabic_tablet", .screen = test::Tablet, .isLandscape = true, .language = "ar"});
  return players;
}
INSTANTIATE_TEST_SUITE_P(Players, PlayersHandOverTest, testing::ValuesIn(PlayersOfAllLanguages()),
                         [](const auto& info) { return info.param.name; });

}  // namespace
}  // namespace menu
