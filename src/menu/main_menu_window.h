// The main menu.
//
//   ui::OpenFor(windows, game::MainMenuWindowSettings{.From = "st_game"});
#pragma once

#include "base/terms/window_ids.h"
#include "game/flow/hooks/window_records.h"
#include "menu/main_menu_view.h"
#include "menu/popups/screen_popups_resolver.h"
#include "ui/windows/window_controller.h"

namespace game {
// Forward declarations are enough for this header, because the controller holds these services
// only by reference. Code that calls their members must include the full headers.
class DeepLinkHelper;
class StartLevelController;
}  // namespace game

namespace menu {

class TabBarTabsProvider;

class MainMenuWindowController final : public ui::AbstractWindowController<MainMenuWindowView>,
                                       public ui::IOpen<game::MainMenuWindowSettings> {
 public:
  // Takes no arguments although the class has three reference members, so the constructor itself
  // has to find the objects and bind them.
  MainMenuWindowController();

  std::string ScreenId() const override { return std::string(base::WindowsId::MainMenuWindow); }
  void Open(game::MainMenuWindowSettings settings) override;
  bool OnBackKey() override;

 protected:
  void OnInit() override;
  void OnSubscribe() override;
  void OnUnsubscribe() override;
  void OnShow(bool playAnimation, ui::Action onComplete) override;
  void AfterShow() override;
  void OnHide(bool playAnimation, ui::Action onComplete) override;
  void OnUnload() override;

 private:
  void InitMainScreenBannerResolver(const std::string& from);
  void ShowSavedGame();
  void ShowAwards();
  void ShowPopupsWhenMenuIsFree();
  void InitAndShowPopups();

  void StartGame();
  void ContinueGame();
  void OnAwardsClick();
  void OnOptionsClick();
  void OnTabBarClick(base::TabBarButtonType tab);
  void CloseProjectUI();

  // These references can't be bound again later, so the three objects must outlive this
  // controller.
  game::StartLevelController& _levels;
  game::DeepLinkHelper& _links;
  TabBarTabsProvider& _tabs;
  // Empty until a resolver is put in, so code must fill or check it before using it.
  std::optional<ScreenPopupsResolver<IPopup>> _popupsResolver;
  base::Subscription _awardsSubscription;
  bool _openCalendarRequested = false;  // whether to open the calendar after the menu has closed
};

}  // namespace menu
