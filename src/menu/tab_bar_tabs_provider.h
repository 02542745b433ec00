// The tabs that the main screens share. A screen with a tab bar gets its tabs from this class, and passes
// taps on them to it:
//
//   _tabs->SetButtons(provider.GetTabs(), TabBarButtonType::Statistic);
//   provider.OnTabClicked(TabBarButtonType::Statistic, tapped, "statistics");
#pragma once

#include <string>
#include <vector>

#include "base/signal.h"
#include "base/terms/global_signals.h"

namespace ui {
class TabBarController;
}

namespace menu {

class TabBarTabsProvider {
 public:
  using TabBarButtonType = base::TabBarButtonType;

  std::vector<TabBarButtonType> GetTabs() const;  // always returns three tabs
  // Returns false if the game doesn't contain the feature that this tab opens.
  bool IsAvailable(TabBarButtonType tab) const;
  // Sets the tab bar's buttons and shows the tab bar.
  void Show(ui::TabBarController& tabBar, TabBarButtonType active) const;

  // Opens the screen of `clickedTab`, unless it is the current tab.
  void OnTabClicked(TabBarButtonType currentTab, TabBarButtonType clickedTab, const std::string& from);
  void OpenMenu(const std::string& from) const;
  void OpenDc(const std::string& from);  // closes the top window before it opens the calendar
  void OpenStatistics(const std::string& from) const;
  void OpenMe(const std::string& from) const;

 private:
  base::Subscription _windowClosed;
};

}  // namespace menu
