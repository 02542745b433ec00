#include "base/terms/global_signals.h"
#include "game/flow/deep_link_helper.h"
#include "game/flow/feature_games.h"
#include "menu/features.h"
#include "menu/main_menu_window.h"
#include "menu/me_controller.h"
#include "menu/tab_bar_tabs_provider.h"
#include "tests/menu/menu_game.h"
#include "tests/support/record_window.h"

namespace menu {
namespace {

using base::TabBarButtonType;
using testing::Contains;
using testing::ElementsAre;
using testing::Not;

TEST(ContinueTimeTest, CountsMinutesWithoutHoursAndRoundsHalvesToEven) {
  for (const auto& [seconds, text] : {std::pair{10925.5f, "182:06"},
                                      {4503.0f, "75:03"},
                                      {59.5f, "01:00"},
                                      {58.5f, "00:58"},
                                      {0.0f, "00:00"}})
    EXPECT_EQ(ContinueTimeText(seconds), text);
}

class MainMenuTest : public test::MenuGame {
 protected:
  template <class Service>
  void Bind(Service& service) {
    core::ProjectContext::Current()->Services().BindExisting<Service>(service);
  }
  // It looks around whenever it is shown.
  void ShowMenuAgain() {
    Do("tap options");
    Do("tap done");
    TakeEvents();
  }
};

TEST_F(MainMenuTest, TabsAndButtonsThatLeadNowhereTakeNoTaps) {
  StartInMenu();
  for (const char* name : {"tab_main", "tab_daily", "tab_statistics", "awards"})
    Do("tap " + std::string(name));
  EXPECT_THAT(TakeEvents(), ElementsAre());
  EXPECT_EQ(Top(), "start");
  Do("tap start");
  EXPECT_EQ(Top(), "action_screen");
}

TEST_F(MainMenuTest, SavedGameGoesOn) {
  StartInMenu();
  EXPECT_THAT(Texts(), Not(Contains("Continue")));
  Do("tap start");
  Do("tap difficulty_expert");
  RunSeconds(70);
  Do("tap back");
  EXPECT_THAT(Texts(), testing::IsSupersetOf({"Continue", "01:10", "Expert", "New game"}));
  EXPECT_FALSE(IsRefused("tap continue"));
  IsRefused("tap start");
  EXPECT_EQ(Top(), "start") << "no second tap while the game loads";
  RunSeconds(1);
  EXPECT_EQ(Scene(), "Game");
  EXPECT_THAT(Texts(), Contains("Expert"));
}

TEST_F(MainMenuTest, BackKeyLeavesTheGameAndLinksAreFollowedOnlyHere) {
  StartInMenu();
  auto& links = Get<game::DeepLinkHelper>();
  CountCalls("");
  Do("key escape");
  EXPECT_EQ(CountCalls("System.moveTaskToBack"), 1);
  EXPECT_TRUE(links.HandleDeepLinks);
  Do("tap options");
  EXPECT_FALSE(links.HandleDeepLinks);
  Do("key escape");
  EXPECT_EQ(Top(), "start");
  EXPECT_TRUE(links.HandleDeepLinks);
}

class Days final : public game::ISudokuDcController {
 public:
  void OpenCalendar(game::ShowCalendarPlacement placement, const std::string& from) override {
    EXPECT_EQ(placement, game::ShowCalendarPlacement::start_screen);
    opened.push_back(from);
  }
  void SetStartScreenWindowsManager(ui::WindowsManager*) override {}
  void OnLevelStarted(base::DateTime, float, game::PlayClickSource) override {}
  void OnLevelProgressChanged(base::DateTime, float) override {}
  void OnLevelFailed(base::DateTime, float) override {}
  void OnLevelCompleted(base::DateTime, float) override {}
  std::vector<std::string> opened;
};

TEST_F(MainMenuTest, CalendarOpensOnceWhenTheMenuHasGone) {
  StartInMenu();
  Days days;
  Bind<game::ISudokuDcController>(days);
  ShowMenuAgain();
  std::vector<TabBarButtonType> changes;
  const auto listening = Get<base::GlobalSignals>().MainTabChanged.Subscribe(
      [&](TabBarButtonType tab) { changes.push_back(tab); });
  EXPECT_FALSE(IsRefused("tap tab_daily"));
  EXPECT_THAT(days.opened, ElementsAre());
  RunSeconds(0.5);
  EXPECT_THAT(days.opened, ElementsAre("start"));
  EXPECT_THAT(changes, ElementsAre(TabBarButtonType::DailyChallenge));
  EXPECT_THAT(TakeEvents(), ElementsAre(R"(g_screen_action {"screen":"start","action":"dc_tab"})"));
  EXPECT_EQ(Top(), "");
}

TEST_F(MainMenuTest, StatisticsTakeThePlaceOfTheMenu) {
  StartInMenu();
  test::RecordWindows windows(_engine);
  windows.Add<StatisticsWindowSettings>("statistics");
  windows.UseIn(Get<ui::WindowsManager>());
  ShowMenuAgain();
  Do("tap tab_statistics");
  EXPECT_EQ(Top(), "statistics");
  EXPECT_FALSE(Get<ui::WindowsManager>().IsOpened("start"));
  auto& tabs = Get<TabBarTabsProvider>();
  tabs.OnTabClicked(TabBarButtonType::Statistic, TabBarButtonType::Statistic, "statistics");
  EXPECT_EQ(Top(), "statistics");
  tabs.OnTabClicked(TabBarButtonType::Statistic, TabBarButtonType::Main, "statistics");
  RunSeconds(1);
  EXPECT_EQ(Top(), "start");
}

struct Awards final : IAwardsManager {
  int GetTotalUnwatched() const override { return count; }
  int count = 12;
};

TEST_F(MainMenuTest, CountsWhatThePlayerHasNotSeenYet) {
  StartInMenu(R"({"tickets":3})");
  Awards awards;
  Bind<IAwardsManager>(awards);
  ShowMenuAgain();
  EXPECT_THAT(Texts(), testing::IsSupersetOf({"12", "3"}));
  awards.count = 0;
  awards.UnwatchedCountChanged.Invoke();
  EXPECT_THAT(Texts(), Not(Contains("12")));
}

struct MeScreen final : ISudokuMeController {
  bool IsEnabled() const override { return true; }
  void OpenWindow(const std::vector<TabBarButtonType>& tabs) override { opened = tabs; }
  std::vector<TabBarButtonType> opened;
};

TEST(TabBarTabsTest, MeTakesThePlaceOfStatistics) {
  using enum TabBarButtonType;
  core::ProjectContext project;
  const TabBarTabsProvider tabs;
  MeScreen me;
  project.Services().BindExisting<ISudokuMeController>(me);
  EXPECT_THAT(tabs.GetTabs(), ElementsAre(Main, DailyChallenge, Me));
  tabs.OpenMe("start");
  EXPECT_EQ(me.opened, tabs.GetTabs());

  core::ProjectContext withoutMe;
  DummySudokuMeController none;
  withoutMe.Services().BindExisting<ISudokuMeController>(none);
  EXPECT_THAT(tabs.GetTabs(), ElementsAre(Main, DailyChallenge, Statistic));
}

}  // namespace
}  // namespace menu
