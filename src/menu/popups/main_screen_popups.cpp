#include "menu/popups/main_screen_popups.h"

#include "engine/engine.h"
#include "ui/windows/windows_manager.h"

namespace menu {

void BaseMainScreenPopup::AddPopupCloseListener(ui::WindowsManager& windows, std::string_view screenId) {
  AddPopupCloseListener(windows, [id = std::string(screenId)](const ui::IWindowController& window) {
    return window.ScreenId() == id;
  });
}

void BaseMainScreenPopup::AddPopupCloseListener(
    ui::WindowsManager& windows, std::function<bool(const ui::IWindowController&)> isOwnWindow) {
  _windowClosed = windows.WindowClosed.Subscribe(
      [this, isOwnWindow = std::move(isOwnWindow)](ui::IWindowController& window) {
        if (isOwnWindow(window)) PopupClosed.Invoke(*this);
      });
}

void MainScreenPopups::AddTo(ScreenPopupsResolver<IPopup>& resolver, const Menu& menu) const {
  for (const CreatePopup& createPopup : _popupCreators)
    engine::RunSafely("MainScreenPopups.Make", [&] { resolver.Add(createPopup(menu)); });
}

}  // namespace menu
