#include "game/flow/hooks/window_records.h"
#include "menu/features.h"
#include "menu/options/options_actions.h"
#include "tests/menu/menu_fakes.h"
#include "tests/support/menu_game.h"
#include "tests/support/record_window.h"

namespace menu {
namespace {

using test::TakeEvents;
using testing::Contains;
using testing::ElementsAre;
using testing::Not;

class OptionsTest : public test::MenuGame {
 protected:
  void SendMessage(const std::string& message, const std::string& data) {
    Get<platform::SimulatedDevice>().SendMessage(message, data);
    RunFrames(2);
  }
  void OpenOptions(std::optional<base::GameMode> mode) {
    ui::OpenFor(Get<ui::WindowsManager>(), game::OptionsWindowModel{.GameMode = mode});
    RunSeconds(1);
  }
  // Goes back until the main menu is visible.
  void ReturnToMenu() {
    constexpr int MaxWindows = 5;
    for (int closedWindows = 0; TopScreen() != "start" && closedWindows < MaxWindows; ++closedWindows) {
      Get<ui::WindowsManager>().Back();
      RunSeconds(1);
    }
    ASSERT_EQ(TopScreen(), "start");
  }
  auto WaitAndCountCalls(const std::string& method) {
    RunSeconds(0.5);
    return CountCalls(method);
  }
};

TEST_F(OptionsTest, RowsOfMissingFeaturesIgnoreTaps) {
  StartInMenu();
  Do("tap options");
  TakeEvents();
  Do("tap How to play");
  EXPECT_THAT(TakeEvents(), ElementsAre());
  EXPECT_EQ(TopScreen(), "options");
}

TEST_F(OptionsTest, TheAboutWindowReceivesTheCurrentGameType) {
  StartInMenu();
  auto& manager = Get<ui::WindowsManager>();
  test::RecordWindows windows(_engine);
  windows.Add<AboutWindowModel>("about");
  windows.UseIn(manager);
  for (const auto gameType : {base::GameType::Default, base::GameType::LiveOps}) {
    ui::OpenFor(manager, game::OptionsWindowModel{.GameType = gameType});
    RunSeconds(1);
    Do("tap about");
    const auto* aboutWindow = dynamic_cast<test::RecordWindow<AboutWindowModel>*>(manager.GetTop());
    ASSERT_TRUE(aboutWindow);
    EXPECT_EQ(aboutWindow->Opened->GameType, gameType);
    manager.Back(2);
    RunSeconds(1);
  }
}

TEST_F(OptionsTest, ClosingTheOptionsIsReportedWithTheScreenBelow) {
  StartInMenu();
  Do("tap options");
  TakeEvents();
  Do("tap done");
  EXPECT_THAT(TakeEvents(), ElementsAre(R"(g_screen_action {"screen":"options","action":"start_screen"})",
                                        R"(g_screen {"screen":"start","from":"options"})"));
  Do("tap start");
  Do("tap difficulty_easy");
  RunSeconds(2);
  Do("tap options");
  TakeEvents();
  Do("key escape");
  EXPECT_THAT(TakeEvents(), Contains(R"(g_screen_action {"screen":"options","action":"game_screen"})"));
}

TEST_F(OptionsTest, HowToPlayOpensTheRulesOfTheCurrentModeOrAChoiceOfModes) {
  StartInMenu();
  test::RecordWindows windows(_engine);
  windows.Add<HowToPlayWindowModel>("choice_of_modes");
  windows.Add<TutorialWindowSettings>("rules");
  windows.UseIn(Get<ui::WindowsManager>());
  using Mode = std::optional<base::GameMode>;
  for (const auto& [mode, openedScreen] :
       {std::pair{Mode(), "choice_of_modes"}, {base::GameMode::Killer, "rules"}}) {
    OpenOptions(mode);
    Do("tap howToPlay");
    EXPECT_EQ(TopScreen(), openedScreen);
    ReturnToMenu();
  }
}

TEST_F(OptionsTest, HowToPlayStartsTheTutorialOfTheMathPuzzle) {
  StartInMenu();
  test::BindFake<IMathPuzzleController, test::FakeMathPuzzle>();
  OpenOptions(base::GameMode::MathPuzzle);
  Do("tap howToPlay");
  EXPECT_THAT(test::CallLog::Take(), ElementsAre("math tutorial"));
  EXPECT_EQ(TopScreen(), "options");
}

TEST_F(OptionsTest, ASecondTapDoesNotOpenAnotherPage) {
  StartInMenu();
  auto& buttons = Get<OptionsButtonActions>();
  ForgetCalls();
  buttons.Help();
  buttons.Help();
  buttons.PrivacyRights();
  EXPECT_EQ(WaitAndCountCalls("Zendesk.ShowHelpCenter"), 1);
  buttons.PrivacyRights();
  EXPECT_EQ(WaitAndCountCalls("Consent.ShowPrivacySettings"), 1);
}

TEST_F(OptionsTest, NewMessagesAndRowsAppearWhenThePlayerReturns) {
  StartInMenu();
  Do("tap options");
  EXPECT_THAT(Texts(), Not(Contains("My messages")));
  platform::DeviceScript& deviceSettings = Get<platform::SimulatedDevice>().Script();
  constexpr int California = 2;
  deviceSettings.UnreadMessages = 2;
  deviceSettings.Region = California;
  StayInBackground(5);
  RunFrames(2);
  EXPECT_THAT(Texts(), testing::IsSupersetOf({"My messages", "2", "Do not sell my information"}));

  deviceSettings.UnreadMessages = 0;
  StayInBackground(5);
  Do("tap done");
  Do("tap options");
  EXPECT_THAT(Texts(), Contains("My messages")) << "the row stays once the player has received a message";
  EXPECT_THAT(Texts(), Not(Contains("2")));
}

TEST_F(OptionsTest, TheFirstMessageAppearsWhenTheOptionsOpenAgain) {
  StartInMenu();
  Do("tap options");
  Do("tap done");
  Get<platform::SimulatedDevice>().Script().UnreadMessages = 1;
  Do("tap options");
  EXPECT_THAT(Texts(), Contains("My messages"));
}

class MiniGameTest : public OptionsTest {
 protected:
  void SetUp() override {
    OptionsTest::SetUp();
    StartInMenu(R"({"delays":{"EMiniGameCallback":-1}})");
  }
  void OpenMiniGame() {
    Get<OptionsButtonActions>().MathPuzzle();
    RunSeconds(0.5);
  }
  std::vector<std::string> SendResultAndTakeEvents(const std::string& result) {
    SendMessage("EMiniGameCallback", result);
    return TakeEvents();
  }
};

TEST_F(MiniGameTest, ReportsItsStartAndItsEndOnlyOnceIfItWasOpenedTwice) {
  OpenMiniGame();
  OpenMiniGame();
  TakeEvents();
  EXPECT_THAT(SendResultAndTakeEvents(R"({"State":"started"})"),
              ElementsAre("more_screen_crossword_start {}"));
  EXPECT_THAT(SendResultAndTakeEvents(R"({"State":"continued"})"), ElementsAre());
  EXPECT_THAT(SendResultAndTakeEvents(R"({"State":"completed","Mistakes":2,"Time_1s":65})"),
              ElementsAre(R"(more_screen_crossword_finish {"levelId":1,"count_mistakes":2,"time_1s":65})"));
  EXPECT_THAT(SendResultAndTakeEvents(R"({"State":"started"})"), ElementsAre()) << "it has already ended";
}

TEST_F(MiniGameTest, ReportsInvalidResults) {
  OpenMiniGame();
  TakeEvents();
  struct Case {
    const char* result;
    std::string reason, object;
  };
  for (const auto& [result, reason, object] :
       {Case{"", "no_data", "minigame"}, Case{"{", "parse_error", "minigame_parse"},
        Case{"null", "parse_error", "minigame_value"},
        Case{R"({"State":"lost"})", "parse_error", "minigame_result"}}) {
    const std::string report =
        R"(game_handled_exception {"module":"game","source":"miniGameCallback","reason":")" + reason +
        R"(","object":")" + object + "\"}";
    EXPECT_THAT(SendResultAndTakeEvents(result), ElementsAre(report));
  }
}

TEST_F(MiniGameTest, NeedsAnInternetConnection) {
  _engine.GetDevice().reachability = engine::Reachability::None;
  OpenMiniGame();
  RunSeconds(0.5);
  EXPECT_EQ(TopScreen(), "no_internet_popup");
}

}  // namespace
}  // namespace menu
