// The popups that features show on the win screen, at most one after each win.
//
//   popups.Add([&rating] { return std::make_unique<RateUsWinScreenPopup>(rating); });
#pragma once

#include <functional>

#include "game/flow/end/game_end_controller.h"
#include "menu/popups/screen_popups_resolver.h"

namespace menu {

// The base class for popups on the win screen. They never raise PopupClosed. To show a second window after
// the first one, raise ShowPopupRequest while the first one is open.
class WinScreenPopup : public IPopup {
 public:
  // Called after the win screen has decided which popup to show, even if this popup wasn't chosen.
  virtual void UpdateValues() {}

  base::GameType GameType = base::GameType::Default;  // the type of the level that was won
  base::Ref<ui::WindowsManager> WindowsManager;
};

class WinScreenPopupResolver final : public ScreenPopupsResolver<WinScreenPopup>,
                                     public game::IWinScreenPopupResolver {
 public:
  explicit WinScreenPopupResolver(ui::WindowsManager& windowsManager);

  void SetGameType(base::GameType type) override;
  using ScreenPopupsResolver::ShowPopup;
  void ShowPopup() override { ShowPopup(CallPlacement::Outside); }
  void UpdateValues() override;

 private:
  void OnAdd(WinScreenPopup& popup) override;

  base::Ref<ui::WindowsManager> _windowsManager;
  std::vector<WinScreenPopup*> _popups;
};

class WinScreenPopups {
 public:
  using CreatePopup = std::function<std::unique_ptr<WinScreenPopup>()>;

  void Add(CreatePopup createPopup) { _popupCreators.push_back(std::move(createPopup)); }
  std::unique_ptr<WinScreenPopupResolver> CreateResolver(ui::WindowsManager& windows) const;

 private:
  std::vector<CreatePopup> _popupCreators;
};

}  // namespace menu
