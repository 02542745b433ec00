#include "tests/support/scenario.h"

#include <set>

#include "core/scene/frames.h"
#include "core/services/project_context.h"
#include "engine/content/assets.h"
#include "engine/engine.h"
#include "features/me/me_panes.h"
#include "features/me/window_content.h"
#include "platform/services/vard_zendesk.h"
#include "tests/support/players.h"
#include "ui/sound/playback_controller.h"

namespace me {
namespace {

using core::ProjectContext;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

// A pane that records the calls it receives from its window.
class RecordingPane final : public me::AbstractWindowContent {
 public:
  using CallLog = std::vector<std::string>;
  void OnInit(const std::any& data) override {
    _calls = std::any_cast<std::shared_ptr<CallLog>>(data);
    _calls->push_back("init");
  }
  void OnSubscribe() override { _calls->push_back("subscribe"); }
  void OnUnsubscribe() override { _calls->push_back("unsubscribe"); }
  void ShowLogic() override { SetShown(true); }
  void HideLogic() override { SetShown(false); }
  void OnOrientationChanged() override { _calls->push_back("turn"); }

 private:
  void SetShown(bool isShown) {
    node().SetActive(isShown);
    _calls->push_back(isShown ? "show" : "hide");
  }
  std::shared_ptr<CallLog> _calls;  // shared with the test, because the pane outlives its members
};

// Takes one second to show or hide a pane.
class SlowPaneAnimation final : public engine::Component,
                                public ui::IShowAnimation,
                                public ui::IHideAnimation {
 public:
  void PlayShow(ui::Action showLogic, ui::Action onComplete) override {
    showLogic();
    core::InvokeAction(std::move(onComplete), 1);
  }
  void PlayHide(ui::Action hideLogic, ui::Action onComplete) override {
    const auto hideAndComplete = [hideLogic = std::move(hideLogic), onComplete = std::move(onComplete)] {
      hideLogic();
      onComplete();
    };
    core::InvokeAction(hideAndComplete, 1);
  }
};

class MeScenario : public test::ScenarioTest {
 protected:
  void StartInMenu(std::string options = {}, std::string overlay = {}) {
    Start({.overlay = std::move(overlay), .options = std::move(options), .features = {{"me"}}});
    ToMenu();
  }
  void OpenTabAndScrollToLastRow() {
    Tap("tab_me");
    Do("reveal me_bramble");
  }
  void AddPane(MeWindowElementType type, const std::string& extraNodes = {}) {
    Engine().GetTypes().Add<RecordingPane>("RecordingPane");
    Engine().GetAssets().AddText(
        "layouts/recording_pane",
        "<node name='recording_pane'><RecordingPane/><Image/>" + extraNodes + "</node>");
    ProjectContext::Get<MePanes>().Add(type, {.ContentTemplate = engine::Template("layouts/recording_pane"),
                                              .GetData = [this](auto*) { return _calls; },
                                              .IsAvailable = [this] { return _isPaneAvailable; }});
  }
  RecordingPane::CallLog TakeCalls() { return std::exchange(*_calls, {}); }
  // Returns "<screen> from <previous screen>" for each opened screen and "<screen>: <action>" for each tap.
  std::vector<std::string> TakeScreenEvents() {
    std::vector<std::string> lines;
    for (const test::Event& event : TakeEvents()) {
      const auto getText = [&event](const char* key) {
        return event.parameters.Get(key).AsText().value_or("");
      };
      if (event.name == "g_screen") lines.push_back(getText("screen") + " from " + getText("from"));
      if (event.name == "g_screen_action") lines.push_back(getText("screen") + ": " + getText("action"));
    }
    return lines;
  }

  bool _isPaneAvailable = true;

