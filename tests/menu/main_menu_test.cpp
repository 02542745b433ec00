/*
 * Checks the main menu as a player meets it: its buttons and tabs, the back key, badges, and the
 * banners, widgets and popups that features plug into it. A test starts the game, binds fakes for
 * the features it needs and shows or reloads the menu, because a feature bound after the start
 * isn't visible until then. It then taps and compares texts, the top screen, reported events and
 * the calls recorded by the fakes. Where the order of closing and opening matters, checks are made
 * both before and after some time has passed.
 */
#include "base/terms/global_signals.h"
#include "game/flow/absence/deep_link_helper.h"
#include "game/flow/hooks/feature_games.h"
#include "menu/features.h"
#include "menu/main_menu_window.h"
#include "menu/popups/main_screen_popups.h"
#include "menu/tab_bar_tabs_provider.h"
#include "tests/menu/menu_fakes.h"
#include "tests/support/menu_game.h"
#include "tests/support/players.h"
#include "tests/support/record_window.h"
#include "ui/popups/vard_popup.h"

namespace menu {
namespace {

using base::TabBarButtonType;
using test::CallLog;
using test::TakeEvents;
using testing::Contains;
using testing::ElementsAre;
using testing::Not;

class MainMenuTest : public test::MenuGame {
 protected:
  // The container gets a reference to an object that the test owns, usually a local variable. With
  // BindFake, in contrast, the container owns the fake.
  template <class Service>
  void Bind(Service& service) {
    core::ProjectContext::Current()->Services().BindExisting<Service>(service);
  }
  // Leaves the menu and returns to it, so that it shows features that the test has added or changed.
  void ShowMenuAgain() {
    // Opening and closing the options is enough to refresh the menu. The events of this detour are
    // taken, so later checks see only their own.
    Do("tap options");
    Do("tap done");
    TakeEvents();
  }
};

TEST_F(MainMenuTest, TabsAndButtonsOfMissingFeaturesIgnoreTaps) {
  StartInMenu();
  for (const char* name : {"tab_main", "tab_daily", "tab_statistics", "awards"})
    Do("tap " + std::string(name));
  EXPECT_THAT(TakeEvents(), ElementsAre());
  EXPECT_EQ(TopScreen(), "start");
  // Shows that the menu still reacts after the ignored taps.
  Do("tap start");
  EXPECT_EQ(TopScreen(), "action_screen");
}

TEST_F(MainMenuTest, ASavedLevelCanBeContinued) {
  StartInMenu();
  EXPECT_THAT(Texts(), Not(Contains("Continue")));
  Do("tap start");
  Do("tap difficulty_expert");
  // 70 seconds of play must appear as 01:10 on the continue button.
  RunSeconds(70);
  Do("tap back");
  EXPECT_THAT(Texts(), testing::IsSupersetOf({"Continue", "01:10", "Expert", "New game"}));
  EXPECT_FALSE(IsRefused("tap continue"));
  // No time passes after the first tap, so this one arrives while the level loads. TryCommand is
  // used because it doesn't matter here whether the tap is refused.
  TryCommand("tap start");
  EXPECT_EQ(TopScreen(), "start") << "a second tap is ignored while the level loads";
  RunSeconds(1);
  EXPECT_EQ(Scene(), "Game");
  EXPECT_THAT(Texts(), Contains("Expert"));
}

TEST_F(MainMenuTest, TheBackKeyLeavesTheGame) {
  StartInMenu();
  // Clears the platform calls made during the start, so that the count below belongs to the key
  // alone. moveTaskToBack sends an Android app to the background without ending it.
  ForgetCalls();
  Do("key escape");
  EXPECT_EQ(CountCalls("System.moveTaskToBack"), 1);
}

TEST_F(MainMenuTest, LinksAreFollowedOnlyWhileTheMenuIsOnTop) {
  StartInMenu();
  RunSeconds(1);
  // A reference, so each check reads the current value of the flag.
  const auto& links = Get<game::DeepLinkHelper>();
  EXPECT_TRUE(links.HandleDeepLinks);
  Do("tap options");
  EXPECT_FALSE(links.HandleDeepLinks);
  Do("key escape");
  EXPECT_EQ(TopScreen(), "start");
  EXPECT_TRUE(links.HandleDeepLinks);
}

// Records who opened the calendar but opens no window. The placement has to be start_screen in
// every call, even if the tab was tapped in another window.
class FakeCalendar final : public game::ISudokuDcController {
 public:
  void OpenCalendar(game::ShowCalendarPlacement placement, const std::string& from) override {
    EXPECT_EQ(placement, game::ShowCalendarPlacement::start_screen);
    openedFrom.push_back(from);
  }
  std::vector<std::string> openedFrom;
};

TEST_F(MainMenuTest, TheCalendarOpensAfterTheMenuHasClosed) {
  StartInMenu();
  FakeCalendar calendar;
  Bind<game::ISudokuDcController>(calendar);
  // The menu was created without a calendar, so the daily tab would still ignore taps.
  ShowMenuAgain();
  std::vector<TabBarButtonType> changedTabs;
  const auto subscription = Get<base::GlobalSignals>().MainTabChanged.Subscribe(
      [&](TabBarButtonType tab) { changedTabs.push_back(tab); });
  EXPECT_FALSE(IsRefused("tap tab_daily"));
  // Nothing opens at the moment of the tap. The calendar has to wait until the menu has closed,
  // which takes less than half a second.
  EXPECT_THAT(calendar.openedFrom, ElementsAre());
  RunSeconds(0.5);
  EXPECT_THAT(calendar.openedFrom, ElementsAre("start"));
  EXPECT_THAT(changedTabs, ElementsAre(TabBarButtonType::DailyChallenge));
  EXPECT_THAT(TakeEvents(), ElementsAre(R"(g_screen_action {"screen":"start","action":"dc_tab"})"));
  // The menu is gone and the fake opened nothing in its place.
  EXPECT_EQ(TopScreen(), "");
}

TEST_F(MainMenuTest, StatisticsReplaceTheMenu) {
  StartInMenu();
  test::RecordWindows windows(_engine);
  windows.Add<StatisticsWindowSettings>("statistics");
  windows.UseIn(Get<ui::WindowsManager>());
  ShowMenuAgain();
  Do("tap tab_statistics");
  EXPECT_EQ(TopScreen(), "statistics");
  // The menu is closed, not just covered. A tap on the main tab must therefore open it again.
  EXPECT_FALSE(Get<ui::WindowsManager>().IsOpened("start"));
  auto& tabs = Get<TabBarTabsProvider>();
  // A tap on the tab that is already selected changes nothing.
  tabs.OnTabClicked(TabBarButtonType::Statistic, TabBarButtonType::Statistic, "statistics");
  EXPECT_EQ(TopScreen(), "statistics");
  tabs.OnTabClicked(TabBarButtonType::Statistic, TabBarButtonType::Main, "statistics");
  RunSeconds(1);
  EXPECT_EQ(TopScreen(), "start");
}

struct FakeAwards final : IAwardsManager {
  int GetTotalUnwatched() const override { return count; }
  int count = 0;
};

TEST_F(MainMenuTest, BadgesShowTheNumberOfNewAwardsAndMessages) {
  const std::string threeMessages = R"({"tickets":3})";
  StartInMenu(threeMessages);
  FakeAwards awards;
  awards.count = 12;
  Bind<IAwardsManager>(awards);
  ShowMenuAgain();
  EXPECT_THAT(Texts(), testing::IsSupersetOf({"12", "3"}));
  awards.count = 0;
  // The badge follows this signal, so it changes without showing the menu again. At zero, the
  // number disappears.
  awards.UnwatchedCountChanged.Invoke();
  EXPECT_THAT(Texts(), Not(Contains("12")));
}

TEST_F(MainMenuTest, TheProfileReplacesTheButtonsForAwardsOptionsAndStatistics) {
  using enum TabBarButtonType;
  // Start and WaitForMenu are called separately, so that the profile is bound before the test
  // waits for the menu.
  Start();
  const auto& profile = test::BindFake<ISudokuMeController, test::FakeMe>();
  WaitForMenu();
  for (const std::string replacedButton : {"options", "awards", "tab_statistics"})
    EXPECT_TRUE(IsRefused("tap " + replacedButton)) << replacedButton;
  Do("tap tab_me");
  // The tabs are passed on to the profile window in this order, without Statistic.
  EXPECT_THAT(profile.shownTabs, ElementsAre(Main, DailyChallenge, Me));
  EXPECT_THAT(TakeEvents(), ElementsAre(R"(g_screen_action {"screen":"start","action":"me"})",
                                        R"(g_screen {"screen":"me","from":"start"})"));
}

TEST_F(MainMenuTest, ATabInAnotherWindowLeavesTheLevel) {
  StartInMenu();
  Do("tap start");
  Do("tap difficulty_easy");
  // Calls the provider as a tab bar in the statistics window would. No such window has to be open,
  // as the name only tells where the tap came from.
  Get<TabBarTabsProvider>().OnTabClicked(TabBarButtonType::Statistic, TabBarButtonType::Main, "statistics");
  RunSeconds(1);
  EXPECT_EQ(Scene(), "Menu");
}

TEST_F(MainMenuTest, ATabInAnotherWindowOpensTheCalendarAfterTheWindowHasClosed) {
  StartInMenu();
  FakeCalendar calendar;
  Bind<game::ISudokuDcController>(calendar);
  auto& tabs = Get<TabBarTabsProvider>();
  tabs.OnTabClicked(TabBarButtonType::Me, TabBarButtonType::DailyChallenge, "me");
  EXPECT_THAT(calendar.openedFrom, ElementsAre());
  RunSeconds(1);
  EXPECT_THAT(calendar.openedFrom, ElementsAre("me"));

  // Opens and closes more windows. A handler left over from the first tap would open the calendar
  // again and add a second entry.
  const std::string previousScreen = "dc_calendar";
  tabs.OpenMenu(previousScreen);
  RunSeconds(1);
  ShowMenuAgain();
  EXPECT_THAT(calendar.openedFrom, ElementsAre("me")) << "it must not open again when other windows close";
}

// --- banners, widgets and popups of features

TEST_F(MainMenuTest, BannersAreShownAndHiddenWithTheMenu) {
  StartInMenu();
  test::FillMenuSlots(_engine);
  // The slots are read when the menu is created, so filling them has no effect on the menu that is
  // already open.
  ReloadMenu();
  EXPECT_THAT(CallLog::Take(), ElementsAre("initialize", "show", "subscribe"));
  Do("tap options");
  EXPECT_THAT(CallLog::Take(), ElementsAre("unsubscribe", "hide"));
  Do("tap done");
  // Drops the calls made when the menu came back from the options.
  CallLog::Take();

  const bool opensPreviousWindow = false;
  Get<ui::WindowsManager>().Close<MainMenuWindowController>(opensPreviousWindow);
  // Close is called directly and no time passes, so the log separates what happens at once from
  // what follows the fade: unsubscribe comes first, hide within 0.2 seconds.
  EXPECT_THAT(CallLog::Take(), ElementsAre("unsubscribe")) << "they stay visible while the menu fades";
  RunSeconds(0.2);
  EXPECT_THAT(CallLog::Take(), ElementsAre("hide"));
}

TEST_F(MainMenuTest, TheBestScoreIsOnlyShownIfThereIsNoPuzzleOfTheDay) {
  StartInMenu();
  test::FillMenuSlots(_engine);
  ReloadMenu();
  EXPECT_THAT(Texts(), testing::IsSupersetOf({"Rank", "Day"}));
  EXPECT_THAT(Texts(), Not(Contains("Best")));
  // AddCard names the node after the card, which makes the widget easy to find. Once isDue is
  // false, TryActivate declines and the best score takes its place the next time the menu is
  // shown.
  Get<ui::WindowsManager>().node().FindDeep("Day")->Get<test::FakeMenuWidget>()->isDue = false;
  ShowMenuAgain();
  EXPECT_THAT(Texts(), Contains("Best"));
  EXPECT_THAT(Texts(), Not(Contains("Day")));
}

struct BrokenMenuWidget final : engine::Component, IMenuWidget {
  bool TryActivate() override { throw std::runtime_error("out of order"); }
};

TEST_F(MainMenuTest, AWidgetThatThrowsIsReplacedByTheNextOne) {
  StartInMenu();
  _engine.GetTypes().Add<BrokenMenuWidget>("BrokenMenuWidget");
  test::FillMenuSlots(_engine);
  // Must come after FillMenuSlots, which assigns all slots at once and would overwrite this one.
  Get<MainMenuSlots>().SudokuOfTheDay = test::AddCard(_engine, "Broken", "<BrokenMenuWidget/>");
  // Announced before the reload, since the exception is logged while the menu is being created.
  _log.Expect("BrokenMenuWidget.TryActivate");
  ReloadMenu();
  EXPECT_THAT(Texts(), testing::IsSupersetOf({"Rank", "Best"}));
  EXPECT_THAT(Texts(), Not(Contains("Broken")));
  Do("tap start");
  EXPECT_EQ(TopScreen(), "action_screen");
}

class TabletMenuTest : public test::MenuGame {
 protected:
  TabletMenuTest() : MenuGame({.device = test::Tablet.profile}) {}
  // Looks the node up again on each call, so the height is that of the current orientation.
  float Height(const char* name) { return drive::Screen(_engine).Find(name)->Size().y; }
};

TEST_F(TabletMenuTest, TheSizesOfTheLogoAndTheStartButtonDependOnTheCurrentOrientation) {
  StartInMenu();
  const float logoInPortrait = Height("logo/mark"), buttonInPortrait = Height("start");
  Do("rotate");
  EXPECT_LT(Height("logo/mark"), 0.8f * logoInPortrait);
  EXPECT_LT(Height("start"), 0.9f * buttonInPortrait);
  Do("rotate");
  // Compared exactly: the sizes must be restored, not scaled back and forth with a growing error.
  EXPECT_EQ(Height("logo/mark"), logoInPortrait);
  EXPECT_EQ(Height("start"), buttonInPortrait);
}

TEST_F(TabletMenuTest, WidgetsAboveTheStartButtonDisappearWhileThePlayerChoosesADifficulty) {
  StartInMenu();
  test::FillMenuSlots(_engine);
  ReloadMenu();
  EXPECT_THAT(Texts(), testing::IsSupersetOf({"Banner", "Day"}));
  Do("tap start");
  EXPECT_THAT(Texts(), Not(Contains("Banner")));
  EXPECT_THAT(Texts(), Contains("Day")) << "it is beside the start button";

  Do("tap difficulty_expert");
  RunSeconds(1);
  Do("tap back");
  EXPECT_THAT(Texts(), testing::IsSupersetOf({"Banner", "Day", "Continue"}));
  Do("tap start");
  // Holds only if all three are absent. Unlike before, a level is saved now, and the Day card has
  // to disappear together with the continue button.
  EXPECT_THAT(Texts(), Not(testing::AnyOf(Contains("Banner"), Contains("Day"), Contains("Continue"))));
  Do("key escape");
  EXPECT_THAT(Texts(), testing::IsSupersetOf({"Banner", "Day", "Continue"}));
}

// A popup that opens an alert the first time it is asked to appear.
struct NewsPopup final : IPopup {
  explicit NewsPopup(ui::WindowsManager& windows) : _windows(windows) {}
  PopupPriority Priority() const override { return PopupPriority::Tournaments; }
  bool TryShow() override {
    // The menu may ask again each time it is shown. Only the first call opens the alert.
    if (_wasShown) return false;
    _wasShown = true;
    _windows.Open<ui::VardPopupController>(ui::VardPopupData{.ScreenId = "news"}, true);
    // Passes the closing of a window on as the end of this popup. The subscription is a member so
    // that it lasts after TryShow has returned.
    _closed = _windows.WindowClosed.Subscribe([this](ui::IWindowController&) { PopupClosed.Invoke(*this); });
    return true;
  }

