#include "features/avatars/screens/avatars_screen.h"

#include "features/avatars/avatars_analytics.h"
#include "features/avatars/host.h"
#include "ui/transitions/vard_transition.h"
#include "ui/windows/windows_manager.h"

namespace avatars {

void AvatarsScreenVc::Describe(engine::Fields& fields) {
  AbstractWindowViewController::Describe(fields);
  fields("content", _avatarsContent);
  fields("back", _backButton);
  fields.Optional("tabBarParent", _tabBarParent);
}

void AvatarsScreenVc::OnInit() {
  _avatarsContent->OnInit({});
}

void AvatarsScreenVc::ShowLogic(ui::Action onComplete) {
  node().SetActive(true);  // the list can only measure itself while its node is active
  _backButton->node().SetActive(_data.NeedBackButton);
  ShowTabBar();
  _avatarsContent->ShowLogic();
  const ui::ThemeManager* themes = ui::ThemeManager::Instance();
  const bool isLightTheme = themes && themes->Theme() == static_cast<int>(ui::ThemeState::White);
  Avatars().Setup().AvatarsAdapter.SetStatusBarState(isLightTheme ? ui::StatusBarStyle::Dark
                                                                  : ui::StatusBarStyle::Light);
  AbstractWindowViewController::ShowLogic(std::move(onComplete));
}

void AvatarsScreenVc::ShowTabBar() {
  const AvatarsControllerSetup& setup = Avatars().Setup();
  const auto buttons = setup.AvatarsAdapter.GetTabBarButtons();
  if (!_tabBarParent || buttons.empty()) return;
  if (!_tabBar) _tabBar = &setup.TabBarControllerTemplate.Make<ui::TabBarController>(_tabBarParent->node());
  constexpr auto selectedButton = base::TabBarButtonType::Me;
  _tabBar->SetButtons(buttons, selectedButton);
  _tabBar->Show();
  _avatarsContent->node().SetLowerLeftOffset(
      {0, _tabBarParent->BottomSafeAreaSize() + _tabBar->GetPreferredHeight()});
}

void AvatarsScreenVc::HideLogic(ui::Action onComplete) {
  _avatarsContent->HideLogic();
  if (_tabBar) _tabBar->Hide();
  AbstractWindowViewController::HideLogic(std::move(onComplete));
}

void AvatarsScreenVc::OnSubscribe() {
  _avatarsContent->OnSubscribe();
  _inputSubscriptions.Listen(_backButton->Clicked, [this] {
    AvatarsAnalytics::Action("avatar_screen", "back");
    Avatars().PlayClick();
    GoBack();
  });
  if (_tabBar)
    _tabBar->Subscribe([this](base::TabBarButtonType tab) { OnTabBarClick(tab); },
                       [] { Avatars().PlayClick(); });
}

void AvatarsScreenVc::OnUnsubscribe() {
  _avatarsContent->OnUnsubscribe();
  _inputSubscriptions.Clear();
  if (_tabBar) _tabBar->Unsubscribe();
}

void AvatarsScreenVc::OnOrientationChanged(ui::VardScreenOrientation orientation) {
  AbstractWindowViewController::OnOrientationChanged(orientation);
  _avatarsContent->OnOrientationChanged();
}

void AvatarsScreenVc::OnTabBarClick(base::TabBarButtonType tab) {
  if (tab == base::TabBarButtonType::Me) return;
  Hide(false, true, [&avatars = Avatars(), tab] { avatars.Setup().AvatarsAdapter.ClickTabBar(tab); });
}

void AvatarsScreenVc::GoBack() {
  ui::WindowTransition transition = _data.CloseTransition;
  if (!transition)
    transition = std::make_shared<ui::VardTransition>(ui::VardTransitionType::Back,
                                                      ui::VardTransitionDirection::UpToDown);
  Manager().Back(std::move(transition));
}

}  // namespace avatars
