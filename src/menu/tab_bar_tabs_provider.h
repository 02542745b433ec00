// The tabs of the main screens, and the screens that they open. A screen with a tab bar gets the list of tabs
// from this class and passes taps to it:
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
  // Returns true if the tab's screen exists.
  bool IsAvailable(TabBarButtonType tab) const;
  // Sets the buttons of the tab bar and shows it.
  void Show(ui::TabBarController& tabBar, TabBarButtonType active) const;

  // Does nothing if the player taps the current tab.
  void OnTabClicked(TabBarButtonType currentTab, TabBarButtonType clickedTab, const std::string& from);
  void OpenMenu(const std::string& from) const;
  void OpenDc(const std::string& from);  // opens the calendar after the top window has closed
  void OpenStatistics(const std::string& from) const;
  void OpenMe(const std::string& from) const;

 private:
  base::Subscription _windowClosed;
};

}  // namespace menu
