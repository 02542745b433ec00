// Tests that the player can still reach the menu, play and win when parts of the game throw exceptions. Where
// that isn't possible, the game must show an error message.
#include "app/start_game.h"
#include "app/sudoku_project_context.h"
#include "base/terms/global_signals.h"
#include "core/saves/db_provider.h"
#include "core/settings/profiles.h"
#include "engine/content/assets.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "game/core/play/level_events_provider.h"
#include "game/flow/absence/deep_link_helper.h"
#include "game/flow/kinds/game_type_controller.h"
#include "game/flow/scenes/board_scene.h"
#include "game/flow/start/start_level_controller.h"
#include "tests/core/full_disk.h"
#include "tests/support/game_test.h"
#include "tests/support/scenario.h"
#include "tools/drive/driver.h"

namespace app {
namespace {

using core::ProjectContext;

constexpr auto Explode = [](auto&&...) { throw std::runtime_error("out of order"); };

class Failures : public test::ScenarioTest {
 protected:
  Failures() { setup.features.emplace(); }
  static base::GlobalSignals& Signals() { return ProjectContext::Get<base::GlobalSignals>(); }
  static std::int64_t Rows(const std::string& table) {
    return ProjectContext::Get<core::DbProvider>().DoCommand([&](core::DbCommand& command) {
      return command.Select("SELECT COUNT(*) AS n FROM " + table)[0].Integer("n");
    });
  }
  void ExpectTheMenuToWork() {
    Wait(2);
    EXPECT_EQ(Screen(), "start");
    NewGame();
  }
};

struct Gadget {};
int gadgetCalls = 0;

TEST_F(Failures, AFeatureThatThrowsAsItStartsIsSwitchedOff) {
  Start();
  gadgetCalls = 0;
  const StartStep steps[] = {{"gadget",
                              [](core::Binding& project) {
                                project.Bind<Gadget>();
                                project.gameScope.Own(project.Get<game::GameTypeController>().AddGameType(
                                    base::GameType::LiveOps, [] { return nullptr; }));
                                project.Listen(Signals().NewGameStarted, [] { ++gadgetCalls; });
                                Explode();
                              }},
                             {"gadget", [](core::Binding&) { ++gadgetCalls; }},
                             {"other", [](core::Binding& project) { project.Bind<std::string>(); }}};
  ExpectError("Start of gadget");
  ProjectContext::Get<SudokuProjectContext>().Run(steps);
  EXPECT_THROW(ProjectContext::Get<game::GameTypeController>().TryUpdateGameType(base::GameType::LiveOps),
               std::out_of_range);
  NewGame();
  EXPECT_EQ(gadgetCalls, 0);
  EXPECT_FALSE(ProjectContext::GetInstance<Gadget>());
  EXPECT_TRUE(ProjectContext::GetInstance<std::string>());
}

TEST_F(Failures, ThePlayerMayGoOnWithoutAPartOfTheThirdWave) {
  Launch();
  const auto failing =
      ProjectContext::AddCallback([](game::DeepLinkHelper&) { Explode(); }, core::ServiceState::Bound);
  ExpectError("Start of the game");
  WaitForScreen("start_failed");
  Wait(1);
  Tap("button2");
  ExpectTheMenuToWork();
}

TEST_F(Failures, ThePlayerIsToldWhenNotEvenTheMenuOpens) {
  setup.prepare = [](engine::Engine& engine) {
    engine.GetAssets().AddText("layouts/menu/main_menu", "<node");
  };
  ExpectError("main_menu.xml");
  ExpectError("main_menu.xml");
  Launch();
  WaitForScreen("start_failed");
  Wait(1);
  SaveScreenshot("start_failed");
  Tap("button1", 0);
  EXPECT_TRUE(Engine().IsQuitting());
}

// `ScenarioTest` can't be used here, because it fails on unexpected errors. If services can't be created,
// each module that depends on them logs its own error.
TEST(FailuresBeforeAnyWindow, AreToldByTheNativeSide) {
  test::KeepDriversLoaded();
  using Files = std::vector<std::string>;
  for (const Files& broken :
       {Files{"layouts/menu/main_menu", "layouts/windows/alert"}, Files{"config/languages"}}) {
    SCOPED_TRACE(broken[0]);
    const core::TemporaryFolder folder;
    const StartOptions options{
        .engine = {.dataFolder = folder.path, .assetsFolder = test::AssetsFolder(), .language = "en"}};
    engine::Engine engine(options.engine);
    engine.GetRenderer().DrawOnlyWhenRead(true);
    for (const std::string& file : broken) engine.GetAssets().AddText(file, "<broken");
    ASSERT_TRUE(StartGame(engine, options));
    drive::Driver driver(engine);
    driver.Run("wait 5");
    EXPECT_THAT(driver.Run("texts"), testing::HasSubstr("Something went wrong"));
    driver.Run("tap Close");
    driver.Run("wait 0.5");
    EXPECT_TRUE(engine.IsQuitting());
  }
}

TEST(FailuresBeforeAnyWindow, ComeFromAssetsThatWereNotCopiedWhole) {
  const core::TemporaryFolder copy;
  EXPECT_FALSE(HasAssets(copy.path));
  for (const auto& entry : std::filesystem::directory_iterator(test::AssetsFolder()))
    std::filesystem::create_symlink(entry.path(), copy.path / entry.path().filename());
  EXPECT_TRUE(HasAssets(copy.path));
  const std::string game = base::ReadText(copy.path / "game.vdr").value();
  base::WriteFileSafely(copy.path / "game.vdr", std::string_view(game).substr(0, game.size() - 1));
  EXPECT_FALSE(HasAssets(copy.path));
}

TEST_F(Failures, AThrowWhileALevelLoadsLeadsBackToTheMenu) {
  Start();
  const std::function<base::Subscription()> faults[] = {
      [] { return Signals().NewGameStarted.Subscribe(Explode); },   // while the game window opens
      [] { return Signals().PreLevelStarted.Subscribe(Explode); },  // after the board has been loaded
      [] { return Signals().LevelStarted.Subscribe(Explode); },
  };
  for (const auto& makeFault : faults) {
    base::Subscription fault = makeFault();
    ExpectError("out of order");
    Tap("start");
    Tap("difficulty_easy");
    Wait(2);
    EXPECT_EQ(Screen(), "start");
  }
  ExpectError("out of order");
  ProjectContext::Get<game::StartLevelController>().StartLevelWithAds("test", [] {
    Explode();
    return game::CrossSceneData();
  });
  ExpectTheMenuToWork();
}

TEST_F(Failures, ListenersThatThrowCostNeitherTheWinNorItsScreen) {
  Start();
  const base::Subscription faults[] = {
      Signals().PreLevelResolved.Subscribe(Explode), Signals().LevelResolved.Subscribe(Explode),
      ProjectContext::Get<game::LevelEventsProvider>().LevelFinished.Subscribe(Explode)};
  for (std::size_t i = 0; i < std::size(faults); ++i) ExpectError("out of order");
  PlayAndWin();
  EXPECT_EQ(Rows("completed_levels"), 1);
  EXPECT_EQ(Rows("saved_progress"), 0);
  EXPECT_EQ(ProjectContext::Get<core::GameProfileManager>().TotalFinishedMainLevels(), 1);
}

TEST_F(Failures, TheSavedGameStaysWhenItsWinCannotBeRecorded) {
  Start();
  ProjectContext::Get<core::DbProvider>().DoCommand([](core::DbCommand& command) {
    command.Execute(
        "CREATE TRIGGER full BEFORE INSERT ON statistics BEGIN SELECT RAISE(ABORT, 'no room'); END");
  });
  for (const char* error : {"no room", "a part of the transaction", "a part of the transaction"})
    ExpectError(error);
  PlayAndWin();
  EXPECT_EQ(Rows("completed_levels"), 0);
  EXPECT_EQ(Rows("saved_progress"), 1);
}

TEST_F(Failures, AWinOnAFullDiskIsKeptUntilThereIsRoom) {
  Start();
  NewGame();
  Do("enter right");
  Wait(2);
  {
    const core::FullDisk full;
    Win();
    ToMenu();
    EXPECT_FALSE(Sees("continue"));
  }
  Wait(2);
  KillAndStart();
  ToMenu();
  EXPECT_FALSE(Sees("continue"));
  EXPECT_EQ(Rows("completed_levels"), 1);
  EXPECT_EQ(Rows("saved_progress"), 0);
  EXPECT_EQ(ProjectContext::Get<core::GameProfileManager>().TotalFinishedMainLevels(), 1);
}

TEST_F(Failures, ThePlayerIsToldOnceThatNothingIsSaved) {
  Start();
  NewGame();
  Win();
  const core::FullDisk disk;
  ExpectError("Preferences.Flush");
  const auto refuse = [](int wins) { ProjectContext::Get<core::IDataProvider>().SetValue("wins", wins); };
  refuse(1);
  WaitForScreen("st_win");
  Wait(3);
  EXPECT_EQ(Screen(), "st_win") << "where the alert would be covered";
  Tap("buttons/main");
  WaitForScreen("not_saved");
  Wait(0.5);
  Tap("button1");
  refuse(2);
  Wait(2);
  EXPECT_EQ(Screen(), "start");
}

TEST_F(Failures, ThePlayerIsToldThatNothingIsSavedOnceNoDigitFillsItself) {
  Start();
  NewGame();
  auto* scene = Engine().GetScenes().FindFirst<game::BoardScene>();
  const auto board = scene->Level()->BoardController().Model();
  WaitUntil("digits fill themselves", [&] {
    TryCommand("enter right");
    return Has(board->BoardState(), game::BoardState::AutocompleteAnimation);
  });
  const core::FullDisk disk;
  ExpectError("Preferences.Flush");
  ProjectContext::Get<core::IDataProvider>().SetValue("wins", 1);
  Wait(0.5);
  EXPECT_EQ(Screen(), "st_game") << "where a win would come over the alert";
  WaitForScreen("not_saved");
}

TEST_F(Failures, SavingGoesOnBesideAListenerOfTheFramesEndThatThrows) {
  Start();
  base::Scope feature;
  bool isOutOfOrder = false;
  feature.Listen(Engine().FrameEnding, [&] {
    if (!isOutOfOrder) return;
    ExpectError("out of order");
    Explode();
  });
  NewGame();
  ProjectContext::Get<game::GameTypeController>().ClearLevelProgress();
  isOutOfOrder = true;
  Wait(1.5);
  EXPECT_EQ(Rows("saved_progress"), 1);
}

}  // namespace
}  // namespace app
