#include "menu/main_menu_window.h"

#include "base/terms/window_ids.h"
#include "core/device/screen_utils.h"
#include "core/scene/frames.h"
#include "game/flow/absence/deep_link_helper.h"
#include "game/flow/hooks/feature_games.h"
#include "game/flow/play/open_options.h"
#include "game/flow/start/start_level_controller.h"
#include "menu/banners/banner_controller.h"
#include "menu/features.h"
#include "menu/play_time_text.h"
#include "menu/popups/main_screen_popups.h"
#include "menu/tab_bar_tabs_provider.h"
#include "platform/analytics/screens_analytics.h"
#include "platform/services/app_specific_ab_test_controller.h"
#include "platform/services/vard_static_utils.h"
#include "ui/transitions/vard_transition.h"

namespace menu {

using base::TabBarButtonType;
using core::ProjectContext;
using platform::ScreenAction;
using platform::ScreensAnalytics;

namespace {
constexpr std::string_view MenuScreenId = base::WindowsId::MainMenuWindow;
constexpr int FramesBeforePopups = 10;
}  // namespace

MainMenuWindowController::MainMenuWindowController()
    : _levels(ProjectContext::Get<game::StartLevelController>()),
      _links(ProjectContext::Get<game::DeepLinkHelper>()),
      _tabs(ProjectContext::Get<TabBarTabsProvider>()) {}

void MainMenuWindowController::OnInit() {
  if (BannerController* banners = View().Banners()) banners->Initialize(Manager());
}

void MainMenuWindowController::Open(game::MainMenuWindowSettings settings) {
  ScreensAnalytics::SendScreen(MenuScreenId, settings.From);
  if (!_popupsResolver) InitMainScreenBannerResolver(settings.From);
}

void MainMenuWindowController::InitMainScreenBannerResolver(const std::string& from) {
  _popupsResolver.emplace(Manager(), ResolverType::MainScreen);
  ProjectContext::Get<MainScreenPopups>().AddTo(*_popupsResolver, {Manager(), from, View().Banners()});
}

// --- input

void MainMenuWindowController::OnSubscribe() {
  View().Subscribe({.Start = [this] { StartGame(); },
                    .Continue = [this] { ContinueGame(); },
                    .Awards = [this] { OnAwardsClick(); },
                    .Options = [this] { OnOptionsClick(); },
                    .TabBar = [this](TabBarButtonType tab) { OnTabBarClick(tab); }});
  _links.HandleDeepLinks = true;
}

void MainMenuWindowController::OnUnsubscribe() {
  _links.HandleDeepLinks = false;
}

bool MainMenuWindowController::OnBackKey() {
  platform::DeviceHelper::HideApp();
  return true;
}

// --- showing and hiding

void MainMenuWindowController::OnShow(bool playAnimation, ui::Action onComplete) {
  AbstractWindowController::OnShow(playAnimation, std::move(onComplete));
  if (_popupsResolver) _popupsResolver->SetActive(true);
  ShowAwards();
  _tabs.Show(View().TabBar(), TabBarButtonType::Main);
  ShowSavedGame();
  if (BannerController* banners = View().Banners()) {
    const auto& abTests = ProjectContext::Get<platform::AppSpecificAbTestController>();
    banners->ShowMathPuzzleBanner(abTests.IsMathPuzzleEnabled());
    banners->ShowAllOnce();
  }
  ShowPopupsWhenMenuIsFree();
}

// Is also called when a popup above the menu closes.
void MainMenuWindowController::AfterShow() {
  View().FadeWidgetsAboveStart(1);
}

void MainMenuWindowController::ShowSavedGame() {
  const auto savedLevel = _levels.TryGetSavedProgress();
  View().SetActiveContinueButton(savedLevel.has_value());
  if (savedLevel)
    View().SetContinueButtonText(PlayTimeText(savedLevel->Progress.Data->Statistics.TimePlayed),
                                 savedLevel->Difficulty);
}

void MainMenuWindowController::ShowAwards() {
  View().SetAwardsAvailable(ui::HasWindowFor<AwardsScreenSettings>());
  auto* awardsManager = ProjectContext::GetInstance<IAwardsManager>();
  View().SetUnwatchedAwardsCount(awardsManager ? awardsManager->GetTotalUnwatched() : 0);
  if (awardsManager)
    _awardsSubscription = awardsManager->UnwatchedCountChanged.Subscribe(
        [this, awardsManager] { View().SetUnwatchedAwardsCount(awardsManager->GetTotalUnwatched()); });
}

// Shows popups as soon as no other window covers the menu. If the game was opened by a link, waits until the
// link has been processed, because a popup would block it.
void MainMenuWindowController::ShowPopupsWhenMenuIsFree() {
  const auto showPopupsOrWait = [this] {
    const bool isMenuOnTop = Manager().GetTop() == this;
    const bool isLinkPending = _links.IsStartLinkUnderWay();
    const bool isMenuFree = isMenuOnTop && !isLinkPending;
    if (IsShown() && !isMenuFree) return ShowPopupsWhenMenuIsFree();
    InitAndShowPopups();  // a hidden menu shows none
  };
  core::DelayFrames(showPopupsOrWait, FramesBeforePopups, &View());
}

void MainMenuWindowController::InitAndShowPopups() {
  if (!_popupsResolver) return;
  _popupsResolver->InitPopups();
  if (IsShown()) _popupsResolver->ShowPopup(CallPlacement::Outside);
}

void MainMenuWindowController::OnHide(bool playAnimation, ui::Action onComplete) {
  _awardsSubscription.Dispose();
  if (_popupsResolver) _popupsResolver->SetActive(false);
  AbstractWindowController::OnHide(playAnimation, [this, onComplete = std::move(onComplete)] {
    // Hide the banners only after the menu has faded out, so that the player doesn't see a gap.
    if (BannerController* banners = View().Banners()) banners->HideAll();
    ui::Run(onComplete);
    if (!_openCalendarRequested) return;
    _openCalendarRequested = false;
    if (auto* dailyChallenges = ProjectContext::GetInstance<game::ISudokuDcController>())
      dailyChallenges->OpenCalendar(game::ShowCalendarPlacement::start_screen, std::string(MenuScreenId));
  });
}

void MainMenuWindowController::OnUnload() {
  if (BannerController* banners = View().Banners()) banners->HideAll();
  _popupsResolver.reset();
}

// --- buttons

void MainMenuWindowController::StartGame() {
  ScreensAnalytics::SendScreenAction(MenuScreenId, ScreenAction::new_game);
  // On tablets, the difficulties appear in front of other widgets, and would cover only a part of them.
  // AfterShow() shows these widgets again when the difficulties disappear.
  if (core::ScreenUtils::IsTablet()) View().FadeWidgetsAboveStart(0);
  _levels.StartLevelFromSelector(View().StartButtonRt(), true);
}

void MainMenuWindowController::ContinueGame() {
  ScreensAnalytics::SendScreenAction(MenuScreenId, ScreenAction::continue_game);
  // Ignore further taps while the level is loading.
  if (_levels.TryContinueLevel()) Unsubscribe();
}

void MainMenuWindowController::OnAwardsClick() {
  ScreensAnalytics::SendScreenAction(MenuScreenId, ScreenAction::awards);
  ui::OpenFor(Manager(), AwardsScreenSettings{}, Manager().IsTablet(),
              std::make_shared<ui::VardTransition>(ui::VardTransitionType::Forward,
                                                   ui::VardTransitionDirection::DownToUp));
}

void MainMenuWindowController::OnOptionsClick() {
  ScreensAnalytics::SendScreenAction(MenuScreenId, ScreenAction::options);
  game::OptionsWindowModel model;
  model.From = MenuScreenId;
  model.SendAnalyticsEvent = [](const std::string& from) {
    ScreensAnalytics::SendScreen(MenuScreenId, from);
  };
  game::OpenOptions(Manager(), std::move(model));
}

void MainMenuWindowController::OnTabBarClick(TabBarButtonType tab) {
  if (tab == TabBarButtonType::Main) return;
  Unsubscribe();
  const auto openTab = [this, tab](ScreenAction reportedAction) {
    ScreensAnalytics::SendScreenAction(MenuScreenId, reportedAction);
    _tabs.OnTabClicked(TabBarButtonType::Main, tab, std::string(MenuScreenId));
  };
  if (tab == TabBarButtonType::Me) openTab(ScreenAction::me);
  if (tab == TabBarButtonType::Statistic) openTab(ScreenAction::statistics_tab);
  if (tab == TabBarButtonType::DailyChallenge) {
    ProjectContext::Get<base::GlobalSignals>().MainTabChanged.Invoke(tab);
    ScreensAnalytics::SendScreenAction(MenuScreenId, ScreenAction::dc_tab);
    _openCalendarRequested = true;
  }
  CloseProjectUI();
}

void MainMenuWindowController::CloseProjectUI() {
  Manager().Close<MainMenuWindowController>(false);
}

}  // namespace menu
