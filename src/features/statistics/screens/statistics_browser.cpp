/*
 * Connects the tabs, the pager and the list of page views with the statistics behind them. Open
 * must come first, because it creates `_pages`, which the other steps read; Show then positions
 * the pager and fills the rows. `_pageIndex` and `_period` are the shared state: swipes and tabs
 * change the first, the filter changes the second, and rows are filled from `_pages` for the
 * current period. Subscribe connects the controls, and Unsubscribe disconnects them all at once.
 */
#include "features/statistics/screens/statistics_browser.h"

#include "core/services/project_context.h"
#include "engine/canvas/layout_system.h"
#include "engine/engine.h"
#include "features/statistics/screens/statistics_content_view.h"
#include "features/statistics/screens/stats_filter_window.h"
#include "features/statistics/screens/stats_reset_window.h"
#include "game/analytics/statistic_analytics.h"
#include "game/levels/selection/level_provider.h"
#include "ui/sound/playback_controller.h"
#include "ui/windows/windows_manager.h"

namespace statistics {

using base::StatisticsPeriod;
using core::ProjectContext;
using game::StatisticAnalytics;

void StatisticsBrowser::Describe(engine::Fields& fields) {
  fields("tabs", _tabs);
  fields("pager", _pager);
  fields("list", _list);
  fields("filter", _filterButton);
  fields("filterDot", _filterDot);
}

ui::WindowsManager& StatisticsBrowser::Windows() const {
  return *node().GetInParents<ui::WindowsManager>();
}

// --- opening

void StatisticsBrowser::Open(const menu::StatisticsWindowSettings& settings) {
  // Rows are filled from `_pages`, so they are released before it is replaced.
  _list->Release();
  const StatisticsPages::Services services{
      .Ordinary = ProjectContext::Get<DefaultStatisticsProvider>(),
      .DailyChallenge = ProjectContext::GetInstance<DcStatisticsProvider>(),
      .SudokuOfTheDay = ProjectContext::GetInstance<ISudokuOfTheDayStatistics>(),
      .BestScores = ProjectContext::GetInstance<IBestScoresStatistics>(),
      .Percentiles = ProjectContext::GetInstance<IUsersBeatenPercentileProvider>()};
  const auto difficulties = ProjectContext::Get<game::LevelProviders>().Default.GetAvailableDifficulties(
      base::GameModeHelper::CurrentGameMode);
  _pages.emplace(services, settings.GameMode, difficulties);
  // If the requested page doesn't exist, IndexOf returns 0 and the first page is selected.
  _pageIndex = _pages->IndexOf(settings.GameType, settings.SelectedDifficulty);
  _period = StatisticsPeriod::AllTime;
  _initialScroll = settings.InitialVerticalScrollValue;
  _tabs->SetPages(_pages->All());
  _filterDot->SetActive(false);
}

static StatisticsContentView& GetPageView(engine::Node& row) {
  return *row.Get<StatisticsContentView>();
}

void StatisticsBrowser::Show() {
  const int count = static_cast<int>(_pages->All().size());
  // Move the pager to the selected page first, so that no statistics are calculated for other pages.
  _list->Release();
  // Updates the layout immediately, so that the pager doesn't jump on the basis of an outdated
  // size.
  engine::LayoutNow(node());
  _pager->SetPageCount(count);
  _pager->JumpToPage(_pageIndex);
  const bool animate = false;
  _tabs->SetTab(_pageIndex, animate);
  const auto fillPage = [this](engine::Node& row, int index) { FillPage(GetPageView(row), index); };
  const auto listenToResetButton = [this](engine::Node& row) {
    // Connects the button when a row is created, not when it is filled. Rows are reused, so
    // connecting in FillPage would add another listener each time and one click would be reported
    // repeatedly.
    Listen(GetPageView(row).ResetButton().Clicked, [this] { _resetButtonClicked.Invoke(); });
  };
  // A released view may be reused for another page, which should not start at the old scroll
  // position.
  const auto scrollToTop = [](engine::Node& row, int) {
    constexpr float TopPosition = 1;
    GetPageView(row).SetVerticalScroll(TopPosition);
  };
  _list->Show(
      {.Count = count, .Fill = fillPage, .OnRowCreated = listenToResetButton, .OnRowReleased = scrollToTop});
  // Must follow the list's Show, because RowAt needs the row of the selected page to exist.
  ApplyInitialScroll();
}

void StatisticsBrowser::ApplyInitialScroll() {
  engine::Node* selectedRow = _list->RowAt(_pageIndex);
  if (!selectedRow || !_initialScroll) return;
  GetPageView(*selectedRow).SetVerticalScroll(*_initialScroll);
  // Cleared after use, so that showing the browser again doesn't scroll the page back to this
  // position.
  _initialScroll.reset();
}

// Views are reused for other pages. If the database fails, shows dashes, so that no values of the previous
// page remain.
void StatisticsBrowser::FillPage(StatisticsContentView& view, int index) const {
  const StatisticsPage& page = _pages->All().at(static_cast<std::size_t>(index));
  // Set before the query, so that even after a failure a daily challenge keeps its own layout.
  StatisticsContentCellData data{.IsDc = page.IsDailyChallenge()};
  engine::RunSafely(*this, "Fill", [&] { data = _pages->Read(page, _period); });
  view.SetData(data);
}

void StatisticsBrowser::Subscribe() {
  _clicks.Add(_filterButton, [this] { OnFilterClick(); });
  // Listens to the shared signal instead of the buttons themselves, so rows created later need no
  // subscription of their own.
  _clicks.Listen(_resetButtonClicked, [this] { OnReset(); });
  _clicks.Listen(_tabs->TabClicked, [this](int index) { OnTabClicked(index); });
  _clicks.Listen(_pager->Swiped, [](int, int) { ui::PlaySound(base::SoundType::Button); });
  _clicks.Listen(_pager->PageChangeStarted, [this](int index) { OnSnappedToTab(index); });
}

// --- pages

void StatisticsBrowser::OnTabClicked(int index) {
  // Only asks the pager to move. `_pageIndex` and the tabs change in OnSnappedToTab, which the
  // pager's PageChangeStarted triggers, so clicks and swipes take the same path.
  if (index == _pageIndex || _pager->IsMoving()) return;
  ui::PlaySound(base::SoundType::Button);
  _pager->GoToPage(index);
}

void StatisticsBrowser::OnSnappedToTab(int index) {
  _tabs->SetTab(index, true);
  // The tab is updated even if the page stays the same, but then no change is sent to the
  // analytics.
  if (index == _pageIndex) return;
  _pageIndex = index;
  StatisticAnalytics::SendStatisticsChangeDifficulty(Page().GameType, Page().Difficulty, _period);
}

// --- filter for a period

void StatisticsBrowser::OnFilterClick() {
  // The window can outlive this component. WhileAlive keeps the callback from using `this` after
  // that.
  const auto onClosed =
      WhileAlive([this](std::optional<StatisticsPeriod> period) { OnPeriodSelected(period); });
  // On tablets the popup is attached to the filter button. Elsewhere it gets no anchor.
  engine::Node* popupAnchor = Windows().IsTablet() ? &_filterButton->node() : nullptr;
  StatsFilterWindowSettings settings{
      .Period = _period, .ClosedAction = onClosed, .ShowTitle = true, .ButtonRt = popupAnchor};
  Windows().Open<StatsFilterWindowController>(std::move(settings), ui::AsPopup);
}

void StatisticsBrowser::OnPeriodSelected(std::optional<StatisticsPeriod> period) {
  // The window was closed without a choice, so the filter stays as it is.
  if (!period) return;
  _period = *period;
  // FillPage reads `_period`, so the new value must be stored before the rows are filled again.
  // The dot then marks any period other than "All time".
  _list->Refill();
  _filterDot->SetActive(_period != StatisticsPeriod::AllTime);
  StatisticAnalytics::SendStatisticsChangeTimePeriod(Page().GameType, Page().Difficulty, _period);
}

// --- reset

void StatisticsBrowser::OnReset() {
  // While the pager is moving, the button may belong to the previous page.
  if (_pager->IsMoving()) return;
  ui::PlaySound(base::SoundType::Button);
  const auto onClosed = WhileAlive([this](bool isAccepted) { OnResetWindowClosed(isAccepted); });
  StatsResetWindowSettings settings{
      .GameType = Page().GameType, .Difficulty = Page().Difficulty, .CloseAction = onClosed};
  Windows().Open<StatsResetWindowController>(std::move(settings), ui::AsPopup);
  StatisticAnalytics::SendStatisticsResetRequested(Page().GameType, Page().Difficulty);
}

void StatisticsBrowser::OnResetWindowClosed(bool isAccepted) {
  if (!isAccepted)
    return StatisticAnalytics::SendStatisticsResetCancelled(Page().GameType, Page().Difficulty);
  // If deleting fails, the rows stay as they are and no confirmation is sent to the analytics.
  if (!engine::RunSafely(*this, "Reset", [this] { _pages->Reset(Page()); })) return;
  // The rows still show the deleted results until they are filled again.
  _list->Refill();
  StatisticAnalytics::SendStatisticsResetConfirmed(Page().GameType, Page().Difficulty);
}

}  // namespace statistics
