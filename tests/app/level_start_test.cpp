// Tests how the player gets from the menu into a level and back. Most windows along the way are fakes that
// only record how they were opened.
#include <gmock/gmock.h>

#include "app/open_level.h"
#include "base/terms/global_signals.h"
#include "base/terms/window_ids.h"
#include "core/settings/profiles.h"
#include "engine/input/input.h"
#include "game/core/board/board_model.h"
#include "game/core/level/level_data_builder.h"
#include "game/flow/absence/sleep_controller.h"
#include "game/flow/end/are_you_sure_controller.h"
#include "game/flow/end/game_end_controller.h"
#include "game/flow/hooks/feature_games.h"
#include "game/flow/kinds/game_type_controller.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/flow/scenes/game_manager.h"
#include "game/flow/start/start_level_controller.h"
#include "game/levels/selection/level_provider.h"
#include "platform/ads/ad_module_screen_provider.h"
#include "tests/support/record_window.h"
#include "tests/support/started_game.h"
#include "ui/controls/vard_button.h"

namespace app {
namespace {

using base::GameMode;
using base::GameType;
using base::LevelDifficulty;
using base::WindowsId;
using platform::AdState;

class LevelStartTest : public test::StartedGame {
 protected:
  void StartInMenu(std::string_view script = {}) {
    Start(script);
    RunToMenu();
    _windows.emplace(_engine);
    _windows->Add<game::MainMenuWindowSettings>("start");
    _windows->Add<game::GameWindowSettings>("st_game");
    _windows->Add<game::SelectDifficultyWindowSettings>("action_screen");
    _windows->Add<game::WinScreenSettings>("st_win");
    _windows->Add<game::SudokuDailyChallengeWinScreenSettings>("dc_win_screen");
    _windows->UseIn(Get<ui::WindowsManager>());
    RunSeconds(0.5);
  }
  // Returns true if the game scene was requested since the last call.
  bool TakeGameSceneRequest() {
    auto& scenes = Get<game::SceneHelper>();
    return std::exchange(scenes.CurrentScene, game::ProjectScenes::Menu) == game::ProjectScenes::Game;
  }
  game::LevelConfig CreateLevel() {
    return *Get<game::LevelProviders>().Default.TryGetLevelData(GameMode::Classic, LevelDifficulty::Easy,
                                                                GameType::Default);
  }
  game::GameEndController::Services CreateEndServices() {
    return {
        {Get<ui::WindowsManager>(), Get<platform::AdModuleScreenProvider>(), Get<platform::RewardedManager>(),
         Get<game::StartLevelController>(), Get<game::AreYouSureController>()},
        _engine.GetInput(),
        Get<core::GameProfileManager>(),
        Get<base::GlobalSignals>()};
  }

  std::optional<test::RecordWindows> _windows;
};

class LevelStartWithAdTest : public LevelStartTest {
 protected:
  void SetUp() override {
    LevelStartTest::SetUp();
    StartInMenu(R"({"ads":{"interstitial":true}})");
    _attemptsBefore = Get<core::UserProfileManager>().LevelAttempt();
  }
  void RequestLevel() {
    const auto prepareLevel = [this] {
      _steps += "prepare ";
      return game::CrossSceneData();
    };
    Get<game::StartLevelController>().StartLevelWithAds("start_level", prepareLevel,
                                                        [this] { _steps += "load "; });
    RunSeconds(0.4);
  }
  static void ChangeAdState(AdState state) {
    Get<platform::AdsManager>().InterstitialStateChanged.Invoke(state);
  }

