// What the player sees of the Me window: its layout is layouts/me/window.
#pragma once

#include "features/me/screens/me_window_controls.h"
#include "features/me/screens/me_window_layout_configurator.h"
#include "ui/controls/tab_bar_controller.h"
#include "ui/controls/toast_controller.h"
#include "ui/views/base_window_view.h"

namespace me {

class MeWindowView final : public ui::BaseWindowView, public ui::IShowAnimation, public ui::IHideAnimation {
 public:
  static constexpr float SlideDuration = 0.3f;

  // layout, tabBar and toast (their places), fade, fadeAlpha, and of the pane's header: title, back, line,
  // ground
  void Describe(engine::Fields& fields) override;
  void Init() override;
  // At each opening; the tab bar is made at the first.
  void Configure(const MeWindowSettings& settings);

  ui::TabBarController* TabBar() const { return _tabBar.Get(); }
  ui::ToastController* ToastInstance();  // made on first use; none without a template
  ui::VardButton& BackButton() const { return *_backButton; }

  void ConfigureWindowLayout();
  void ConfigureContentLayout(const std::optional<MeWindowElementContentPaddingSettings>& padding);
  void UpdateControlsSizeAndPosition();
  void ResetScrollPosition() { _layout->ResetScrollPosition(); }

  void SpawnControl(MeWindowElementModel& model);
  void SpawnContent(MeWindowElementModel& model);  // nothing for a row without a pane
  void Despawn(MeWindowElementModel& model);
  void SetContentHeader(const std::string& key, bool hasSeparator);

  // The pane's area on phones. A slide that is asked for while one runs is ignored, with its completion.
  void PlayShowModalContent(ui::Action onComplete);
  void PlayHideModalContent(ui::Action onComplete);
  void ShowModalContentImmediately();
  void HideModalContentImmediately();

  void PlayShow(ui::Action showLogic, ui::Action onComplete) override;
  void PlayHide(ui::Action hideLogic, ui::Action onComplete) override;

 protected:
  void HideLogic(ui::Action onComplete) override;
  void OnUnsubscribe() override;
  void OnUnload() override;

 private:
  float TabBarHeight() const { return _tabBar ? _tabBar->GetPreferredHeight() : 0; }
  void Slide(float from, float to, ui::Action onComplete);  // in widths of the window
  void Fade(float from, float to, ui::Action onComplete);

  base::Ref<MeWindowLayoutConfigurator> _layout;
  base::Ref<engine::Node> _tabBarContainer;
  base::Ref<engine::Node> _toastParent;
  base::Ref<engine::Image> _fadeImage;
  float _fadeAlpha = 1;
  base::Ref<ui::LocalizedText> _contentTitle;
  base::Ref<ui::VardButton> _backButton;
  base::Ref<engine::Node> _contentSeparator;
  base::Ref<engine::Node> _headerGround;

  MeWindowSettings _settings;
  base::Ref<ui::TabBarController> _tabBar;
  base::Ref<ui::ToastController> _toast;
  engine::Tween _slide;
};

}  // namespace me
