// The view of the main menu (see layouts/menu/main_menu).
#pragma once

#include "menu/menu_logo.h"
#include "menu/start_button.h"
#include "menu/tab_bar_resolver.h"
#include "ui/controls/logo_view.h"
#include "ui/texts/localized_text.h"
#include "ui/windows/base_window_view.h"

namespace engine {
class Image;
}

namespace menu {

class BannerController;

class MainMenuWindowView final : public ui::BaseWindowView,
                                 public ui::IShowAnimation,
                                 public ui::IHideAnimation {
 public:
  static constexpr float ShowHideFadeDuration = 0.1f;

  // Fields:
  //   start, continue, options, awards, awardsBadge, awardsCount, logo, logoSizes, tabBar
  //   time, difficulty: labels on the continue button
  //   fade: an overlay that covers the menu while it is fading in or out
  //   banners, rank, sudokuOfTheDay, bestScores: the parents of widgets that features add to the menu
  void Describe(engine::Fields& fields) override;
  void Init() override;

  // Replaces the tab bar. If it has a "Me" tab, the buttons for awards and options are hidden, because this
  // tab leads to both. The new tab bar is empty until the menu is shown for the next time.
  void SetMeTabState(bool isMeEnabled);
  ui::TabBarController& TabBar() const { return _tabBar->Active(); }
  BannerController* Banners() const { return _banners.Get(); }  // null if no feature has a banner
  engine::Node& StartButtonRt() const { return _startButton->node(); }

  struct Actions {
    ui::Action Start, Continue, Awards, Options;
    std::function<void(base::TabBarButtonType)> TabBar;
  };
  void Subscribe(Actions actions);  // until the window stops accepting input
  using BaseWindowView::Subscribe;

  void SetActiveContinueButton(bool isVisible);
  void SetContinueButtonText(std::string_view time, base::LevelDifficulty difficulty);
  // Fades the widgets that the difficulties of a new game cover on tablets.
  void FadeWidgetsAboveStart(float opacity);
  void SetAwardsAvailable(bool isAvailable) { _awardsButton->SetInteractable(isAvailable); }
  void SetUnwatchedAwardsCount(int count);

  void PlayShow(ui::Action showLogic, ui::Action onComplete) override;
  void PlayHide(ui::Action hideLogic, ui::Action onComplete) override;
  void OnOrientationChanged(ui::VardScreenOrientation orientation) override;

 protected:
  void ShowLogic(ui::Action onComplete) override;
  void HideLogic(ui::Action onComplete) override;
  void OnUnsubscribe() override;
  void Dispose() override { _hideTween.Kill(); }

 private:
  base::Ref<StartButton> _startButton;
  base::Ref<ui::VardButton> _continueButton;
  base::Ref<ui::LocalizedText> _continueTime;
  base::Ref<ui::LocalizedText> _continueDifficulty;
  base::Ref<ui::VardButton> _optionsButton;
  base::Ref<ui::VardButton> _awardsButton;
  base::Ref<engine::Node> _awardsBadge;
  base::Ref<engine::Text> _awardsCount;
  base::Ref<engine::Image> _fadeImage;
  base::Ref<ui::LogoView> _logo;
  base::Ref<MenuLogo> _logoSizes;
  base::Ref<TabBarResolver> _tabBar;
  base::Ref<engine::Node> _bannersSlot;
  base::Ref<BannerController> _banners;
  base::Ref<engine::Node> _rank;
  base::Ref<engine::Node> _sudokuOfTheDay;
  base::Ref<engine::Node> _bestScores;
  engine::Tween _hideTween;
};

}  // namespace menu
