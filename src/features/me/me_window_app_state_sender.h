// Connects the "Me" window to the game: provides its rows, and handles its tabs and the back key.
#pragma once

#include "features/me/me_entries.h"
#include "features/me/screens/me_window_settings.h"

namespace menu {
class TabBarTabsProvider;
}

namespace me {

class MeWindowAppStateSender final : public IMeWindowAppStateSender {
 public:
  struct Services {
    MeEntries Entries;
    MeElementsProvider& Elements;
    menu::TabBarTabsProvider& Tabs;
  };
  explicit MeWindowAppStateSender(const Services& services) : _services(services) {}

  void Update() { RequestUpdate.Invoke(); }

  MeWindowElementsSettings GetElementsSettings(MeWindowController& window) override;
  bool IsTabAvailable(base::TabBarButtonType type) const override;
  void OnTabBarClick(base::TabBarButtonType type) override;
  void OnClickSound() override;
  void OnBack() override;

 private:
  Services _services;
};

}  // namespace me
