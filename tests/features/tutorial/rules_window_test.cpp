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

TEST_F(RulesScenario, ComeBeforeTheFirstLevelOfEachModeAndNeverAgain) {
  setup.features.reset();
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
  EXPECT_THAT(Told(),
              ElementsAre("step classic install 1", "display classic install", "step classic install 2",
                          "step classic install 3", "step classic install 4", "finish classic install"));
  EXPECT_EQ(Screen(), "st_game");
  EXPECT_LE(Read("timer"), "00:01") << "it rests while the player reads";
  Win();

  Do("start killer easy");
  WaitForScreen("tutorial_screen");
  WaitFor("Killer Sudoku");
  Tap("page_next");
  EXPECT_EQ(Title(), "Cages add up");
  KillAndStart();
  Told();
  for (const char* level : {"classic easy", "killer easy"}) {
    Do(std::string("start ") + level);
    Wait(2);
  }
  EXPECT_THAT(Told(), IsEmpty());
}

TEST_F(RulesScenario, ADoubleTapOnTheirBackStaysInTheLevel) {
  MeetTheRules();
  for (int taps = 0; taps < 2; ++taps) {
    Do("touch 26 45");
    Do("release");
    Wait(0.5);
  }
  Wait(1);
  EXPECT_THAT(Stack(), ElementsAre("st_game"));
}

TEST_F(RulesScenario, AModeWithoutPagesIsTaughtAtOnce) {
  Start();
  Do("start jigsaw easy");
  Wait(1.5);
  EXPECT_THAT(Stack(), ElementsAre("st_game"));
  EXPECT_TRUE(CanTap("digit_1"));
  EXPECT_TRUE(ProjectContext::Get<game::TutorialProvider>().IsTutorialComplete(GameMode::Jigsaw));
  EXPECT_THAT(Told(), IsEmpty());
}

TEST_F(RulesScenario, OnlyDoneAndTheBackKeyCompleteThem) {
  struct Seasons final : game::ISudokuAppStateListener {
    void OnTutorialComplete() override { ++closed; }
    void OnAnyLevelComplete(base::GameType) override {}
    int closed = 0;
  } seasons;
  MeetTheRules();
  Tap("skip");
  ProjectContext::Current()->Services().BindExisting<game::ISudokuAppStateListener>(seasons);
  for (const auto& [way, completes, last] : {std::tuple{"skip", true, "skip killer install 2"},
                                             {"key", true, "back killer install 1"},
                                             {"back", false, "back killer install 1"}}) {
    SCOPED_TRACE(way);
    bool isComplete = false;
    ui::OpenFor(ProjectContext::Get<ui::WindowsManager>(),
                menu::TutorialWindowSettings{.GameMode = GameMode::Killer,
                                             .RefererWindowId = "st_game",
                                             .OnComplete = [&] { isComplete = true; },
                                             .PageIndex = 1},
                true);
    Wait(0.6);
    EXPECT_EQ(Title(), "Cages add up");
    for (int tries = 0; tries < 2 && Screen() != "st_game"; ++tries)
      way == std::string("key") ? Back() : Tap(way);
    EXPECT_THAT(Stack(), ElementsAre("st_game"));
    EXPECT_EQ(isComplete, completes);
    EXPECT_EQ(Told().back(), last);
    EXPECT_EQ(std::exchange(seasons.closed, 0), 1);
  }
  Kill();
}

TEST_F(RulesScenario, TheOptionsOfALevelLeadToThoseOfItsMode) {
  MeetTheRules("killer easy");
  Tap("skip");
  Tap("options");
  Tap("howToPlay");
  Back();
  EXPECT_EQ(Screen(), "options");
  Told();
  Tap("howToPlay");
  Tap("skip");
  EXPECT_THAT(Told(),
              ElementsAre("step killer howtoplay 1", "display killer howtoplay", "skip killer howtoplay 1"));
  EXPECT_THAT(Stack(), ElementsAre("st_game"));
  EXPECT_TRUE(Sees("sum")) << "the level goes on";

  Do("start kakuro easy");
  Wait(1.5);
  Tap("options");
  ExpectError("Tutorial content for Kakuro not found!");
  Tap("howToPlay");
  EXPECT_THAT(Texts(), ElementsAre("How to play", "Skip"));
  Tap("skip");
  EXPECT_EQ(Screen(), "st_game");
}

TEST_F(RulesScenario, AreReadableOnEveryDevice) {
  for (const test::Player& player : test::Players) {
    setup.player = &player;
    Start();
    ui::OpenFor(ProjectContext::Get<ui::WindowsManager>(),
                menu::TutorialWindowSettings{.GameMode = player.name.size() % 2 ? GameMode::Classic
                                                                                : GameMode::Killer},
                true);
    for (int page = 1; page <= 4; ++page) {
      Wait(0.6);
      SCOPED_TRACE(player.name + " " + Title());
      EXPECT_LE(PlaceOf("words/view/lines").height, PlaceOf("words").height)
          << "it would have to be scrolled";
      SaveScreenshot(base::Format("rules-{0}-{1}", player.name, page));
      Tap("page_next", 0);
    }
    Kill();
  }
}

