#include "menu/main_menu_window.h"

#include "base/terms/window_ids.h"
#include "core/scene/frames.h"
#include "game/flow/absence/deep_link_helper.h"
#include "game/flow/hooks/feature_games.h"
#include "game/flow/play/open_options.h"
#include "game/flow/start/start_level_controller.h"
#include "menu/features.h"
#include "menu/me_controller.h"
#include "menu/play_time_text.h"
#include "menu/popups/main_screen_popups.h"
#include "menu/tab_bar_tabs_provider.h"
#include "platform/analytics/screens_analytics.h"
#include "platform/services/app_specific_ab_test_controller.h"
#include "platform/services/vard_static_utils.h"
#include "ui/views/vard_transition.h"

namespace menu {

using base::TabBarButtonType;
using core::ProjectContext;
using platform::ScreenAction;
using platform::ScreensAnalytics;

namespace {
constexpr std::string_view Id = base::WindowsId::MainMenuWindow;
constexpr int FramesBeforePopups = 10;
}  // namespace

std::string MainMenuWindowController::ScreenId() const {
  return std::string(Id);
}

void MainMenuWindowController::OnInit() {
  if (IMenuBanners* banners = View().Banners()) banners->Initialize(Manager());
  View().SetMeTabState(ProjectContext::Get<ISudokuMeController>().IsEnabled());
}

void MainMenuWindowController::Open(game::MainMenuWindowSettings settings) {
  ScreensAnalytics::SendScreen(Id, settings.From);
  if (!_popups) InitMainScreenBannerResolver(settings.From);
}

void MainMenuWindowController::InitMainScreenBannerResolver(const std::string& from) {
  _popups.emplace(Manager(), ResolverType::MainScreen);
  ProjectContext::Get<MainScreenPopups>().AddTo(*_popups, {Manager(), from, View().Banners()});
}

// --- input

void MainMenuWindowController::OnSubscribe() {
  View().Subscribe({.Start = [this] { StartGame(); },
                    .Continue = [this] { ContinueGame(); },
                    .Awards = [this] { Awards(); },
                    .Options = [this] { Options(); },
                    .TabBar = [this](TabBarButtonType tab) { OnTabBarClick(tab); }});
  ProjectContext::Get<game::DeepLinkHelper>().HandleDeepLinks = true;
}

void MainMenuWindowController::OnUnsubscribe() {
  ProjectContext::Get<game::DeepLinkHelper>().HandleDeepLinks = false;
}

bool MainMenuWindowController::OnBackKey() {
  platform::DeviceHelper::HideApp();
  return true;
}

// --- showing and hiding

void MainMenuWindowController::OnShow(bool playAnimation, ui::Action onComplete) {
  AbstractWindowController::OnShow(playAnimation, std::move(onComplete));
  if (_popups) _popups->SetActive(true);
  ShowAwards();
  ProjectContext::Get<TabBarTabsProvider>().Show(View().TabBar(), TabBarButtonType::Main);
  ShowSavedGame();
  if (IMenuBanners* banners = View().Banners()) {
    banners->ShowMathPuzzleBanner(
        ProjectContext::Get<platform::AppSpecificAbTestController>().IsMathPuzzleEnabled());
    banners->ShowAllOnce();
  }
  ShowPopupsSoon();
}

void MainMenuWindowController::ShowSavedGame() {
  const auto saved = ProjectContext::Get<game::StartLevelController>().TryGetSavedProgress();
  View().SetActiveContinueButton(saved.has_value());
  if (saved)
    View().SetContinueButtonText(PlayTimeText(saved->Progress.Data->Statistics.TimePlayed),
                                 saved->Difficulty);
}

void MainMenuWindowController::ShowAwards() {
  View().SetAwardsAvailable(ui::HasWindowFor<AwardsScreenSettings>());
  auto* awards = ProjectContext::GetInstance<IAwardsManager>();
  View().SetUnwatchedAwardsCount(awards ? awards->GetTotalUnwatched() : 0);
  if (awards)
    _awardsCount = awards->UnwatchedCountChanged.Subscribe(
        [this, awards] { View().SetUnwatchedAwardsCount(awards->GetTotalUnwatched()); });
}

// Shows popups as soon as the menu is free. If a link has opened the game, the link is processed first,
// because a popup would block it. The popups also wait until all windows that the link or the player has
// opened are closed again.
void MainMenuWindowController::ShowPopupsSoon() {
  const auto show = [this] {
    const bool isFree =
        Manager().GetTop() == this && !ProjectContext::Get<game::DeepLinkHelper>().IsStartLinkUnderWay();
    if (IsShown() && !isFree) return ShowPopupsSoon();
    InitAndShowPopups();
  };
  core::DelayFrames(show, FramesBeforePopups, &View());
}

void MainMenuWindowController::InitAndShowPopups() {
  if (!_popups) return;
  _popups->InitPopups();
  if (IsShown()) _popups->ShowPopup(CallPlacement::Outside);
}

void MainMenuWindowController::OnHide(bool playAnimation, ui::Action onComplete) {
  _awardsCount.Dispose();
  if (_popups) _popups->SetActive(false);
  AbstractWindowController::OnHide(playAnimation, [this, onComplete = std::move(onComplete)] {
    // Hide the banners only now. They would otherwise leave a gap in the menu while it fades out.
    if (IMenuBanners* banners = View().Banners()) banners->HideAll();
    ui::Run(onComplete);
    if (!std::exchange(_openCalendarRequested, false)) return;
    if (auto* days = ProjectContext::GetInstance<game::ISudokuDcController>())
      days->OpenCalendar(game::ShowCalendarPlacement::start_screen, std::string(Id));
  });
}

void MainMenuWindowController::OnUnload() {
  if (IMenuBanners* banners = View().Banners()) banners->HideAll();
  _popups.reset();
}

// --- buttons

void MainMenuWindowController::StartGame() {
  ScreensAnalytics::SendScreenAction(Id, ScreenAction::new_game);
  ProjectContext::Get<game::StartLevelController>().StartLevelFromSelector(View().StartButtonRt(), true);
}

void MainMenuWindowController::ContinueGame() {
  ScreensAnalytics::SendScreenAction(Id, ScreenAction::continue_game);
  // Ignore further taps while the level is loading.
  if (ProjectContext::Get<game::StartLevelController>().TryContinueLevel()) Unsubscribe();
}

void MainMenuWindowController::Awards() {
  ScreensAnalytics::SendScreenAction(Id, ScreenAction::awards);
  ui::OpenFor(Manager(), AwardsScreenSettings{}, Manager().IsTablet(),
              std::make_shared<ui::VardTransition>(ui::VardTransitionType::Forward,
                                                   ui::VardTransitionDirection::DownToUp));
}

void MainMenuWindowController::Options() {
  ScreensAnalytics::SendScreenAction(Id, ScreenAction::options);
  game::OptionsWindowModel model;
  model.From = Id;
  model.SendAnalyticsEvent = [](const std::string& from) { ScreensAnalytics::SendScreen(Id, from); };
  game::OpenOptions(Manager(), std::move(model));
}

void MainMenuWindowController::OnTabBarClick(TabBarButtonType tab) {
  if (tab == TabBarButtonType::Main) return;
  Unsubscribe();
  auto& tabs = ProjectContext::Get<TabBarTabsProvider>();
  if (tab == TabBarButtonType::Me) {
    ScreensAnalytics::SendScreenAction(Id, ScreenAction::me);
    tabs.OnTabClicked(TabBarButtonType::Main, tab, std::string(Id));
  } else if (tab == TabBarButtonType::Statistic) {
    ScreensAnalytics::SendScreenAction(Id, ScreenAction::statistics_tab);
    tabs.OnTabClicked(TabBarButtonType::Main, tab, std::string(Id));
  } else if (tab == TabBarButtonType::DailyChallenge) {
    ProjectContext::Get<base::GlobalSignals>().MainTabChanged.Invoke(tab);
    ScreensAnalytics::SendScreenAction(Id, ScreenAction::dc_tab);
    _openCalendarRequested = true;
  }
  CloseProjectUI();
}

void MainMenuWindowController::CloseProjectUI() {
  Manager().Close<MainMenuWindowController>(false);
}

}  // namespace menu
