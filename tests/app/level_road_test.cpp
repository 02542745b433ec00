// Tests how the player gets from the menu into a level and back. The windows along the way are fakes that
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
#include "game/levels/level_provider.h"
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

class LevelRoadTest : public test::StartedGame {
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
  bool TakeGameScene() {
    auto& scenes = Get<game::SceneHelper>();
    return std::exchange(scenes.CurrentScene, game::ProjectScenes::Menu) == game::ProjectScenes::Game;
  }
  game::LevelConfig Deal() {
    return *Get<game::LevelProviders>().Default.TryGetLevelData(GameMode::Classic, LevelDifficulty::Easy,
                                                                GameType::Default);
  }
  game::GameEndController::Services EndServices() {
    return {
        {Get<ui::WindowsManager>(), Get<platform::AdModuleScreenProvider>(), Get<platform::RewardedManager>(),
         Get<game::StartLevelController>(), Get<game::AreYouSureController>()},
        _engine.GetInput(),
        Get<core::GameProfileManager>(),
        Get<base::GlobalSignals>()};
  }

  std::optional<test::RecordWindows> _windows;
};

TEST_F(LevelRoadTest, WaitsForTheAdvertisementAndGoesNowhereWhenTheMenuIsForced) {
  StartInMenu(R"({"ads":{"interstitial":true}})");
  auto& start = Get<game::StartLevelController>();
  auto& states = Get<platform::AdsManager>().InterstitialStateChanged;
  const int attempts = Get<core::UserProfileManager>().LevelAttempt();
  std::string steps;
  const auto begin = [&] {
    const auto prepare = [&] {
      steps += "prepare ";
      return game::CrossSceneData();
    };
    start.StartLevelWithAds("start_level", prepare, [&] { steps += "load "; });
    RunSeconds(0.4);
  };
  begin();
  EXPECT_EQ(std::exchange(steps, ""), "prepare ") << "the advertisement stands in the way";
  Get<game::SleepController>().ForceQuit();
  states.Invoke(AdState::closed);
  EXPECT_EQ(steps, "");
  RunSeconds(1);
  EXPECT_EQ(Scene(), "Menu");
  EXPECT_FALSE(TakeGameScene());

  for (const AdState end : {AdState::closed, AdState::noads}) {
    begin();
    states.Invoke(AdState::shown);
    EXPECT_FALSE(TakeGameScene());
    states.Invoke(end);
    states.Invoke(end);
    EXPECT_EQ(std::exchange(steps, ""), "prepare load ");
    EXPECT_TRUE(TakeGameScene()) << base::NameOf(end);
    Get<game::SceneHelper>().LoadScene(game::ProjectScenes::Menu);
    RunSeconds(0.5);
  }
  EXPECT_EQ(Get<core::UserProfileManager>().LevelAttempt(), attempts + 3);
}

TEST_F(LevelRoadTest, ContinuesTheGameThatWasSaved) {
  StartInMenu();
  auto& start = Get<game::StartLevelController>();
  EXPECT_FALSE(start.TryContinueLevel());
  const game::LevelConfig level = Deal();
  base::ISettings& settings = Get<base::ISettings>();
  const auto& rules = Get<game::IGameplayRules>();
  game::BoardModel board(level, game::CreateLevelData(level, nullptr, settings, rules), rules);
  Get<game::IProgressSaveManager>().SaveLevelProgress(board);

  ui::OpenFor(Get<ui::WindowsManager>(), game::MainMenuWindowSettings{});
  RunFrames(1);
  EXPECT_TRUE(start.TryContinueLevel());
  RunSeconds(0.3);
  const auto& data = Get<game::CrossSceneData>();
  EXPECT_EQ(data.Config.LevelId, level.LevelId);
  EXPECT_TRUE(data.Data);
  EXPECT_EQ(data.From, "start");
  EXPECT_EQ(data.StartingGameWindowId, "start");
  EXPECT_TRUE(TakeGameScene());
}

struct Loss {
  const char* name;
  std::shared_ptr<game::ILevelMetaInfo> info;
  bool asksAgain;
  const char* next;  // the screen id of the next window, or "restart" or "menu"
};

