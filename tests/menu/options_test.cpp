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
  void Tell(const std::string& message, const std::string& data) {
    Get<platform::SimulatedDevice>().SendMessage(message, data);
    RunFrames(2);
  }
  auto CountPages(const std::string& method) {
    RunSeconds(0.5);
    return CountCalls(method);
  }
};

TEST_F(OptionsTest, RowsThatLeadNowhereTakeNoTaps) {
  StartInMenu();
  Do("tap options");
  TakeEvents();
  Do("tap How to play");
  EXPECT_THAT(TakeEvents(), ElementsAre());
  EXPECT_EQ(TopScreen(), "options");
}

TEST_F(OptionsTest, EveryEntryKnowsTheScreenThatItWasOpenedFromNow) {
  StartInMenu();
  test::RecordWindows windows(_engine);
  windows.Add<AboutWindowModel>("about");
  windows.UseIn(Get<ui::WindowsManager>());
  for (const auto type : {base::GameType::Default, base::GameType::LiveOps}) {
    ui::OpenFor(Get<ui::WindowsManager>(), game::OptionsWindowModel{.GameType = type});
    RunSeconds(1);
    Do("tap about");
    const auto* about =
        dynamic_cast<test::RecordWindow<AboutWindowModel>*>(Get<ui::WindowsManager>().GetTop());
    ASSERT_TRUE(about);
    EXPECT_EQ(about->Opened->GameType, type);
    Get<ui::WindowsManager>().Back(2);
    RunSeconds(1);
  }
}

TEST_F(OptionsTest, DoneTellsTheScreenBelow) {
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

TEST_F(OptionsTest, HowToPlayTellsOfTheModeThatIsPlayed) {
  StartInMenu();
  test::BindFake<IMathPuzzleController, test::FakeMathPuzzle>();
  auto& manager = Get<ui::WindowsManager>();
  test::RecordWindows windows(_engine);
  windows.Add<HowToPlayWindowModel>("choice");
  windows.Add<TutorialWindowSettings>("rules");
  windows.UseIn(manager);
  using Mode = std::optional<base::GameMode>;
  for (const auto& [mode, screen] : {std::pair{Mode(), "choice"},
                                     {base::GameMode::Killer, "rules"},
                                     {base::GameMode::MathPuzzle, "options"}}) {
    ui::OpenFor(manager, game::OptionsWindowModel{.GameMode = mode});
    RunSeconds(1);
    Do("tap howToPlay");
    EXPECT_EQ(TopScreen(), screen);
    for (int steps = 0; TopScreen() != "start"; ++steps) {
      ASSERT_LT(steps, 5) << "there is no way back from " << TopScreen();
      manager.Back();
      RunSeconds(1);
    }
  }
  EXPECT_THAT(test::CallLog::Take(), ElementsAre("math tutorial"));
}

TEST_F(OptionsTest, DoubleTapOpensOnePage) {
  StartInMenu();
  auto& actions = Get<OptionsButtonActions>();
  CountCalls("");
  actions.Help();
  actions.Help();
  actions.PrivacyRights();
  EXPECT_EQ(CountPages("Zendesk.ShowHelpCenter"), 1);
  actions.PrivacyRights();
  EXPECT_EQ(CountPages("Consent.ShowPrivacySettings"), 1);
}

TEST_F(OptionsTest, WhatChangedWhileThePlayerWasAwayShowsWhenHeIsBack) {
  StartInMenu();
  Do("tap options");
  EXPECT_THAT(Texts(), Not(Contains("My messages")));
  platform::NativeScript& script = Get<platform::SimulatedDevice>().Script();
  script.Tickets = 2;
  script.Region = 2;
  StayInBackground(5);
  RunFrames(2);
  EXPECT_THAT(Texts(), testing::IsSupersetOf({"My messages", "2", "Do not sell my information"}));

  script.Tickets = 0;
  StayInBackground(5);
  Do("tap done");
  Do("tap options");
  EXPECT_THAT(Texts(), Contains("My messages")) << "who ever got an answer keeps the way to it";
  EXPECT_THAT(Texts(), Not(Contains("2")));
}

TEST_F(OptionsTest, FirstAnswerOfTheSupportDeskShowsWhenTheyOpenAgain) {
  StartInMenu();
  Do("tap options");
  Do("tap done");
  Get<platform::SimulatedDevice>().Script().Tickets = 1;
  Do("tap options");
  EXPECT_THAT(Texts(), Contains("My messages"));
}

TEST_F(OptionsTest, PlayablePageTellsHowItEndedOnce) {
  StartInMenu(R"({"delays":{"EMiniGameCallback":-1}})");
  auto& actions = Get<OptionsButtonActions>();
  actions.MathPuzzle();
  RunSeconds(0.5);
  actions.MathPuzzle();
  RunSeconds(0.5);
  TakeEvents();
  struct Case {
    const char* data;
    std::vector<std::string> events;
  };
  const auto fault = [](const char* reason, const char* object) {
    return std::vector<std::string>{
        R"(game_handled_exception {"module":"game","source":"miniGameCallback",)" +
        std::string(R"("reason":")") + reason + R"(","object":")" + object + "\"}"};
  };
  for (const auto& [data, events] :
       std::vector<Case>{{"", fault("no_data", "minigame")},
                         {"{", fault("parse_error", "minigame_parse")},
                         {"null", fault("parse_error", "minigame_value")},
                         {R"({"State":"lost"})", fault("parse_error", "minigame_result")},
                         {R"({"State":"started"})", {"more_screen_crossword_start {}"}},
                         {R"({"State":"continued"})", {}},
                         {R"({"State":"completed","Mistakes":2,"Time_1s":65})",
                          {R"(more_screen_crossword_finish {"levelId":1,"count_mistakes":2,"time_1s":65})"}},
                         {R"({"State":"started"})", {}}}) {
    Tell("EMiniGameCallback", data);
    EXPECT_EQ(TakeEvents(), events) << data;
  }

  _engine.GetDevice().reachability = engine::Reachability::None;
  actions.MathPuzzle();
  RunSeconds(1);
  EXPECT_EQ(TopScreen(), "no_internet_popup");
}

}  // namespace
}  // namespace menu
