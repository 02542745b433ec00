#include "core/services/project_context.h"
#include "features/tutorial/rules/game_tutorials.h"
#include "game/flow/hooks/feature_games.h"
#include "menu/features.h"
#include "tests/features/tutorial/rules_scenario.h"
#include "tests/support/players.h"
#include "ui/windows/windows_by_record.h"

namespace tutorial {
namespace {

using base::GameMode;
using core::ProjectContext;
using testing::ElementsAre;
using testing::IsEmpty;

TEST_F(TutorialScenario, OpensBeforeTheFirstLevel) {
  setup.features = AllFeatures;
  Start();
  ToMenu();
  Tap("start");
  Tap("Easy");
  WaitForScreen("tutorial_screen");
  for (const char* title : {"Every number once", "Place a number", "Take notes", "Ask for a hint"}) {
    WaitFor(title);
    Wait(2);
    Tap("page_next");
  }
  EXPECT_THAT(TakeTutorialEvents(),
              ElementsAre("step classic install 1", "display classic install", "step classic install 2",
                          "step classic install 3", "step classic install 4", "finish classic install"));
  EXPECT_EQ(Screen(), "st_game");
  EXPECT_LE(Read("timer"), "00:01") << "the timer was paused during the tutorial";
}

TEST_F(TutorialScenario, OpensOnceForEachMode) {
  OpenTutorial();
  Tap("skip");
  Do("start killer easy");
  WaitForScreen("tutorial_screen");
  WaitFor("Killer Sudoku");
  Tap("page_next");
  EXPECT_EQ(ReadTitle(), "Cages add up");
  KillAndStart();
  TakeTutorialEvents();
  for (const std::string level : {"classic easy", "killer easy"}) {
    Do("start " + level);
    Wait(2);
  }
  EXPECT_THAT(TakeTutorialEvents(), IsEmpty());
}

TEST_F(TutorialScenario, ADoubleTapOnItsBackButtonDoesNotLeaveTheLevel) {
  OpenTutorial();
  for (int taps = 0; taps < 2; ++taps) {
    Do("touch 26 45");
    Do("release");
    Wait(0.5);
  }
  Wait(1);
  EXPECT_THAT(Stack(), ElementsAre("st_game"));
}

TEST_F(TutorialScenario, AModeWithoutPagesHasNoTutorial) {
  Start();
  Do("start jigsaw easy");
  Wait(1.5);
  EXPECT_THAT(Stack(), ElementsAre("st_game"));
  EXPECT_TRUE(CanTap("digit_1"));
  EXPECT_TRUE(ProjectContext::Get<game::TutorialProvider>().IsTutorialComplete(GameMode::Jigsaw));
  EXPECT_THAT(TakeTutorialEvents(), IsEmpty());
}

struct FakeSeasons final : game::ISudokuAppStateListener {
  void OnTutorialComplete() override { ++closedTutorials; }
  void OnAnyLevelComplete(base::GameType) override {}
  int closedTutorials = 0;
};

class OpenedTutorial : public TutorialScenario {
 protected:
  // Opens the second page of the killer tutorial over a level.
  void SetUp() override {
    OpenTutorial();
    Tap("skip");
    ProjectContext::Current()->Services().BindExisting<game::ISudokuAppStateListener>(_seasons);
    const menu::TutorialWindowSettings settings{.GameMode = GameMode::Killer,
                                                .RefererWindowId = "st_game",
                                                .OnComplete = [&] { _isComplete = true; },
                                                .PageIndex = 1};
    const bool isPopup = true;
    ui::OpenFor(ProjectContext::Get<ui::WindowsManager>(), settings, isPopup);
    Wait(0.6);
    EXPECT_EQ(ReadTitle(), "Cages add up");
  }
  void TearDown() override {
    EXPECT_THAT(Stack(), ElementsAre("st_game"));
    EXPECT_EQ(_seasons.closedTutorials, 1);
    Kill();
  }
  FakeSeasons _seasons;
  bool _isComplete = false;
};

TEST_F(OpenedTutorial, IsCompletedByTheSkipButton) {
  Tap("skip");
  EXPECT_TRUE(_isComplete);
  EXPECT_EQ(TakeTutorialEvents().back(), "skip killer install 2");
}

TEST_F(OpenedTutorial, IsCompletedByTheBackKeyOnTheFirstPage) {
  Back();
  EXPECT_FALSE(_isComplete);
  Back();
  EXPECT_TRUE(_isComplete);
  EXPECT_EQ(TakeTutorialEvents().back(), "back killer install 1");
}

TEST_F(OpenedTutorial, IsNotCompletedByTheBackButton) {
  Tap("back");
  Tap("back");
  EXPECT_FALSE(_isComplete);
  EXPECT_EQ(TakeTutorialEvents().back(), "back killer install 1");
}

TEST_F(TutorialScenario, TheOptionsOfALevelOpenTheTutorialOfItsMode) {
  OpenTutorial("killer easy");
  Tap("skip");
  Tap("options");
  Tap("howToPlay");
  Back();
  EXPECT_EQ(Screen(), "options");
  TakeTutorialEvents();
  Tap("howToPlay");
  Tap("skip");
  EXPECT_THAT(TakeTutorialEvents(),
              ElementsAre("step killer howtoplay 1", "display killer howtoplay", "skip killer howtoplay 1"));
  EXPECT_THAT(Stack(), ElementsAre("st_game"));
  EXPECT_TRUE(Sees("sum")) << "the level continues";
}

TEST_F(TutorialScenario, IsEmptyForAModeWithoutPages) {
  Start();
  Do("start kakuro easy");
  Wait(1.5);
  Tap("options");
  ExpectError("Tutorial content for Kakuro not found!");
  Tap("howToPlay");
  EXPECT_THAT(Texts(), ElementsAre("How to play", "Skip"));
  Tap("skip");
  EXPECT_EQ(Screen(), "st_game");
}

TEST_F(TutorialScenario, FitsEveryDeviceWithoutScrolling) {
  for (const test::Player& player : test::Players) {
    setup.player = &player;
    Start();
    const bool readsKillerRules = player.name == "tablet" || player.name == "arabic";
    const GameMode mode = readsKillerRules ? GameMode::Killer : GameMode::Classic;
    const menu::TutorialWindowSettings settings{.GameMode = mode};
    const bool isPopup = true;
    ui::OpenFor(ProjectContext::Get<ui::WindowsManager>(), settings, isPopup);
    for (int page = 1; page <= 4; ++page) {
      Wait(0.6);
      SCOPED_TRACE(player.name + " " + ReadTitle());
      EXPECT_LE(PlaceOf("words/view/lines").height, PlaceOf("words").height);
      SaveScreenshot(base::Format("rules-{0}-{1}", player.name, page));
      Tap("page_next", 0);
    }
    Kill();
  }
}

// --- "How to play"

struct FakeMathPuzzle final : menu::IMathPuzzleController {
  Level GetLevel() const override { return {}; }
  void OpenWindow(std::string_view, std::function<void()>) override {}
  void OpenTutorial() override { wasTutorialOpened = true; }
  bool wasTutorialOpened = false;
};

TEST_F(TutorialScenario, HowToPlayOpensTheRulesOfAMode) {
  for (const std::string options : {"", "--device tablet"}) {
    SCOPED_TRACE(options);
    setup.options = options;
    Start();
    Tap("options");
    Tap("howToPlay");
    EXPECT_THAT(TakeTutorialEvents(), ElementsAre("main_display"));
    SaveScreenshot("how-to-play");
    Tap("rules_killer");
    Back();
    EXPECT_THAT(TakeTutorialEvents(), ElementsAre("step killer howtoplay 1", "display killer howtoplay",
                                                  "main_display", "back killer howtoplay 1"));
    Tap("back");
    EXPECT_EQ(Screen(), "options");
    Kill();
  }
}

TEST_F(TutorialScenario, HowToPlayHidesTheMathPuzzleOutsideItsTestGroup) {
  setup.overlay = R"({"groups": {"ab_math_new": null}})";
  FakeMathPuzzle math;
  Start();
  ProjectContext::Current()->Services().BindExisting<menu::IMathPuzzleController>(math);
  Tap("options");
  Tap("howToPlay");
  EXPECT_TRUE(Sees("rules_killer"));
  EXPECT_FALSE(Sees("rules_math"));
  Kill();
}

TEST_F(TutorialScenario, HowToPlayListsTheMathPuzzleIfItIsAvailable) {
  setup.overlay = R"({"groups": {"ab_math_new": "ab_math_new_list"}})";
  setup.options = "--device tablet";
  FakeMathPuzzle math;
  Start();
  ProjectContext::Current()->Services().BindExisting<menu::IMathPuzzleController>(math);
  Tap("options");
  Tap("howToPlay");
  SaveScreenshot("how-to-play-tablet");
  Tap("rules_math");
  EXPECT_TRUE(math.wasTutorialOpened);
  Kill();
}

TEST_F(TutorialScenario, HowToPlayCanBeLeftByTwoBackTapsOrClosedCompletely) {
  for (const std::string options : {"", "--device tablet"}) {
    SCOPED_TRACE(options);
    setup.options = options;
    Start();
    Tap("options");
    Tap("howToPlay");
    Tap("rules_classic", 1);
    for (int taps = 0; taps < 2; ++taps) {
      Do("tap back");
      Wait(0.5);
    }
    EXPECT_EQ(Screen(), "options");
    for (const char* button : {"howToPlay", "done"}) Tap(button);
    EXPECT_THAT(Stack(), ElementsAre("start"));
    for (const char* button : {"options", "howToPlay", "rules_classic", "skip"}) Tap(button);
    EXPECT_THAT(Stack(), ElementsAre("start"));
    Kill();
  }
}

TEST_F(TutorialScenario, TheProfileHasHowToPlayAsAPane) {
  setup.features = AllFeatures;
  for (const bool isTablet : {false, true}) {
    setup.options = isTablet ? "--device tablet" : "";
    Start();
    ToMenu();
    Tap("tab_me");
    Tap("me_how_to_play");
    SaveScreenshot(isTablet ? "me-how-to-play-tablet" : "me-how-to-play");
    TakeTutorialEvents();
    Tap("rules_classic");
    Back();
    EXPECT_THAT(TakeTutorialEvents(), ElementsAre("step classic howtoplay 1", "display classic howtoplay",
                                                  "back classic howtoplay 1"));

    Tap("rules_killer");
    TakeEvents();
    Tap("skip");
    EXPECT_EQ(Screen(), "me");
    EXPECT_TRUE(CanTap("rules_killer"));
    const std::vector<std::string> previousScreens = Reported("g_screen", "from");
    const int screensSideBySide = isTablet ? 2 : 1;
    EXPECT_EQ(std::ranges::count(previousScreens, "tutorial_screen"), screensSideBySide)
        << "each screen that the player returns to is reported";
    Kill();
  }
}

// --- the puzzle of the day

struct FakePuzzleTutorial final : ISudokuOfTheDayTutorialController {
  bool IsTutorialCompleted() const override { return !placement.empty(); }
  void ShowTutorial(ui::WindowsManager&, const std::string& newPlacement, std::function<void()>,
                    platform::StatusBarStyle) override {
    placement = newPlacement;
  }
  std::string placement;
};

class PuzzleOfTheDayTutorial : public TutorialScenario {
 protected:
  static bool TryShow(game::TutorialShowType moment) {
    const game::TutorialData data{.ScreenId = "st_game",
                                  .WindowsManager = &ProjectContext::Get<ui::WindowsManager>()};
    return ProjectContext::Get<game::IGameTutorials>().TryShowTutorial(data, base::GameType::SudokuOfTheDay,
                                                                       moment);
  }
  static bool IsComplete(base::GameType type = base::GameType::SudokuOfTheDay) {
    return ProjectContext::Get<game::IGameTutorials>().IsTutorialComplete(GameMode::Classic, type);
  }
};

TEST_F(PuzzleOfTheDayTutorial, CountsAsCompleteIfItDoesNotExist) {
  Start();
  EXPECT_FALSE(TryShow(game::TutorialShowType::PreGame));
  EXPECT_FALSE(TryShow(game::TutorialShowType::InGame));
  EXPECT_TRUE(IsComplete());
}

TEST_F(PuzzleOfTheDayTutorial, IsShownOnceDuringTheLevel) {
  Start();
  FakePuzzleTutorial puzzleTutorial;
  ProjectContext::Current()->Services().BindExisting<ISudokuOfTheDayTutorialController>(puzzleTutorial);
  EXPECT_FALSE(IsComplete());
  EXPECT_FALSE(TryShow(game::TutorialShowType::PreGame));
  EXPECT_TRUE(TryShow(game::TutorialShowType::InGame));
  EXPECT_EQ(puzzleTutorial.placement, "st_game");
  EXPECT_FALSE(TryShow(game::TutorialShowType::InGame));
  EXPECT_FALSE(IsComplete(base::GameType::Default)) << "ordinary levels have a different tutorial";
  Kill();
}

}  // namespace
}  // namespace tutorial