// --- "How to play"

struct MathPuzzle final : menu::IMathPuzzleController {
  Level GetLevel() const override { return {}; }
  void OpenWindow(std::string_view, std::function<void()>) override {}
  void OpenTutorial() override { isTaught = true; }
  bool isTaught = false;
};

TEST_F(RulesScenario, HowToPlayListsTheModes) {
  for (const bool hasMath : {false, true}) {
    setup.overlay =
        base::Format(R"({{"groups": {{"ab_math_new": {0}}}}})", hasMath ? R"("ab_math_new_list")" : "null");
    setup.options = hasMath ? "--device tablet" : "";
    MathPuzzle math;
    Start();
    ProjectContext::Current()->Services().BindExisting<menu::IMathPuzzleController>(math);
    Tap("options");
    Tap("howToPlay");
    EXPECT_THAT(Told(), ElementsAre("main_display"));
    SaveScreenshot(hasMath ? "how-to-play-tablet" : "how-to-play");
    EXPECT_EQ(Sees("rules_math"), hasMath);
    if (hasMath) Tap("rules_math");
    EXPECT_EQ(math.isTaught, hasMath);

    Tap("rules_killer");
    Back();
    EXPECT_THAT(Told(), ElementsAre("step killer howtoplay 1", "display killer howtoplay", "main_display",
                                    "back killer howtoplay 1"));
    Tap("back");
    EXPECT_EQ(Screen(), "options");
    Tap("howToPlay");
    Tap("rules_classic", 1);
    for (int taps = 0; taps < 2; ++taps) {
      Do("tap back");
      Wait(0.5);
    }
    EXPECT_EQ(Screen(), "options") << "who taps it twice goes back twice";
    Told();
    for (const auto& taps :
         {std::vector{"howToPlay", "done"}, {"options", "howToPlay", "rules_classic", "skip"}}) {
      for (const char* name : taps) Tap(name);
      EXPECT_THAT(Stack(), ElementsAre("start"));
    }
    Kill();
  }
}

TEST_F(RulesScenario, MeHasThatListAsAPane) {
  setup.features.reset();
  for (const bool isTablet : {false, true}) {
    setup.options = isTablet ? "--device tablet" : "";
    Start();
    ToMenu();
    Tap("tab_me");
    Tap("me_how_to_play");
    SaveScreenshot(isTablet ? "me-how-to-play-tablet" : "me-how-to-play");
    Told();
    Tap("rules_classic");
    Back();
    EXPECT_THAT(Told(), ElementsAre("step classic howtoplay 1", "display classic howtoplay",
                                    "back classic howtoplay 1"));
    Tap("rules_killer");
    TakeEvents();
    Tap("skip");
    EXPECT_EQ(Screen(), "me");
    EXPECT_TRUE(CanTap("rules_killer"));
    const auto isReturn = [](const core::Json& screen) {
      return screen.Find("from")->ToText() == "\"tutorial_screen\"";
    };
    EXPECT_EQ(std::ranges::count_if(TakeEvents("g_screen"), isReturn), isTablet ? 2 : 1);
    Kill();
  }
}

// --- the puzzle of the day

struct TutorialOfTheDay final : game::ISudokuOfTheDayTutorialController {
  bool IsTutorialCompleted() const override { return !placement.empty(); }
  void ShowTutorial(ui::WindowsManager&, const std::string& where, std::function<void()>,
                    platform::StatusBarStyle) override {
    placement = where;
  }
  std::string placement;
};

TEST_F(RulesScenario, NeverComeBeforeAPuzzleOfTheDay) {
  using enum game::TutorialShowType;
  constexpr auto OfTheDay = base::GameType::SudokuOfTheDay;
  Start();
  auto& tutorials = ProjectContext::Get<game::IGameTutorials>();
  const game::TutorialData data{.ScreenId = "st_game",
                                .WindowsManager = &ProjectContext::Get<ui::WindowsManager>()};
  for (const auto moment : {PreGame, InGame}) EXPECT_FALSE(tutorials.TryShowTutorial(data, OfTheDay, moment));
  EXPECT_TRUE(tutorials.IsTutorialComplete(GameMode::Classic, OfTheDay)) << "it has none of its own yet";

  TutorialOfTheDay own;
  ProjectContext::Current()->Services().BindExisting<game::ISudokuOfTheDayTutorialController>(own);
  EXPECT_FALSE(tutorials.IsTutorialComplete(GameMode::Classic, OfTheDay));
  EXPECT_FALSE(tutorials.TryShowTutorial(data, OfTheDay, PreGame));
  EXPECT_TRUE(tutorials.TryShowTutorial(data, OfTheDay, InGame));
  EXPECT_EQ(own.placement, "st_game");
  EXPECT_FALSE(tutorials.TryShowTutorial(data, OfTheDay, InGame));
  EXPECT_FALSE(tutorials.IsTutorialComplete(GameMode::Classic, base::GameType::Default));
  Kill();
}

}  // namespace
}  // namespace tutorial