template <class Info>
std::shared_ptr<game::ILevelMetaInfo> Make() {
  return std::make_shared<Info>();
}
std::shared_ptr<game::ILevelMetaInfo> MakeCroco() {
  auto info = std::make_shared<game::EventsLevelInfo>();
  info->EventType = game::EventsLevelInfo::CrocoQuest;
  return info;
}

class LossTest : public LevelRoadTest, public testing::WithParamInterface<Loss> {};

INSTANTIATE_TEST_SUITE_P(
    , LossTest,
    testing::Values(Loss{"Ordinary", Make<game::DefaultLevelMetaInfo>(), false, "action_screen"},
                    Loss{"OrdinaryAsked", Make<game::DefaultLevelMetaInfo>(), true, "are_you_sure"},
                    Loss{"Day", std::make_shared<game::DcLevelInfo>(base::DateTime(2026, 1, 31)), false,
                         "restart"},
                    Loss{"DayAsked", std::make_shared<game::DcLevelInfo>(base::DateTime(2026, 1, 31)), true,
                         "are_you_sure"},
                    Loss{"Season", Make<game::LiveOpsLevelInfo>(), false, "restart"},
                    Loss{"SeasonAsked", Make<game::LiveOpsLevelInfo>(), true, "are_you_sure"},
                    Loss{"Croco", MakeCroco(), false, "menu"}, Loss{"CrocoAsked", MakeCroco(), true, "menu"},
                    Loss{"PuzzleOfTheDayAsked", Make<game::SudokuOfTheDayLevelInfo>(), true, "restart"}),
    [](const auto& loss) { return loss.param.name; });

TEST_P(LossTest, LeadsOnWhenTheSecondChanceIsTurnedDown) {
  StartInMenu();
  Get<game::AreYouSureController>().Enabled = GetParam().asksAgain;
  auto& data = Get<game::CrossSceneData>();
  data.Config = Deal();
  data.Config.SetTimeLimit(660, 600);
  data.Data = std::make_shared<game::LevelData>(GameMode::Classic);
  data.IsPause = data.GameStartedFromCalendar = true;
  data.From = "dc_calendar";
  game::GameEndController end(EndServices());
  int left = 0;
  const auto leaving = Get<game::SceneHelper>().BeforeSceneUnloaded.Subscribe([&] { ++left; });

  game::GameOverSettings settings;
  settings.LevelMetaInfo = GetParam().info;
  end.Failed(settings);
  RunSeconds(0.4);
  EXPECT_FALSE(Get<ui::WindowsManager>().IsTopPopup());
  _engine.GetInput().Press(0, {});
  _engine.GetInput().Release(0);
  RunSeconds(0.4);
  EXPECT_TRUE(_engine.GetInput().IgnoresPress({})) << "the next digit of a player who hasn't seen it yet";
  RunSeconds(0.6);
  ASSERT_TRUE(Get<ui::WindowsManager>().IsTopPopup()) << "the offer";
  engine::Node& offer = *Get<ui::WindowsManager>().GetTop()->GetView();
  offer.FindDeep("cancelSlot")->GetInChildren<ui::VardButton>()->Clicked.Invoke();
  for (int i = 0; i < 60 && left == 0; ++i) RunFrames(1);

  const std::string next = GetParam().next;
  if (next == "restart") {
    EXPECT_TRUE(TakeGameScene());
    EXPECT_FALSE(data.Data);
    EXPECT_EQ(data.Config.TimeLimit, 600);
    EXPECT_EQ(data.From, "game_over_restart");
    EXPECT_FALSE(data.IsPause);
    EXPECT_TRUE(data.GameStartedFromCalendar) << "the player comes back to it";
  } else if (next == "menu") {
    EXPECT_EQ(left, 1);
    EXPECT_FALSE(TakeGameScene());
    EXPECT_EQ(data.From, "dc_calendar");
  } else {
    EXPECT_EQ(left, 0);
    EXPECT_EQ(TopScreen(), next);
  }
}

