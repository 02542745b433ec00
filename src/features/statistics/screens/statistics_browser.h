// The statistics pages with their tabs, a filter for the period and a reset button.
#pragma once

#include "engine/controls/snap_pager.h"
#include "features/statistics/rules/statistics_pages.h"
#include "features/statistics/screens/statistics_window_tab_controller.h"
#include "menu/features.h"
#include "ui/controls/clicks.h"
#include "ui/lists/recycling_list.h"

namespace statistics {

class StatisticsContentView;

class StatisticsBrowser final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: tabs, pager, list, filter, filterDot

  // Selects the page given in `settings` and resets the filter.
  void Open(const menu::StatisticsWindowSettings& settings);
  void Show();  // call this each time the component becomes visible
  void Subscribe();
  void Unsubscribe() { _clicks.Clear(); }

 private:
  const StatisticsPage& Page() const { return _pages->All().at(static_cast<std::size_t>(_pageIndex)); }
  ui::WindowsManager& Windows() const;
  void ApplyInitialScroll();
  void FillPage(StatisticsContentView& view, int index) const;
  void OnTabClicked(int index);
  void OnSnappedToTab(int index);
  void OnFilterClick();
  void OnPeriodSelected(std::optional<base::StatisticsPeriod> period);
  void OnReset();
  void OnResetWindowClosed(bool isAccepted);

  base::Ref<StatisticsWindowTabController> _tabs;
  base::Ref<engine::SnapPager> _pager;
  base::Ref<ui::RecyclingList> _list;
  base::Ref<ui::VardButton> _filterButton;
  base::Ref<engine::Node> _filterDot;

  std::optional<StatisticsPages> _pages;
  int _pageIndex = 0;
  base::StatisticsPeriod _period = base::StatisticsPeriod::AllTime;
  std::optional<float> _initialScroll;  // only used by the first Show after Open
  base::Signal<> _resetButtonClicked;   // raised by the reset button of any page
  ui::Clicks _clicks;
};

}  // namespace statistics
