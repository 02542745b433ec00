#include "menu/popups/win_screen_popups.h"

#include "engine/engine.h"
#include "ui/windows/windows_manager.h"

namespace menu {

WinScreenPopupResolver::WinScreenPopupResolver(ui::WindowsManager& windowsManager)
    : ScreenPopupsResolver(windowsManager, ResolverType::WinScreen), _windowsManager(windowsManager) {}

void WinScreenPopupResolver::OnAdd(WinScreenPopup& popup) {
  popup.WindowsManager = _windowsManager;
  _popups.push_back(&popup);
}

void WinScreenPopupResolver::SetGameType(base::GameType type) {
  for (WinScreenPopup* popup : _popups) popup->GameType = type;
}

void WinScreenPopupResolver::UpdateValues() {
  for (WinScreenPopup* popup : _popups)
    engine::RunSafely("WinScreenPopup.UpdateValues", [popup] { popup->UpdateValues(); });
}

std::unique_ptr<WinScreenPopupResolver> WinScreenPopups::CreateResolver(ui::WindowsManager& windows) const {
  auto resolver = std::make_unique<WinScreenPopupResolver>(windows);
  for (const CreatePopup& createPopup : _popupCreators)
    engine::RunSafely("WinScreenPopups.Make", [&] { resolver->Add(createPopup()); });
  return resolver;
}

}  // namespace menu
