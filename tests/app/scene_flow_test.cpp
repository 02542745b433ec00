#include "base/terms/global_signals.h"
#include "base/terms/window_ids.h"
#include "base/text.h"
#include "engine/draw/picture.h"
#include "engine/draw/texture.h"
#include "game/flow/absence/game_quit_data.h"
#include "game/flow/absence/sleep_controller.h"
#include "game/flow/kinds/game_type_controller.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "tests/support/game_in_menu.h"
#include "ui/transitions/global_fade.h"
#include "ui/windows/additional_windows_manager.h"

namespace app {
namespace {

using base::WindowsId;
using game::ProjectScenes;

using SceneFlowTest = test::GameInMenu;

TEST_F(SceneFlowTest, AFadeCoversTheChangeOfScenes) {
  ui::GlobalFade& fade = *ui::GlobalFade::Instance();
  const base::Ref oldWindows(Get<ui::WindowsManager>());
  bool isMenuLoaded = false;
  const auto onMenuLoaded = [&] {
    isMenuLoaded = true;
    EXPECT_FALSE(oldWindows);
    EXPECT_EQ(Scene(), "Menu");
    EXPECT_TRUE(Get<ui::WindowsManager>().IsInitialized());
  };
  fade.Show([&] { Get<game::SceneHelper>().LoadScene(ProjectScenes::Menu, onMenuLoaded); });
  RunSeconds(0.2);
  EXPECT_FALSE(isMenuLoaded);
  RunSeconds(0.1);
  EXPECT_TRUE(isMenuLoaded);
  EXPECT_TRUE(fade.IsShowing());
  RunSeconds(0.3);
  EXPECT_FALSE(fade.IsShowing());
}

TEST_F(SceneFlowTest, OnlyTheLastOfTwoRequestedScenesIsLoaded) {
  auto& scenes = Get<game::SceneHelper>();
  int loadedMenus = 0;
  scenes.LoadScene(ProjectScenes::Game, [] { FAIL() << "the next request replaces it"; });
  scenes.LoadScene(ProjectScenes::Menu, [&] { ++loadedMenus; });
  RunFrames(2);
  EXPECT_EQ(loadedMenus, 1);
  const bool willNextLaunchReopenLevel =
      Get<game::GameQuitDataSerializationController>().Data().LoadGameScene;
  EXPECT_FALSE(willNextLaunchReopenLevel) << "the game scene would have requested this";

  GoTo(ProjectScenes::Menu);
  EXPECT_EQ(loadedMenus, 1) << "the callback belongs to the first request for the menu";
}

TEST_F(SceneFlowTest, LoadingALevelReleasesUnusedPictures) {
  engine::Assets& assets = _engine.GetAssets();
  const base::Ref usedPicture(assets.Find<engine::Picture>("icons/flag"));
  const base::Ref unusedTexture(assets.Find<engine::Picture>("icons/globe")->GetTexture());
  auto& level = Get<game::CrossSceneData>();
  level.LevelMetaInfo = std::make_shared<game::SudokuOfTheDayLevelInfo>();
  Get<game::SceneHelper>().LoadGameScene(level);
  EXPECT_EQ(Get<game::GameTypeController>().CurrentGameType(), base::GameType::SudokuOfTheDay);
  RunFrames(1);
  EXPECT_EQ(Scene(), "Game");
  EXPECT_TRUE(usedPicture);
  EXPECT_FALSE(unusedTexture);
}

TEST_F(SceneFlowTest, ServicesOfASceneAreRemovedWithIt) {
  _engine.GetAssets().AddText("scenes/MoreLessGameScene", "<node/>");
  const base::Ref windows(Get<ui::WindowsManager>());
  GoTo(ProjectScenes::MoreLessGameScene);
  EXPECT_FALSE(windows);
  EXPECT_EQ(core::ProjectContext::GetInstance<ui::WindowsManager>(), nullptr);
}

TEST_F(SceneFlowTest, TheBackKeyCallsTheHandlerOfTheTopmostWindow) {
  std::string calledHandlers;
  const auto pressBackKey = [&] {
    _engine.GetInput().PressKey(engine::Key::Back);
    RunFrames(1);
  };
  pressBackKey();
  Open(WindowsId::OptionsWindow);
  pressBackKey();
  Get<ui::WindowsManager>().OnEscape = [&] { calledHandlers += "options "; };
  pressBackKey();
  // This window manager is above all scenes. The game opens some of its alerts there.
  auto& alertWindows = *Get<ui::AdditionalWindowsManagerProvider>().WindowsManager;
  Open(WindowsId::NoInternetPopup, alertWindows);
  alertWindows.OnEscape = [&] { calledHandlers += "alert "; };
  pressBackKey();
  EXPECT_EQ(calledHandlers, "options alert ");
}

constexpr double LongAbsence = 15 * 60 + 1;  // in seconds

struct Absence {
  ProjectScenes scene;
  std::string_view window;
  double seconds;
  bool endsInMenu;
};

TEST_F(SceneFlowTest, ALongAbsenceEndsInTheMenuUnlessTheWindowMustStayOpen) {
  std::string& previousScreen = Get<game::CrossSceneData>().From;
  for (const auto& [scene, window, seconds, endsInMenu] : {
           Absence{ProjectScenes::Game, WindowsId::GameWindow, 899, false},
           Absence{ProjectScenes::Game, WindowsId::GameWindow, LongAbsence, true},
           Absence{ProjectScenes::Game, WindowsId::WinWindow, 90000, false},
           Absence{ProjectScenes::Game, WindowsId::AwardsScreen, 90000, false},
           Absence{ProjectScenes::Menu, WindowsId::MainMenuWindow, 90000, false},
           Absence{ProjectScenes::Menu, WindowsId::SettingsWindow, LongAbsence, true},
       }) {
    GoTo(scene);
    Open(window);
    RunSeconds(0.5);  // until `GlobalFade` is hidden
    previousScreen.clear();
    StayInBackground(seconds);
    RunFrames(1);
    EXPECT_EQ(previousScreen, endsInMenu ? WindowsId::ForceQuit : "") << window << " after " << seconds;
    EXPECT_EQ(Scene(), base::NameOf(endsInMenu ? ProjectScenes::Menu : scene));
    const bool isSplashStillShown = _root.Find("SplashWindowSleepController/splash")->IsActive();
    EXPECT_FALSE(isSplashStillShown);
  }
}

TEST_F(SceneFlowTest, AnAbsenceIsLongIfItExceedsFifteenMinutes) {
  GoTo(ProjectScenes::Game);
  RunSeconds(0.5);
  auto& clock = static_cast<base::SimulatedClock&>(*_engine.GetRuntime().clock);
  const base::DateTime startOfAbsence = clock.UtcNow();
  _engine.SetFocus(false);
  const auto& sleepController = Get<game::SleepController>();
  for (const auto& [extraTicks, isLong] : {std::pair{0, false}, {1, true}}) {
    clock.SetUtc(startOfAbsence + base::TimeSpan::FromMinutes(15) + base::TimeSpan{extraTicks});
    EXPECT_EQ(sleepController.NeedForceQuit(), isLong);
    EXPECT_EQ(sleepController.IsTimeoutEnd(), isLong);
  }
}

TEST_F(SceneFlowTest, TheLimitOfAnAbsenceIsConfigurableButNeverNegative) {
  for (const auto& [configuredSeconds, seconds] : {std::pair{30, 30}, {-5, 0}}) {
    const std::string config = base::Format(R"({{"app":{{"ss_delay":{0}}}}})", configuredSeconds);
    const std::string message = core::Json(core::Json::Object{{"config", config}}).ToText();
    Get<platform::SimulatedDevice>().SendMessage("EConfigReceived", message);
    RunFrames(2);
    ForgetCalls();
    EXPECT_EQ(Get<game::SleepController>().Timeout().TotalSeconds(), seconds);
    const int reports = CountCallsWith({"game_handled_exception", "invalid_value", "ss_delay"});
    EXPECT_EQ(reports, configuredSeconds < 0 ? 1 : 0);
  }
}

TEST_F(SceneFlowTest, FeaturesCanPreventTheReturnToTheMenu) {
  GoTo(ProjectScenes::Game);
  RunSeconds(0.5);
  bool isCalendarOpen = true;
  Get<game::SleepController>().AddBlocker([&] { return isCalendarOpen; });
  StayInBackground(LongAbsence);
  RunSeconds(1);
  EXPECT_EQ(Scene(), "Game");
  isCalendarOpen = false;
  StayInBackground(LongAbsence);
  RunSeconds(1);
  EXPECT_EQ(Scene(), "Menu");
}

struct FeatureWithOutdatedScreen final : game::ISleepProcessor {
  explicit FeatureWithOutdatedScreen(std::string& steps) : log(steps) {}
  bool ShouldProcess() const override { return true; }
  void OnHandle() override { log += "close outdated screen, "; }
  std::string& log;
};

TEST_F(SceneFlowTest, TheReturnToTheMenuWaitsForTheShortestRequestedDelay) {
  auto& sleepController = Get<game::SleepController>();
  std::string steps;
  FeatureWithOutdatedScreen feature(steps);
  sleepController.AddProcessor(feature);
  sleepController.AddForceQuitDelayRequest("long delay", 5);
  sleepController.AddForceQuitDelayRequest("short delay", 0.5f);
  const auto quitSubscription =
      Get<base::GlobalSignals>().ForceQuited.Subscribe([&] { steps += "raise signal, "; });
  const auto menuSubscription = sleepController.OnLoadMenu.Subscribe(
      [&] { steps += "load menu after " + Get<game::CrossSceneData>().From; });
  RunSeconds(0.5);
  StayInBackground(LongAbsence);
  RunSeconds(0.4);
  EXPECT_EQ(steps, "");
  RunSeconds(0.2);
  EXPECT_EQ(steps, "raise signal, close outdated screen, load menu after force_quit");
}

TEST_F(SceneFlowTest, ALongAbsenceDuringAFadeDoesNotEndInTheMenu) {
  GoTo(ProjectScenes::Game);
  RunSeconds(0.5);
  ui::GlobalFade::Instance()->Show();
  StayInBackground(LongAbsence);
  RunSeconds(0.5);
  EXPECT_EQ(Scene(), "Game");
}

TEST_F(SceneFlowTest, ASplashScreenCoversTheGameInTheBackground) {
  const engine::Node& splash = *_root.Find("SplashWindowSleepController/splash");
  _engine.SetFocus(false);
  _engine.SetPaused(true);
  RunFrames(1);
  EXPECT_TRUE(splash.IsActive());
  _engine.SetPaused(false);
  _engine.SetFocus(true);
  RunFrames(1);
  EXPECT_FALSE(splash.IsActive());
}

struct FakeLevelInfo final : game::ILevelMetaInfo {
  explicit FakeLevelInfo(base::GameType levelType, std::optional<base::DateTime> day = {})
      : type(levelType), date(day) {}
  base::GameType GameType() const override { return type; }
  std::optional<base::DateTime> Date() const override { return date; }
  base::GameType type;
  std::optional<base::DateTime> date;
};

TEST_F(SceneFlowTest, TheLevelToResumeIsSavedWhileItIsOpen) {
  using base::GameType;
  const std::pair<FakeLevelInfo, game::GameData> levels[] = {
      {FakeLevelInfo(GameType::Default), {.LoadGameScene = true}},
      {FakeLevelInfo(GameType::DailyChallenge, base::DateTime(2026, 1, 31)),
       {.LoadGameScene = true, .IsDcLevel = true, .DcDate = "639054144000000000"}},
      {FakeLevelInfo(GameType::SudokuOfTheDay), {.LoadGameScene = true, .IsSudokuOfTheDay = true}},
      {FakeLevelInfo(GameType::LiveOps), {}},
      {FakeLevelInfo(GameType::EventsLimited), {}},
  };
  for (const auto& [level, expectedData] : levels) {
    Get<game::CrossSceneData>().LevelMetaInfo = std::make_shared<FakeLevelInfo>(level);
    GoTo(ProjectScenes::Game);
    // Read the file again, as the game does on launch.
    const game::GameQuitDataSerializationController savedFile(_folder / "files/save/load_game.dat",
                                                              Get<core::IDataProvider>());
    EXPECT_EQ(savedFile.Data(), expectedData) << base::NameOf(level.type);
    GoTo(ProjectScenes::Menu);
    EXPECT_EQ(Get<game::GameQuitDataSerializationController>().Data(), game::GameData());
  }
}

}  // namespace
}  // namespace app
