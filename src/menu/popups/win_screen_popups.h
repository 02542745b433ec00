// The popups that features have for the win screen, of which a win shows at most one. Each feature adds its
// own once, when it is bound; they are made anew for every scene of a game.
//
//   popups.Add([&rating] { return std::make_unique<RateUsWinScreenPopup>(rating); });
#pragma once

#include <functional>

#include "game/flow/end/game_end_controller.h"
#include "menu/popups/screen_popups_resolver.h"

namespace menu {

// It never raises PopupClosed. One that has more to show raises ShowPopupRequest while its window is open.
class WinScreenPopup : public IPopup {
 public:
  virtual void UpdateValues() {}  // after the win screen has asked, whoever was shown

  base::GameType GameType = base::GameType::Default;  // of the level won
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
