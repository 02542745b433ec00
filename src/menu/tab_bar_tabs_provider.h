// Which tabs the main screens share, and where each of them leads. A screen with a tab bar asks for the list
// and hands on the taps:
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

  std::vector<TabBarButtonType> GetTabs() const;  // always three
  // Whether there is a screen behind it yet.
  bool IsAvailable(TabBarButtonType tab) const;
  // Fills the bar and shows it.
  void Show(ui::TabBarController& tabBar, TabBarButtonType active) const;

  // Nothing for the current one.
  void OnTabClicked(TabBarButtonType currentTab, TabBarButtonType clickedTab, const std::string& from);
  void OpenMenu(const std::string& from) const;
  void OpenDc(const std::string& from);  // once the window on top has closed
  void OpenStatistics(const std::string& from) const;
  void OpenMe(const std::string& from) const;

 private:
  base::Subscription _windowClosed;
};

}  // namespace menu
