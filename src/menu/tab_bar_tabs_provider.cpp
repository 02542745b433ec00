#include "menu/tab_bar_tabs_provider.h"

#include "base/terms/game_modes.h"
#include "game/analytics/statistic_analytics.h"
#include "game/flow/hooks/feature_games.h"
#include "game/flow/hooks/window_records.h"
#include "game/flow/scenes/scene_helper.h"
#include "menu/features.h"
#include "menu/me_controller.h"
#include "platform/analytics/screens_analytics.h"
#include "ui/controls/tab_bar_controller.h"
#include "ui/windows/windows_by_record.h"

namespace menu {

using core::ProjectContext;
using enum base::TabBarButtonType;

namespace {
ui::WindowsManager& Windows() {
  return ProjectContext::Get<ui::WindowsManager>();
}
}  // namespace

std::vector<base::TabBarButtonType> TabBarTabsProvider::GetTabs() const {
  return {Main, DailyChallenge, ProjectContext::Get<ISudokuMeController>().IsEnabled() ? Me : Statistic};
}

bool TabBarTabsProvider::IsAvailable(TabBarButtonType tab) const {
  if (tab == DailyChallenge) return ProjectContext::GetInstance<game::ISudokuDcController>();
  return tab != Statistic || ui::HasWindowFor<StatisticsWindowSettings>();
}

void TabBarTabsProvider::Show(ui::TabBarController& tabBar, TabBarButtonType active) const {
  const auto tabs = GetTabs();
  tabBar.SetButtons(tabs, active);
  for (const TabBarButtonType tab : tabs) tabBar.SetAvailable(tab, IsAvailable(tab));
  tabBar.Show();
}

void TabBarTabsProvider::OnTabClicked(TabBarButtonType currentTab, TabBarButtonType clickedTab,
                                      const std::string& from) {
  if (clickedTab == currentTab) return;
  ProjectContext::Get<base::GlobalSignals>().MainTabChanged.Invoke(clickedTab);
  if (clickedTab == Main) OpenMenu(from);
  if (clickedTab == DailyChallenge) OpenDc(from);
  if (clickedTab == Statistic) OpenStatistics(from);
  if (clickedTab == Me) OpenMe(from);
}

void TabBarTabsProvider::OpenMenu(const std::string& from) const {
  auto& scenes = ProjectContext::Get<game::SceneHelper>();
  if (scenes.CurrentScene != game::ProjectScenes::Menu) return scenes.LoadScene(game::ProjectScenes::Menu);
  ui::OpenFor(Windows(), game::MainMenuWindowSettings{from});
}

void TabBarTabsProvider::OpenDc(const std::string& from) {
  _windowClosed = Windows().WindowClosed.Subscribe([this, from](ui::IWindowController&) {
    _windowClosed.Dispose();  // unsubscribe first, because the calendar may close other windows
    if (auto* days = ProjectContext::GetInstance<game::ISudokuDcController>())
      days->OpenCalendar(game::ShowCalendarPlacement::start_screen, from);
  });
  Windows().CloseTopmost(false);
}

void TabBarTabsProvider::OpenStatistics(const std::string& from) const {
  game::StatisticAnalytics::SendEnterStatisticsTab();
  ui::OpenFor(Windows(),
              StatisticsWindowSettings{
                  .GameMode = base::GameModeHelper::CurrentGameMode, .IsTabBar = true, .From = from});
}

void TabBarTabsProvider::OpenMe(const std::string& from) const {
  platform::ScreensAnalytics::SendScreen("me", from);
  ProjectContext::Get<ISudokuMeController>().OpenWindow(GetTabs());
}

}  // namespace menu
