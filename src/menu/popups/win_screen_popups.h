// The popups that features show on the win screen. At most one is shown after a win. Each feature adds a
// function that creates its popup. The popups are created again for each scene with a level.
//
//   popups.Add([&rating] { return std::make_unique<RateUsWinScreenPopup>(rating); });
#pragma once

#include <functional>

#include "game/flow/end/game_end_controller.h"
#include "menu/popups/screen_popups_resolver.h"

namespace menu {

// Popups of the win screen never raise PopupClosed. To show a second window, they raise ShowPopupRequest
// while the first one is open.
class WinScreenPopup : public IPopup {
 public:
  // Called each time after the win screen has chosen its popup, even if another popup or none was shown.
  virtual void UpdateValues() {}

  base::GameType GameType = base::GameType::Default;  // of the level that was won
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
  std::vector<WinScreenPopup*> _added;
};

class WinScreenPopups {
 public:
  using Make = std::function<std::unique_ptr<WinScreenPopup>()>;

  void Add(Make make) { _all.push_back(std::move(make)); }
  std::unique_ptr<WinScreenPopupResolver> MakeResolver(ui::WindowsManager& windows) const;

 private:
  std::vector<Make> _all;
};

}  // namespace menu