 private:
  ui::WindowsManager& _windows;
  bool _wasShown = false;
  base::Subscription _closed;
};

class MenuPopupTest : public MainMenuTest {
 protected:
  // Loads a menu with a popup that opens once.
  void LoadMenuWithPopup() {
    StartInMenu();
    // The menu calls this factory to create the popup, and the counter shows how often it did.
    Get<MainScreenPopups>().Add([this](const MainScreenPopups::Menu& menu) {
      ++_createdPopups;
      return std::make_unique<NewsPopup>(menu.Windows);
    });
    // Popups are added after the first menu was created, so the scene is loaded once more. The
    // wait ends as soon as the factory has run, which gives the tests a fixed point from which to
    // count frames.
    Get<game::SceneHelper>().LoadScene(game::ProjectScenes::Menu);
    RunUntil("the popup is created", [&] { return _createdPopups > 0; });
  }

  int _createdPopups = 0;
};

TEST_F(MenuPopupTest, OpensTenFramesAfterTheMenu) {
  LoadMenuWithPopup();
  // The popup must stay away for nine frames and open in exactly the tenth.
  RunFrames(9);
  EXPECT_EQ(TopScreen(), "start");
  RunFrames(1);
  EXPECT_EQ(TopScreen(), "news");
}

TEST_F(MenuPopupTest, TheBackKeyLeavesTheGameAgainAfterThePopupHasClosed) {
  LoadMenuWithPopup();
  RunSeconds(1);
  // Closes the news alert, after which the back key has to reach the menu again.
  Get<ui::WindowsManager>().Back();
  RunSeconds(1);
  ForgetCalls();
  Do("key escape");
  EXPECT_EQ(CountCalls("System.moveTaskToBack"), 1);
  ShowMenuAgain();
  // Showing the menu again must not run the factory a second time.
  EXPECT_EQ(_createdPopups, 1);
}

}  // namespace
}  // namespace menu
