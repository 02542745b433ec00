// The statistics as the player goes through them, in their own window and in Me alike: tabs, pages to swipe,
// the choice of a period, and the reset. A page's figures are worked out whenever it comes into view.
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
  void Describe(engine::Fields& fields) override;  // tabs, pager, list, filter, filterDot

  // At the page that the settings name, for all time. Nothing is read before it is shown.
  void Open(const menu::StatisticsWindowSettings& settings);
  void Show();  // each time that it becomes visible
  void Subscribe();
  void Unsubscribe() { _clicks.Clear(); }

 private:
  const StatisticsPage& Page() const { return _pages->All().at(static_cast<std::size_t>(_index)); }
  ui::WindowsManager& Windows() const;
  void Fill(StatisticsContentView& view, int index) const;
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
  int _index = 0;
  base::StatisticsPeriod _period = base::StatisticsPeriod::AllTime;
  std::optional<float> _initialScroll;  // until the first showing
  base::Signal<> _resetClicked;         // on any page
  ui::Clicks _clicks;
};

}  // namespace statistics
