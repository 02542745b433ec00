// The popups that features have for the main menu. Each feature adds its own once, when it is bound; they are
// made anew for every menu.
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

// A popup of the menu must say when it has closed, or it holds up all others.
class BaseMainScreenPopup : public IPopup {
 protected:
  // Raises PopupClosed whenever such a window closes.
  void AddPopupCloseListener(ui::WindowsManager& windows, std::string_view screenId);
  template <class Window>
  void AddPopupCloseListener(ui::WindowsManager& windows) {
    AddPopupCloseListener(windows, [](const ui::IWindowController& window) {
      return dynamic_cast<const Window*>(&window) != nullptr;
    });
  }
  void AddPopupCloseListener(ui::WindowsManager& windows,
                             std::function<bool(const ui::IWindowController&)> isOwnWindow);

 private:
  base::Subscription _windowClosed;
};

class MainScreenPopups {
 public:
  struct Menu {
    ui::WindowsManager& Windows;
    std::string From;       // the screen from which the player first came there
    IMenuBanners* Banners;  // for popups that belong to one; may be none
  };
  using Make = std::function<std::unique_ptr<IPopup>(const Menu&)>;

  void Add(Make make) { _all.push_back(std::move(make)); }
  void AddTo(ScreenPopupsResolver<IPopup>& resolver, const Menu& menu) const;

 private:
  std::vector<Make> _all;
};

}  // namespace menu