// Tests the popup that offers a second chance for watching an ad, and what happens if no reward is
// configured.
TEST_F(LevelRoadTest, GoesOnWithTheSecondChanceOnce) {
  StartInMenu();
  game::GameEndController end(EndServices());
  for (const bool hasOffer : {true, false}) {
    std::string steps;
    game::GameOverSettings settings;
    settings.OnSecondChance = [&] { steps += "chance "; };
    settings.OnRewardedPopupClosed = [&] { steps += "go on "; };
    if (!hasOffer) Get<platform::RewardedManager>().SetSettings({});
    end.Failed(settings);
    RunSeconds(1.5);
    if (hasOffer) {
      Get<platform::RewardedManager>().InvokeCompleted(false);
      EXPECT_EQ(steps, "chance ");
      Get<platform::IRewardedUiAdapter>().PopupClose();
      RunSeconds(1);
    }
    EXPECT_EQ(steps, "chance go on ");
  }
}

TEST_F(LevelRoadTest, ShowsTheWinAfterARestAndCountsIt) {
  StartInMenu();
  auto& profile = Get<core::GameProfileManager>();
  std::string steps;
  const auto win = [&](game::GameEndController& end, GameType type,
                       std::shared_ptr<game::IWinScreenSettings> screen) {
    Get<base::GlobalSignals>().LevelResolved.Invoke({});
    end.Win(
        type, std::move(screen), [&] { steps += "close "; }, [&] { steps += "banner "; });
    RunSeconds(0.9);
    EXPECT_EQ(std::exchange(steps, ""), "banner ");
    EXPECT_FALSE(_engine.GetInput().IsOn());
  };
  game::GameEndController end(EndServices());
  win(end, GameType::Default, std::make_shared<game::WinScreenSettings>());
  RunSeconds(0.4);
  EXPECT_EQ(std::exchange(steps, ""), "close ");
  EXPECT_EQ(TopScreen(), "st_win");
  EXPECT_TRUE(_engine.GetInput().IsOn());
  EXPECT_EQ(profile.TotalFinishedLevels(), 1);

  win(end, GameType::DailyChallenge, std::make_shared<game::SudokuDailyChallengeWinScreenSettings>());
  RunSeconds(0.4);
  EXPECT_EQ(TopScreen(), "dc_win_screen");

  steps.clear();
  win(end, GameType::Default, std::make_shared<game::WinScreenSettings>());
  end.OnLoadMenu();  // as if the player was away for a long time
  RunSeconds(1);
  EXPECT_EQ(steps, "");
  EXPECT_TRUE(_engine.GetInput().IsOn());
  EXPECT_EQ(profile.TotalFinishedLevels(), 3);
}

TEST_F(LevelRoadTest, EndsInTheMenuWhenThereIsNoBoard) {
  StartInMenu();
  auto& manager = _root.AddChild("manager").Add<game::GameManager>();
  _engine.GetAssets().AddText("scenes/JigsawGameScene", "<node/>");
  game::LevelConfig level;
  level.Mode = GameMode::Jigsaw;
  int left = 0;
  const auto leaving = Get<game::SceneHelper>().BeforeSceneUnloaded.Subscribe([&] { ++left; });
  _log.Expect("Cannot found level controller in scene \"JigsawGameScene\"");
  manager.NewGame(level, nullptr, [](game::LevelController&) { FAIL() << "there is none"; });
  RunSeconds(1);
  EXPECT_EQ(left, 1);
  EXPECT_EQ(Scene(), "Menu");
  level.Mode = GameMode::MathPuzzle;
  EXPECT_THROW(manager.NewGame(level, nullptr, {}), std::out_of_range);
}

TEST_F(LevelRoadTest, CanBeEnteredByDevelopersInEveryVariant) {
  StartInMenu();
  for (const GameMode mode : {GameMode::Classic, GameMode::Killer, GameMode::Jigsaw, GameMode::Kakuro,
                              GameMode::MoreLess, GameMode::EvenOdd})
    for (const std::optional<int> id : {std::optional<int>(), std::optional(7)}) {
      EXPECT_EQ(OpenLevel(mode, LevelDifficulty::Hard, id), "") << base::NameOf(mode);
      RunSeconds(0.3);
      const game::LevelConfig& level = Get<game::CrossSceneData>().Config;
      EXPECT_EQ(level.Mode, mode);
      EXPECT_EQ(level.Difficulty, LevelDifficulty::Hard);
      EXPECT_EQ(level.LevelId, id.value_or(level.LevelId));
      EXPECT_TRUE(TakeGameScene());
    }
  EXPECT_NE(OpenLevel(GameMode::Jigsaw, LevelDifficulty::Hard, 31), "");
}

}  // namespace
}  // namespace app