  std::string _steps;
  int _attemptsBefore = 0;
};

TEST_F(LevelStartWithAdTest, TheLevelOpensOnceAfterTheAd) {
  for (const AdState lastState : {AdState::closed, AdState::noads}) {
    _steps.clear();
    RequestLevel();
    ChangeAdState(AdState::shown);
    EXPECT_EQ(_steps, "prepare ");
    EXPECT_FALSE(TakeGameSceneRequest());
    ChangeAdState(lastState);
    ChangeAdState(lastState);
    EXPECT_EQ(_steps, "prepare load ");
    EXPECT_TRUE(TakeGameSceneRequest()) << base::NameOf(lastState);
    Get<game::SceneHelper>().LoadScene(game::ProjectScenes::Menu);
    RunSeconds(0.5);
  }
  EXPECT_EQ(Get<core::UserProfileManager>().LevelAttempt(), _attemptsBefore + 2);
}

TEST_F(LevelStartWithAdTest, TheLevelDoesNotOpenIfTheGameReturnsToTheMenuDuringTheAd) {
  RequestLevel();
  EXPECT_EQ(_steps, "prepare ");
  Get<game::SleepController>().ForceQuit();  // returns to the menu
  ChangeAdState(AdState::closed);
  EXPECT_EQ(_steps, "prepare ");
  RunSeconds(1);
  EXPECT_EQ(Scene(), "Menu");
  EXPECT_FALSE(TakeGameSceneRequest());
  EXPECT_EQ(Get<core::UserProfileManager>().LevelAttempt(), _attemptsBefore + 1)
      << "an attempt counts from the request, even if the level doesn't open";
}

TEST_F(LevelStartTest, ContinuesTheSavedLevel) {
  StartInMenu();
  auto& start = Get<game::StartLevelController>();
  EXPECT_FALSE(start.TryContinueLevel()) << "nothing is saved";
  const game::LevelConfig level = CreateLevel();
  const auto& rules = Get<game::IGameplayRules>();
  const auto levelData = game::CreateLevelData(level, nullptr, Get<base::ISettings>(), rules);
  const game::BoardModel board(level, levelData, rules);
  Get<game::IProgressSaveManager>().SaveLevelProgress(board);

  ui::OpenFor(Get<ui::WindowsManager>(), game::MainMenuWindowSettings{});
  RunFrames(1);
  EXPECT_TRUE(start.TryContinueLevel());
  RunSeconds(0.3);
  const auto& continuedLevel = Get<game::CrossSceneData>();
  EXPECT_EQ(continuedLevel.Config.LevelId, level.LevelId);
  EXPECT_TRUE(continuedLevel.Data);
  EXPECT_EQ(continuedLevel.From, "start");
  EXPECT_EQ(continuedLevel.StartingGameWindowId, "start");
  EXPECT_TRUE(TakeGameSceneRequest());
}

struct LostLevel {
  const char* name;
  std::shared_ptr<game::ILevelMetaInfo> info;
  bool asksAreYouSure;
  const char* next;  // the screen id of the next window, or "restart" or "menu"
};

template <class Info>
std::shared_ptr<game::ILevelMetaInfo> CreateInfo() {
  return std::make_shared<Info>();
}
std::shared_ptr<game::ILevelMetaInfo> CreateCrocoInfo() {
  auto info = std::make_shared<game::EventsLevelInfo>();
  info->EventType = game::EventsLevelInfo::CrocoQuest;
  return info;
}

class LostLevelTest : public LevelStartTest, public testing::WithParamInterface<LostLevel> {
 protected:
  void ExpectRestart(const game::CrossSceneData& level) {
    EXPECT_TRUE(TakeGameSceneRequest());
    EXPECT_FALSE(level.Data);
    EXPECT_EQ(level.Config.TimeLimit, 600);
    EXPECT_EQ(level.From, "game_over_restart");
    EXPECT_FALSE(level.IsPause);
    EXPECT_TRUE(level.GameStartedFromCalendar) << "the player returns to the calendar later";
  }
};

INSTANTIATE_TEST_SUITE_P(
    , LostLevelTest,
    testing::Values(
        LostLevel{"Ordinary", CreateInfo<game::DefaultLevelMetaInfo>(), false, "action_screen"},
        LostLevel{"OrdinaryAsked", CreateInfo<game::DefaultLevelMetaInfo>(), true, "are_you_sure"},
        LostLevel{"Day", std::make_shared<game::DcLevelInfo>(base::DateTime(2026, 1, 31)), false, "restart"},
        LostLevel{"DayAsked", std::make_shared<game::DcLevelInfo>(base::DateTime(2026, 1, 31)), true,
                  "are_you_sure"},
        LostLevel{"Season", CreateInfo<game::LiveOpsLevelInfo>(), false, "restart"},
        LostLevel{"SeasonAsked", CreateInfo<game::LiveOpsLevelInfo>(), true, "are_you_sure"},
        LostLevel{"Croco", CreateCrocoInfo(), false, "menu"},
        LostLevel{"CrocoAsked", CreateCrocoInfo(), true, "menu"},
        LostLevel{"PuzzleOfTheDayAsked", CreateInfo<game::SudokuOfTheDayLevelInfo>(), true, "restart"}),
    [](const auto& level) { return level.param.name; });

TEST_P(LostLevelTest, LeadsToItsNextScreenIfThePlayerDeclinesTheSecondChance) {
  StartInMenu();
  Get<game::AreYouSureController>().Enabled = GetParam().asksAreYouSure;
  auto& level = Get<game::CrossSceneData>();
  level.Config = CreateLevel();
  level.Config.SetTimeLimit(660, 600);
  level.Data = std::make_shared<game::LevelData>(GameMode::Classic);
  level.IsPause = level.GameStartedFromCalendar = true;
  level.From = "dc_calendar";
  game::GameEndController endController(CreateEndServices());
  int unloadedScenes = 0;
  const auto subscription = Get<game::SceneHelper>().BeforeSceneUnloaded.Subscribe([&] { ++unloadedScenes; });

  game::GameOverSettings settings;
  settings.LevelMetaInfo = GetParam().info;
  endController.Failed(settings);
  RunSeconds(1.4);
  ASSERT_TRUE(Get<ui::WindowsManager>().IsTopPopup());
  engine::Node& offer = *Get<ui::WindowsManager>().GetTop()->GetView();
  offer.FindDeep("cancelSlot")->GetInChildren<ui::VardButton>()->Clicked.Invoke();
  for (int i = 0; i < 60 && unloadedScenes == 0; ++i) RunFrames(1);

  const std::string next = GetParam().next;
  if (next == "restart") {
    ExpectRestart(level);
  } else if (next == "menu") {
    EXPECT_EQ(unloadedScenes, 1);
    EXPECT_FALSE(TakeGameSceneRequest());
    EXPECT_EQ(level.From, "dc_calendar");
  } else {
    EXPECT_EQ(unloadedScenes, 0);
    EXPECT_EQ(TopScreen(), next);
  }
}

TEST_F(LevelStartTest, TheOfferOfASecondChanceAppearsLateEnoughToAvoidAccidentalTaps) {
  StartInMenu();
  game::GameEndController endController(CreateEndServices());
  endController.Failed({});
  RunSeconds(0.4);
  EXPECT_FALSE(Get<ui::WindowsManager>().IsTopPopup());
  _engine.GetInput().Press(0, {});
  _engine.GetInput().Release(0);
  RunSeconds(0.4);
  EXPECT_TRUE(_engine.GetInput().IgnoresPress({})) << "the player may still be tapping the number pad";
  RunSeconds(0.6);
  EXPECT_TRUE(Get<ui::WindowsManager>().IsTopPopup());
}

class LostLevelWithSecondChance : public LevelStartTest {
 protected:
  void LoseLevel() {
    _endController.emplace(CreateEndServices());
    game::GameOverSettings settings;
    settings.OnSecondChance = [this] { _steps += "second chance, "; };
    settings.OnRewardedPopupClosed = [this] { _steps += "continue"; };
    _endController->Failed(settings);
    RunSeconds(1.5);
  }
  void TearDown() override {
    _endController.reset();
    LevelStartTest::TearDown();
  }

