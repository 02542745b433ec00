// The popups that features have for the main menu. Each feature adds its own once, when it is bound.
//
//   popups.Add([](const MainScreenPopups::Menu& menu) {
//     return std::make_unique<CrossPromoPopup>(menu.Windows, menu.From);
//   });
#pragma once

#include <functional>
#include <string>

#include "menu/popups/screen_popups_resolver.h"

namespace menu {

class IMenuBanners;

class MainScreenPopups {
 public:
  struct Menu {
    ui::WindowsManager& Windows;
    std::string From;       // the screen from which the player first came there
    IMenuBanners* Banners;  // for popups that belong to one; may be none
  };
  using Make = std::function<std::unique_ptr<IPopup>(const Menu&)>;

  void Add(Make make) { _all.push_back(std::move(make)); }
  void AddTo(ScreenPopupsResolver<IPopup>& resolver, const Menu& menu) const {
    for (const Make& make : _all) resolver.Add(make(menu));
  }

 private:
  std::vector<Make> _all;
};

}  // namespace menu