 private:
  std::shared_ptr<RecordingPane::CallLog> _calls = std::make_shared<RecordingPane::CallLog>();
};

TEST_F(MeScenario, ReplacesTheOptionsAndIgnoresTapsOnRowsWithoutAPane) {
  StartInMenu();
  EXPECT_FALSE(Sees("options"));
  Tap("tab_me");
  EXPECT_THAT(Stack(), ElementsAre("me"));
  EXPECT_FALSE(Sees("me_avatars")) << "the feature that adds the avatars is off";
  TakeEvents();
  const std::string rowWithoutPane = "me_awards";
  Tap(rowWithoutPane);
  EXPECT_THAT(TakeEvents(), IsEmpty());
}

TEST_F(MeScenario, OnAPhoneAPaneSlidesOverTheList) {
  StartInMenu();
  Tap("tab_me");
  Tap("me_settings", 0);
  EXPECT_EQ(ProjectContext::Get<ui::PlaybackController>().GetPlayingSounds("Button"), 1);
  Wait(0.6);
  const std::string coveredRow = "me_about";
  EXPECT_FALSE(CanTap(coveredRow));
  Tap("settings_timer/row/switch");
  EXPECT_EQ(TakeEvents("opt_timer_off").size(), 1u);
}

TEST_F(MeScenario, ReportsTheWaysBackFromItsPanes) {
  StartInMenu();
  Tap("tab_me");
  Tap("me_settings");
  TakeEvents();
  Back();
  Tap("me_about");
  Tap("back");
  Tap("tab_main");
  EXPECT_THAT(TakeScreenEvents(),
              ElementsAre("settings: back", "me from settings", "me: about", "about from me", "about: back",
                          "me from about", "start from me", "me: main_tab"));
  EXPECT_THAT(Stack(), ElementsAre("start"));
  EXPECT_TRUE(CanTap("start"));
}

TEST_F(MeScenario, APaneIsCreatedOnceAndReopensWhenThePlayerReturns) {
  StartInMenu();
  AddPane(MeWindowElementType::Avatars);
  Tap("tab_me");
  Tap("me_avatars");
  EXPECT_THAT(TakeCalls(), ElementsAre("init", "show", "subscribe"));
  Tap("tab_main");
  EXPECT_THAT(TakeCalls(), ElementsAre("unsubscribe", "hide"));
  Tap("tab_me");
  EXPECT_THAT(TakeCalls(), ElementsAre("show", "subscribe"));
  EXPECT_EQ(PlaceOf("recording_pane").x, 0) << "the pane covers the list";

  Tap("tab_main");
  _isPaneAvailable = false;
  Tap("tab_me");
  EXPECT_FALSE(Sees("recording_pane"));
  EXPECT_FALSE(Sees("me_avatars"));
  EXPECT_TRUE(CanTap("me_settings"));
}

TEST_F(MeScenario, TheBackKeyIsReportedButDoesNotCloseAPaneThatSlidesIn) {
  StartInMenu();
  AddPane(MeWindowElementType::Awards);
  Tap("tab_me");
  Tap("me_awards", 0.05);  // the pane is still sliding in
  Back();
  EXPECT_THAT(TakeScreenEvents(), Contains("awards: back"));
  EXPECT_THAT(TakeCalls(), ElementsAre("init", "show", "subscribe")) << "the pane stays open";
  Back();
  EXPECT_THAT(TakeCalls(), ElementsAre("unsubscribe", "hide"));
}

TEST_F(MeScenario, OnATabletThePaneIsBesideTheListInBothOrientations) {
  StartInMenu("--device tablet");
  AddPane(MeWindowElementType::Statistics);
  Tap("tab_me");
  EXPECT_THAT(TakeCalls(), ElementsAre("init", "show", "subscribe"));
  constexpr double ListWidthInPortrait = 0.413 * 768, MarginInPortrait = 16;
  EXPECT_NEAR(PlaceOf("recording_pane").x, ListWidthInPortrait + MarginInPortrait, 0.5);
  Do("rotate");
  Wait(0.5);
  constexpr double ListWidthInLandscape = 0.313 * 1024, MarginInLandscape = 56;
  EXPECT_NEAR(PlaceOf("recording_pane").x, ListWidthInLandscape + MarginInLandscape, 0.5);
  EXPECT_THAT(TakeCalls(), ElementsAre("turn", "turn")) << "immediately, and again a few frames later";

  Tap("me_settings");
  EXPECT_THAT(TakeCalls(), ElementsAre("unsubscribe", "hide"));
  Back();
  EXPECT_TRUE(Sees("settings_timer")) << "on a tablet, the back key doesn't close a pane";
}

TEST_F(MeScenario, OnATabletThePortraitStaysInPlaceWhileTheListScrolls) {
  Start({.options = "--device tablet --landscape", .features = {{"me", "avatars"}}});
  ToMenu();
  Tap("tab_me");
  const auto portraitY = PlaceOf("me_avatars").y;
  EXPECT_TRUE(Sees("me_awards"));
  Do("reveal me_bramble");
  EXPECT_EQ(PlaceOf("me_avatars").y, portraitY);
  EXPECT_FALSE(Sees("me_awards")) << "rows disappear behind the landscape";
}

// The statistics pane takes one second to appear and one to disappear. It is closed at the start of each
// test.
class MePaneWithSlowAnimation : public MeScenario {
 protected:
  void SetUp() override {
    StartInMenu("--device tablet");
    Engine().GetTypes().Add<SlowPaneAnimation>("SlowPaneAnimation");
    AddPane(MeWindowElementType::Statistics, "<SlowPaneAnimation/>");
    Tap("tab_me");
    Tap("me_settings", 2);
    TakeCalls();
  }
};

TEST_F(MePaneWithSlowAnimation, TakesInputOnceItHasAppeared) {
  Tap("me_statistics", 0.5);
  EXPECT_THAT(TakeCalls(), ElementsAre("show"));
  Wait(1);
  EXPECT_THAT(TakeCalls(), ElementsAre("subscribe"));
}

TEST_F(MePaneWithSlowAnimation, DisappearsBeforeTheLastTappedPaneOpens) {
  Tap("me_statistics", 2);
  TakeCalls();
  Tap("me_settings", 0.2);
  Tap("me_about", 0.2);
  const auto isSettingsPaneOpen = [this] { return Sees("settings_timer"); };
  const auto isAboutPaneOpen = [this] { return Sees("version"); };
  EXPECT_FALSE(isSettingsPaneOpen());
  EXPECT_FALSE(isAboutPaneOpen());
  Wait(2);
  EXPECT_THAT(TakeCalls(), ElementsAre("unsubscribe", "hide"));
  EXPECT_TRUE(isAboutPaneOpen());
  EXPECT_FALSE(isSettingsPaneOpen());
}

TEST_F(MeScenario, ASupportMessagePermanentlyShowsTheMessagesRow) {
  StartInMenu();
  Tap("tab_me");
  EXPECT_FALSE(Sees("me_my_tickets"));
  const float previousY = PlaceOf("me_about").y;
  constexpr int UnreadMessages = 3;
  ProjectContext::Get<platform::VardZendesk>().UpdateMessagesCount.Invoke(UnreadMessages);
  Wait(0.1);
  constexpr float RowHeight = 47;
  EXPECT_NEAR(std::abs(PlaceOf("me_about").y - previousY), RowHeight, 2);
  KillAndStart();
  ToMenu();
  Tap("tab_me");
  EXPECT_TRUE(Sees("me_my_tickets"));
}

TEST_F(MeScenario, InCaliforniaThePrivacyRowHasAnotherTitle) {
  const std::string inCalifornia = R"({"region": 2})", inEurope = R"({"region": 1})";
  StartInMenu({}, inCalifornia);
  OpenTabAndScrollToLastRow();
  EXPECT_EQ(Read("me_privacy_preferences"), "Do not sell my information");
  Kill();
  StartInMenu({}, inEurope);
  OpenTabAndScrollToLastRow();
  EXPECT_EQ(Read("me_privacy_preferences"), "Privacy preferences");
}

TEST_F(MeScenario, TheRowOfTheMathPuzzleDependsOnTheTestGroup) {
  StartInMenu({}, R"({"groups": {"ab_math_new": "ab_math_new_list"}})");
  OpenTabAndScrollToLastRow();
  EXPECT_FALSE(Sees("me_math_puzzle"));
  Kill();
  StartInMenu({}, R"({"groups": {"ab_math_new": null}})");
  OpenTabAndScrollToLastRow();
  EXPECT_TRUE(Sees("me_math_puzzle"));
}

TEST_F(MeScenario, ThePrivacyPageOnlyMentionsAServerIfThereIsOne) {
  for (const bool hasServer : {false, true}) {
    StartInMenu(hasServer ? "--offline --server http://127.0.0.1:9" : "");
    Tap("tab_me");
    Tap("me_privacy_right");
    EXPECT_THAT(Read("page/content/list"),
                testing::HasSubstr(hasServer ? "The game’s server" : "We don’t collect"));
    Kill();
  }
}

TEST_F(MeScenario, EachLinkOpensItsOwnPageAndTheRulesAreTranslated) {
  StartInMenu("--language de", R"({"tickets": 1, "groups": {"ab_math_new": null}})");
  Tap("tab_me");
  std::set<std::string> pages;
  const auto openPages = [&](std::initializer_list<const char*> rows) {
    for (const char* row : rows) {
      Tap(row);
      EXPECT_TRUE(pages.insert(Read("page/content/list")).second) << row;
      Back();
      EXPECT_EQ(Screen(), "me");
    }
  };
  openPages({"me_rules", "me_help", "me_my_tickets", "me_privacy_preferences", "me_privacy_right",
             "me_math_puzzle", "me_bramble"});
  Tap("me_about");
  openPages({"moreGames", "website", "social", "terms", "privacyPolicy", "licenses"});
  EXPECT_THAT(pages, testing::Not(Contains("")));
  const std::string germanWordForRow = "Zeile";
  EXPECT_THAT(pages, Contains(testing::HasSubstr(germanWordForRow)));
}

TEST_F(MeScenario, WithoutTheMeTabTheOptionsOpenTheAboutPage) {
  StartInMenu({}, R"({"features": {"Me": false}})");
  Tap("options");
  Tap("about");
  EXPECT_THAT(Read("version"), testing::MatchesRegex("Version [0-9.]+"));
  SaveScreenshot("about_window");
  // If two links are tapped quickly, only the first opens a web page, even if the window is closed
  // immediately.
  Do("tap terms");
  Do("tap licenses");
  Tap("done", 1);
  EXPECT_THAT(Engine().GetDevice().OpenedAddresses(), ElementsAre(testing::EndsWith("terms")));
  EXPECT_THAT(Stack(), ElementsAre("start"));
}

TEST_F(MeScenario, AReturningPlayerSeesThePopupAboutRemovedDifficultiesOnce) {
  const std::string removedDifficulty = "giant", configAfterRemoval = "returning";
  const std::string popupAboutRemovedDifficulties = "new_levels";
  Start({.features = {{"me"}}});
  Do("start classic " + removedDifficulty);
  GetTo("st_game");
  Do("enter right");
  Kill();
  Start({.config = configAfterRemoval, .features = {{"me"}}});
  WaitForScreen(popupAboutRemovedDifficulties);
  EXPECT_TRUE(Sees("Try now"));
  Back();
  KillAndStart();
  Wait(2);
  EXPECT_EQ(Screen(), "start");
}

class MePages : public test::ScenarioTest, public testing::WithParamInterface<test::Player> {};

TEST_P(MePages, AreShownWithoutErrors) {
  const std::string twoUnreadMessages = R"({"tickets": 2})";
  Start({.overlay = twoUnreadMessages, .player = &GetParam(), .features = {{"me"}}});
  ToMenu();
  Tap("tab_me");
  SaveScreenshot("me_" + GetParam().name);
  Tap("me_about");
  SaveScreenshot("about_" + GetParam().name);
  if (Sees("back")) Tap("back");
  Tap("me_settings");
  SaveScreenshot("settings_" + GetParam().name);
}
INSTANTIATE_TEST_SUITE_P(Players, MePages, testing::ValuesIn(test::Players));

}  // namespace
}  // namespace me
