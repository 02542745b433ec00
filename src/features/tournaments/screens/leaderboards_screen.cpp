#include "features/tournaments/screens/leaderboards_screen.h"

#include <algorithm>

#include "base/text.h"
#include "core/scene/frames.h"
#include "engine/canvas/layout_system.h"
#include "features/tournaments/backend/backend_controller.h"
#include "features/tournaments/screens/ui_controller.h"
#include "ui/texts/localization_controller.h"
#include "ui/texts/localization_extension.h"
#include "ui/transitions/page_transitions.h"
#include "ui/transitions/window_transitions.h"
#include "ui/windows/windows_manager.h"

namespace tournaments {

void LeaderboardsScreen::Describe(engine::Fields& fields) {
  TournamentsScreen::Describe(fields);
  fields("timer", _timer);
  fields("pager", _pager);
  fields("page", _pageTemplate);
  fields("layout", _layout);
}

// --- opening and closing

void LeaderboardsScreen::OnInit() {
  TournamentsScreen::OnInit();
  _pager->canSwipe = _controller->Settings().UseSwipeForLeaderboards;
  Listen(_pager->Swiped, [this](int page, int) {
    constexpr bool isPagerAlreadyThere = true;
    TryOpenTab(page, isPagerAlreadyThere);
  });
}

void LeaderboardsScreen::ShowContent() {
  Tournament().Data.MarkLeaderboardsVisited(Tournament().LeaderboardCount());
  _timer->Start([tournament = _settings.Tournament] { return tournament->TimeLeft(); });
  ConfigureTabs();
  ConfigurePages();
  OpenTab(0);

  const bool hasTabs = Tournament().LeaderboardCount() > 1;
  _analyticsScreen = hasTabs ? PopupType::tr_screen_sum_tab : PopupType::tr_screen;
  TournamentsAnalytics::TournamentScreen(Tournament().Name(), _analyticsScreen, _settings.Placement);
  if (!_settings.SendRequest) return;
  // Only handle a failed request here. After a successful one, OnTournamentUpdated is called.
  _whileShown.Own(
      _controller->BackendController().RequestTournamentInfo(RequestReason::click, [this](bool isSuccess) {
        if (!isSuccess) OnRefreshFailed();
      }));
}

void LeaderboardsScreen::ConfigureTabs() {
  const bool hasTabs = Tournament().LeaderboardCount() > 1;
  _layout->ConfigureView(hasTabs);
  ui::SegmentedControlsSetup setup{.OnClick = [this](int index) { OnTabButton(index); }};
  for (int boardIndex = 0; boardIndex < Tournament().LeaderboardCount(); ++boardIndex)
    setup.Segments.push_back(
        {ui::GetLocalization(*ui::LocalizationController::Instance(),
                             base::Format("tournaments_leaderboards_tab_{0}", boardIndex)),
         {}});
  _layout->SegmentedControls().Init(std::move(setup));
}

void LeaderboardsScreen::CreatePages() {
  _pager->Content().DestroyChildren();
  _pages.clear();
  for (int boardIndex = 0; boardIndex < Tournament().LeaderboardCount(); ++boardIndex) {
    _pages.emplace_back(_pageTemplate.Make<LeaderboardView>(_pager->Content()));
    _pages.back()->node().SetName("board_" + std::to_string(boardIndex));
    _whileShown.Listen(_pages.back()->OnAnimatingStateChanged(),
                       [this] { _controller->UiController().EnableAutorotation(!IsAnimating()); });
  }
}

void LeaderboardsScreen::ConfigurePages() {
  CreatePages();
  _pager->Remeasure();
  _pager->JumpToPage(0);
  // The pages need their final size before they are filled, because rows are centred and long names are
  // shortened.
  engine::LayoutNow(node());

  // Filling all leaderboards takes too long for one frame. OpenTab() fills the first one, which is visible.
  _filledPages = 0;
  const auto fillHiddenPages = [this] {
    if (IsWindowOpen()) FillFirstPages(std::ssize(_pages));
  };
  constexpr int FramesForVisiblePage = 2;
  core::DelayFrames(fillHiddenPages, FramesForVisiblePage, this);
}

void LeaderboardsScreen::FillFirstPages(int count) {
  const TournamentsInitializationData& gameServices = _controller->Data();
  while (_filledPages < std::min(count, Tournament().LeaderboardCount())) {
    const int boardIndex = _filledPages++;
    const LeaderboardData& leaderboard = Tournament().Leaderboards()[boardIndex];
    const PlayerEntryConfig rowConfig{
        .Trophies = Tournament().AvailableTrophies(leaderboard.type),
        .AvatarController = gameServices.AvatarController,
        .PlayerHasName = !gameServices.AppStateSender.GetAuthUserInfo().name.empty(),
        .UsesSpecialIcon = _controller->Settings().UseSpecialIconOnPlayers};
    _pages[boardIndex]->Init(rowConfig, Tournament().Data.SeenRank(boardIndex), leaderboard, IsModal());
  }
}

void LeaderboardsScreen::OnSubscribe() {
  if (_isShowingFinalPlace) return;
  TournamentsScreen::OnSubscribe();
  if (_actionAfterFailure != ActionAfterFailure::None)
    core::DelayFrames([this] { ContinueAfterFailure(); }, 1, this);
}

void LeaderboardsScreen::HideLogic(ui::Action onComplete) {
  _updateRoutine.Stop();
  _timer->Stop();
  _actionAfterFailure = ActionAfterFailure::None;
  _isShowingFinalPlace = false;
  _openTab = NoTab;
  if (_controller && _controller->Data().AvatarController)
    _controller->Data().AvatarController->UnloadUnusedAvatars();
  TournamentsScreen::HideLogic(std::move(onComplete));
}

void LeaderboardsScreen::OnOrientationChanged(ui::VardScreenOrientation orientation) {
  TournamentsScreen::OnOrientationChanged(orientation);
  _layout->ConfigureView(_pages.size() > 1);
}

void LeaderboardsScreen::OnThemeChanged() {
  for (int boardIndex = 0; boardIndex < _filledPages; ++boardIndex) _pages[boardIndex]->UpdateTheme();
}

// --- tabs

void LeaderboardsScreen::OnTabButton(int index) {
  if (_isShowingFinalPlace) return;
  constexpr bool isPagerAlreadyThere = false;
  const bool isOpened = TryOpenTab(index, isPagerAlreadyThere);
  if (!isOpened) return;
  _analyticsScreen = index == 0 ? PopupType::tr_screen_sum_tab : PopupType::tr_screen_best_tab;
  TournamentsAnalytics::TournamentScreen(Tournament().Name(), _analyticsScreen, _settings.Placement);
  _controller->RequestClickSound();
}

bool LeaderboardsScreen::TryOpenTab(int index, bool isPagerAlreadyThere) {
  if (!IsWindowOpen() || index == _openTab || index >= std::ssize(_pages)) return false;
  // While the final place is being shown, the routine must continue, because it then opens the finish popup.
  if (!_isShowingFinalPlace) _updateRoutine.Stop();
  _layout->SegmentedControls().SelectControl(index);
  if (!isPagerAlreadyThere) _pager->GoToPage(index);
  _pages[_openTab]->HideLeaderboard();
  OpenTab(index);
  return true;
}

void LeaderboardsScreen::OpenTab(int index) {
  FillFirstPages(index + 1);
  _openTab = index;
  const TournamentEvent& tournament = Tournament();
  _pages[index]->ShowLeaderboard({.OldRank = tournament.Data.SeenRank(index),
                                  .OldScore = tournament.Data.SeenScore(index),
                                  .NewScore = tournament.GetPlayerScore(index)},
                                 tournament.Leaderboards()[index]);
  OnTabOpened();
}

void LeaderboardsScreen::OnTabOpened() {
  Tournament().OnLeaderboardVisited(_openTab);
  UpdateBadges();
}

void LeaderboardsScreen::UpdateBadges() {
  for (int boardIndex = 0; boardIndex < Tournament().LeaderboardCount(); ++boardIndex) {
    const bool hasBadge = boardIndex != _openTab && Tournament().LeaderboardProgressDiffers(boardIndex);
    _layout->SegmentedControls().SetControlsItemCount(boardIndex, hasBadge ? 1 : 0);
  }
}

// --- updates from the server, which wait until no row is moving

bool LeaderboardsScreen::IsAnimating() const {
  return std::ranges::any_of(_pages, [](const auto& page) { return page && page->Animating(); });
}

void LeaderboardsScreen::StartUpdateRoutine(engine::Routine routine) {
  _updateRoutine.Stop();
  _updateRoutine = Start(std::move(routine));
}

void LeaderboardsScreen::OnTournamentUpdated() {
  if (_isShowingFinalPlace) return;
  UpdateBadges();
  if (!_timer->IsRunning())
    _timer->Start([tournament = _settings.Tournament] { return tournament->TimeLeft(); });
  StartUpdateRoutine(RefreshWhenIdle());
}

engine::Routine LeaderboardsScreen::RefreshWhenIdle() {
  while (IsAnimating()) co_await engine::NextFrame();
  _pages[_openTab]->OnLeaderboardUpdated(Tournament().Leaderboards()[_openTab]);
  OnTabOpened();
}

void LeaderboardsScreen::ProceedTournamentFinished() {
  if (_isShowingFinalPlace) return;
  _isShowingFinalPlace = true;
  _actionAfterFailure = ActionAfterFailure::None;
  _clicks.Clear();
  StartUpdateRoutine(ShowFinalPlaceAndResult());
}

engine::Routine LeaderboardsScreen::ShowFinalPlaceAndResult() {
  if (IsWindowOpen()) {
    // Refresh first, because the final leaderboard may have arrived while the player's row was still moving.
    co_await RefreshWhenIdle();
    while (IsAnimating()) co_await engine::NextFrame();
    _pages[_openTab]->ScrollToPlayerAndPause();
  }
  // Another window may cover this one. Wait until it has closed.
  while (IsAnimating() || !IsSubscribed()) co_await engine::NextFrame();
  _isShowingFinalPlace = false;
  _controller->UiController().ShowFinishPopUp();
}

void LeaderboardsScreen::OnRefreshFailed() {
  if (_isShowingFinalPlace) return;
  _actionAfterFailure = ActionAfterFailure::ShowFailPopUp;
  ContinueAfterFailure();
}

// Handles a failed update. Shows an alert as soon as this window is on top, and closes this window after the
// player has closed the alert.
void LeaderboardsScreen::ContinueAfterFailure() {
  if (!IsSubscribed()) return;
  const ActionAfterFailure action = std::exchange(_actionAfterFailure, ActionAfterFailure::None);
  if (action == ActionAfterFailure::Close) {
    Manager().Back();
  } else if (action == ActionAfterFailure::ShowFailPopUp) {
    _actionAfterFailure = ActionAfterFailure::Close;
    _controller->UiController().ShowPopUp(PopUpType::LeaderboardUpdateFail);
  }
}

// --- the window that the win screen opens

void TournamentsLeaderboardsModalScreenController::Describe(engine::Fields& fields) {
  LeaderboardsScreen::Describe(fields);
  fields.Optional("background", _background);
}

void TournamentsLeaderboardsModalScreenController::OnSubscribe() {
  LeaderboardsScreen::OnSubscribe();
  OnClick(_background, [this] { OnBackButtonLogic(); });
}

void TournamentsLeaderboardsModalScreenController::OnBackButtonLogic() {
  constexpr float ClosingSeconds = 0.4f;
  ReportScreenAction(CloseAction::done);
  if (Manager().IsTablet())
    Manager().Back(ui::MakePageTransition(Manager(), ui::PageChange::CloseAllPages));
  else
    Manager().Back(
        std::make_shared<ui::WindowSwipeTransitionBack>(ui::ESwipeAnimationType::DownUp, ClosingSeconds));
}

}  // namespace tournaments
