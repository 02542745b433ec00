// The popups that features show in the main menu. Each feature adds a function that creates its popup. Each
// new menu window creates its own popups.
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

// Base class for popups of the main menu. They must raise PopupClosed, because no other popup is shown before
// that.
class BaseMainScreenPopup : public IPopup {
 protected:
  // Raises PopupClosed whenever this window closes.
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
    std::string From;       // the screen from which the player first came to the menu
    IMenuBanners* Banners;  // for popups that belong to a banner; may be null
  };
  using Make = std::function<std::unique_ptr<IPopup>(const Menu&)>;

  void Add(Make make) { _all.push_back(std::move(make)); }
  void AddTo(ScreenPopupsResolver<IPopup>& resolver, const Menu& menu) const;

 private:
  std::vector<Make> _all;
};

}  // namespace menu
