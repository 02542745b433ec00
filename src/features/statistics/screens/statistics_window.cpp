#include "features/statistics/screens/statistics_window.h"

#include "base/terms/window_ids.h"
#include "engine/draw/image.h"
#include "platform/analytics/screens_analytics.h"
#include "platform/services/vard_static_utils.h"
#include "ui/sound/playback_controller.h"
#include "ui/transitions/dimming.h"
#include "ui/windows/windows_manager.h"

namespace statistics {

using base::TabBarButtonType;
using base::WindowsId;
using platform::ScreensAnalytics;

// --- view

void StatisticsWindowView::Describe(engine::Fields& fields) {
  BaseWindowView::Describe(fields);
  fields("browser", _browser);
  fields("tabBar", _tabBar);
  fields("done", _doneButton);
  fields("back", _backButton);
  fields("fade", _fadeImage);
}

void StatisticsWindowView::ShowNavigation(Navigation navigation) {
  const bool hasTabBar = navigation == Navigation::TabBar;
  _tabBar->node().SetActive(hasTabBar);
  _doneButton->node().SetActive(navigation == Navigation::DoneButton);
  _backButton->node().SetActive(navigation == Navigation::BackButton);
  // Without a tab bar, the pages extend to the bottom edge of the screen.
  constexpr float BelowSafeArea = -34;
  _browser->node().SetLowerLeftOffset({0, hasTabBar ? _tabBar->GetPreferredHeight() : BelowSafeArea});
}

void StatisticsWindowView::Subscribe(const ui::Action& onClose,
                                     std::function<void(TabBarButtonType)> onTabBar) {
  OnClick(_doneButton, onClose);
  OnClick(_backButton, onClose);
  _tabBar->Subscribe(std::move(onTabBar), [] { ui::PlaySound(base::SoundType::DailyChallengeClick); });
  _browser->Subscribe();
}

void StatisticsWindowView::OnUnsubscribe() {
  _tabBar->Unsubscribe();
  _browser->Unsubscribe();
}

void StatisticsWindowView::ShowLogic(ui::Action onComplete) {
  BaseWindowView::ShowLogic({});
  _browser->Show();
  ui::Run(onComplete);
}

void StatisticsWindowView::PlayShow(ui::Action showLogic, ui::Action onComplete) {
  ui::Run(showLogic);
  Fade(1, 0, std::move(onComplete));
}

void StatisticsWindowView::PlayHide(ui::Action hideLogic, ui::Action onComplete) {
  Fade(0, 1, [hideLogic = std::move(hideLogic), onComplete = std::move(onComplete)] {
    ui::Run(hideLogic);
    ui::Run(onComplete);
  });
}

void StatisticsWindowView::Fade(float from, float to, ui::Action onComplete) {
  constexpr float FadeDuration = 0.1f;
  ui::FadeCover(*_fadeImage, from, to, FadeDuration, engine::Ease::Linear, std::move(onComplete));
}

// --- controller

std::string StatisticsWindowController::ScreenId() const {
  return std::string(WindowsId::Statistics);
}

void StatisticsWindowController::Open(menu::StatisticsWindowSettings settings) {
  _settings = std::move(settings);
  View().Browser().Open(_settings);
  if (_settings.IsTabBar) _tabs.Show(View().TabBar(), TabBarButtonType::Statistic);
  using enum StatisticsWindowView::Navigation;
  View().ShowNavigation(_settings.IsTabBar ? TabBar : _settings.DoneButtonAsText ? DoneButton : BackButton);
  ScreensAnalytics::SendScreen(WindowsId::Statistics, _settings.From);
}

void StatisticsWindowController::OnSubscribe() {
  View().Subscribe([this] { OnCloseClick(); }, [this](TabBarButtonType tab) { OnTabBar(tab); });
}

bool StatisticsWindowController::OnBackKey() {
  if (_settings.IsTabBar)
    platform::DeviceHelper::HideApp();
  else
    OnCloseClick();
  return true;
}

void StatisticsWindowController::OnTabBar(TabBarButtonType tab) {
  if (tab == TabBarButtonType::Statistic) return;
  Unsubscribe();
  const bool isMain = tab == TabBarButtonType::Main;
  ScreensAnalytics::SendScreenAction(
      WindowsId::Statistics, isMain ? platform::ScreenAction::main_tab : platform::ScreenAction::dc_tab);
  _tabs.OnTabClicked(TabBarButtonType::Statistic, tab, ScreenId());
  // OnTabClicked() closes this window before it opens the calendar.
  const bool wasClosedForCalendar = !isMain;
  if (wasClosedForCalendar) return;
  constexpr bool opensPreviousWindow = false;
  Manager().Close<StatisticsWindowController>(opensPreviousWindow);
}

void StatisticsWindowController::OnCloseClick() {
  constexpr float SwipeDuration = 0.4f;
  Manager().Back(std::make_shared<ui::WindowSwipeTransitionBack>(_settings.HideAnimationType, SwipeDuration));
  ScreensAnalytics::SendScreen(WindowsId::WinWindow, WindowsId::Statistics);
}

}  // namespace statistics