  std::optional<game::GameEndController> _endController;
  std::string _steps;
};

TEST_F(LostLevelWithSecondChance, ContinuesWhenThePopupClosesAfterTheReward) {
  StartInMenu();
  LoseLevel();
  const bool isFreeReward = false;
  Get<platform::RewardedManager>().InvokeCompleted(isFreeReward);
  EXPECT_EQ(_steps, "second chance, ");
  Get<platform::IRewardedUiAdapter>().PopupClose();
  RunSeconds(1);
  EXPECT_EQ(_steps, "second chance, continue");
}

TEST_F(LostLevelWithSecondChance, ContinuesWithoutAPopupIfNoRewardIsConfigured) {
  StartInMenu();
  Get<platform::RewardedManager>().SetSettings({});
  LoseLevel();
  EXPECT_EQ(_steps, "second chance, continue");
}

class WonLevelTest : public LevelStartTest {
 protected:
  void SetUp() override {
    LevelStartTest::SetUp();
    StartInMenu();
    _endController.emplace(CreateEndServices());
  }
  void TearDown() override {
    _endController.reset();
    LevelStartTest::TearDown();
  }
  // Wins a level and checks that the win screen only opens after a second.
  void WinLevelAndWaitAlmostOneSecond(GameType type, std::shared_ptr<game::IWinScreenSettings> winScreen) {
    _steps.clear();
    Get<base::GlobalSignals>().LevelResolved.Invoke({});
    _endController->Win(
        type, std::move(winScreen), [this] { _steps += "close board"; },
        [this] { _steps += "hide banner, "; });
    RunSeconds(0.9);
    EXPECT_EQ(_steps, "hide banner, ");
    EXPECT_FALSE(_engine.GetInput().IsOn());
  }

