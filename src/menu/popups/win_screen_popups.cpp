#include "menu/popups/win_screen_popups.h"

#include "engine/engine.h"
#include "ui/windows/windows_manager.h"

namespace menu {

WinScreenPopupResolver::WinScreenPopupResolver(ui::WindowsManager& windowsManager)
    : ScreenPopupsResolver(windowsManager, ResolverType::WinScreen), _windowsManager(windowsManager) {}

void WinScreenPopupResolver::OnAdd(WinScreenPopup& popup) {
  popup.WindowsManager = _windowsManager;
  _added.push_back(&popup);
}

void WinScreenPopupResolver::SetGameType(base::GameType type) {
  for (WinScreenPopup* popup : _added) popup->GameType = type;
}

void WinScreenPopupResolver::UpdateValues() {
  for (WinScreenPopup* popup : _added)
    engine::RunSafely("WinScreenPopup.UpdateValues", [popup] { popup->UpdateValues(); });
}

std::unique_ptr<WinScreenPopupResolver> WinScreenPopups::MakeResolver(ui::WindowsManager& windows) const {
  auto resolver = std::make_unique<WinScreenPopupResolver>(windows);
  for (const Make& make : _all) engine::RunSafely("WinScreenPopups.Make", [&] { resolver->Add(make()); });
  return resolver;
}

}  // namespace menu
