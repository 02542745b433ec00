// The popups that features have for the main menu. Each feature adds its own once, when it is bound.
//
//   popups.Add([&](ui::WindowsManager& windows, const std::string& from) {
//     return std::make_unique<CrossPromoPopup>(windows, from);
//   });
#pragma once

#include <functional>
#include <string>

#include "menu/popups/screen_popups_resolver.h"

namespace menu {

class MainScreenPopups {
 public:
  // `from`: the screen from which the player came to the menu.
  using Make = std::function<std::unique_ptr<IPopup>(ui::WindowsManager& windows, const std::string& from)>;

  void Add(Make make) { _all.push_back(std::move(make)); }
  void AddTo(ScreenPopupsResolver<IPopup>& resolver, ui::WindowsManager& windows,
             const std::string& from) const {
    for (const Make& make : _all) resolver.Add(make(windows, from));
  }

 private:
  std::vector<Make> _all;
};

}  // namespace menu