  std::optional<game::GameEndController> _endController;
  std::string _steps;
};

TEST_F(WonLevelTest, IsCountedAndOpensItsWinScreenAfterASecond) {
  WinLevelAndWaitAlmostOneSecond(GameType::Default, std::make_shared<game::WinScreenSettings>());
  RunSeconds(0.4);
  EXPECT_EQ(_steps, "hide banner, close board");
  EXPECT_EQ(TopScreen(), "st_win");
  EXPECT_TRUE(_engine.GetInput().IsOn());
  EXPECT_EQ(Get<core::GameProfileManager>().TotalFinishedLevels(), 1);

  WinLevelAndWaitAlmostOneSecond(GameType::DailyChallenge,
                                 std::make_shared<game::SudokuDailyChallengeWinScreenSettings>());
  RunSeconds(0.4);
  EXPECT_EQ(TopScreen(), "dc_win_screen");
  EXPECT_EQ(Get<core::GameProfileManager>().TotalFinishedLevels(), 2);
}

TEST_F(WonLevelTest, IsCountedEvenIfTheGameReturnsToTheMenuBeforeTheWinScreen) {
  WinLevelAndWaitAlmostOneSecond(GameType::Default, std::make_shared<game::WinScreenSettings>());
  _endController->OnLoadMenu();  // as if the player was away for a long time
  RunSeconds(1);
  EXPECT_EQ(_steps, "hide banner, ");
  EXPECT_TRUE(_engine.GetInput().IsOn());
  EXPECT_EQ(Get<core::GameProfileManager>().TotalFinishedLevels(), 1);
}

TEST_F(LevelStartTest, ReturnsToTheMenuIfTheSceneContainsNoBoard) {
  StartInMenu();
  auto& manager = _root.AddChild("manager").Add<game::GameManager>();
  _engine.GetAssets().AddText("scenes/JigsawGameScene", "<node/>");
  game::LevelConfig level;
  level.Mode = GameMode::Jigsaw;
  int unloadedScenes = 0;
  const auto subscription = Get<game::SceneHelper>().BeforeSceneUnloaded.Subscribe([&] { ++unloadedScenes; });
  _log.Expect("Cannot found level controller in scene \"JigsawGameScene\"");
  manager.NewGame(level, nullptr, [](game::LevelController&) { FAIL() << "no level can start"; });
  RunSeconds(1);
  EXPECT_EQ(unloadedScenes, 1);
  EXPECT_EQ(Scene(), "Menu");
}

TEST_F(LevelStartTest, RejectsModesWithoutABoard) {
  StartInMenu();
  auto& manager = _root.AddChild("manager").Add<game::GameManager>();
  game::LevelConfig level;
  level.Mode = GameMode::MathPuzzle;
  EXPECT_THROW(manager.NewGame(level, nullptr, {}), std::out_of_range);
}

TEST_F(LevelStartTest, DevelopersCanOpenLevelsOfAllVariantsByTheirId) {
  StartInMenu();
  const std::optional<int> randomLevel, seventhLevel = 7;
  for (const GameMode mode : {GameMode::Classic, GameMode::Killer, GameMode::Jigsaw, GameMode::Kakuro,
                              GameMode::MoreLess, GameMode::EvenOdd})
    for (const std::optional<int> levelId : {randomLevel, seventhLevel}) {
      const std::string error = OpenLevel(mode, LevelDifficulty::Hard, levelId);
      EXPECT_EQ(error, "") << base::NameOf(mode);
      RunSeconds(0.3);
      const game::LevelConfig& level = Get<game::CrossSceneData>().Config;
      EXPECT_EQ(level.Mode, mode);
      EXPECT_EQ(level.Difficulty, LevelDifficulty::Hard);
      EXPECT_EQ(level.LevelId, levelId.value_or(level.LevelId));
      EXPECT_TRUE(TakeGameSceneRequest());
    }
  const int unknownLevel = 31;
  EXPECT_NE(OpenLevel(GameMode::Jigsaw, LevelDifficulty::Hard, unknownLevel), "");
}

}  // namespace
}  // namespace app
