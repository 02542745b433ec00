// The popups that features show in the main menu. Each feature adds a function that creates its popup.
//
//   popups.Add([](const MainScreenPopups::Menu& menu) {
//     return std::make_unique<CrossPromoPopup>(menu.Windows, menu.From);
//   });
#pragma once

#include <functional>
#include <string>

#include "menu/popups/screen_popups_resolver.h"

namespace menu {

class BannerController;

// The base class for popups in the main menu. Each popup must raise PopupClosed when it closes, or else no
// other popup can be shown.
class BaseMainScreenPopup : public IPopup {
 protected:
  // Raises PopupClosed whenever the window with this id closes.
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
    std::string From;           // the screen from which the menu was first opened
    BannerController* Banners;  // for popups that belong to a banner; can be null
  };
  using CreatePopup = std::function<std::unique_ptr<IPopup>(const Menu&)>;

  void Add(CreatePopup createPopup) { _popupCreators.push_back(std::move(createPopup)); }
  void AddTo(ScreenPopupsResolver<IPopup>& resolver, const Menu& menu) const;

 private:
  std::vector<CreatePopup> _popupCreators;
};

}  // namespace menu
