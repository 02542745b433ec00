#include "features/tournaments/screens/leaderboards_screen.h"

#include "core/scene/frames.h"
#include "features/tournaments/backend/backend_controller.h"
#include "features/tournaments/screens/ui_controller.h"
#include "ui/transitions/page_transitions.h"
#include "ui/transitions/window_transitions.h"
#include "ui/windows/windows_manager.h"

namespace tournaments {

void LeaderboardsScreen::Describe(engine::Fields& fields) {
  TournamentsScreen::Describe(fields);
  fields("timer", _timer);
  _tabs.Describe(fields);
}

// --- opening and closing

void LeaderboardsScreen::OnInit() {
  TournamentsScreen::OnInit();
  Listen(_tabs.PageTurned, [this] {
    // While the final place is being shown, the routine must continue, because it then opens the finish
    // popup.
    if (!IsShowingFinalPlace()) _updateRoutine.Stop();
  });
}

void LeaderboardsScreen::ShowContent() {
  Tournament().Data.MarkLeaderboardsVisited(Tournament().LeaderboardCount());
  _timer->Start([tournament = _settings.Tournament] { return tournament->TimeLeft(); });
  _tabs.Show(*_controller, _settings.Tournament, IsModal(), [this](int index) { OnTabButton(index); });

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

void LeaderboardsScreen::OnSubscribe() {
  if (IsShowingFinalPlace()) return;
  TournamentsScreen::OnSubscribe();
  if (_action != ActionAfterRequest::None) core::DelayFrames([this] { ContinueAfterFailure(); }, 1, this);
}

void LeaderboardsScreen::HideLogic(ui::Action onComplete) {
  _updateRoutine.Stop();
  _timer->Stop();
  _action = ActionAfterRequest::None;
  _tabs.Close();
  if (_controller && _controller->Data().AvatarController)
    _controller->Data().AvatarController->UnloadUnusedAvatars();
  TournamentsScreen::HideLogic(std::move(onComplete));
}

void LeaderboardsScreen::OnOrientationChanged(ui::VardScreenOrientation orientation) {
  TournamentsScreen::OnOrientationChanged(orientation);
  _tabs.UpdateLayout();
}

void LeaderboardsScreen::OnTabButton(int index) {
  if (IsShowingFinalPlace() || !_tabs.TryOpen(index)) return;
  _analyticsScreen = index == 0 ? PopupType::tr_screen_sum_tab : PopupType::tr_screen_best_tab;
  TournamentsAnalytics::TournamentScreen(Tournament().Name(), _analyticsScreen, _settings.Placement);
  _controller->RequestClickSound();
}

// --- updates from the server, which wait until no row is moving

void LeaderboardsScreen::StartUpdateRoutine(engine::Routine routine) {
  _updateRoutine.Stop();
  _updateRoutine = Start(std::move(routine));
}

void LeaderboardsScreen::OnTournamentUpdated() {
  if (IsShowingFinalPlace()) return;
  _tabs.UpdateBadges();
  if (!_timer->IsRunning())
    _timer->Start([tournament = _settings.Tournament] { return tournament->TimeLeft(); });
  StartUpdateRoutine(RefreshWhenIdle());
}

engine::Routine LeaderboardsScreen::RefreshWhenIdle() {
  while (_tabs.IsAnimating()) co_await engine::NextFrame();
  _tabs.Refresh();
}

void LeaderboardsScreen::ProceedTournamentFinished() {
  if (IsShowingFinalPlace()) return;
  _action = ActionAfterRequest::ShowFinishPopUp;
  _clicks.Clear();
  StartUpdateRoutine(ShowFinalPlaceAndResult());
}

engine::Routine LeaderboardsScreen::ShowFinalPlaceAndResult() {
  if (_tabs.IsOpen()) {
    // Refresh first, because the final leaderboard may have arrived while the player's row was still moving.
    co_await RefreshWhenIdle();
    while (_tabs.IsAnimating()) co_await engine::NextFrame();
    _tabs.ScrollToPlayerAndPause();
  }
  // Another window may cover this one. Wait until it has closed.
  while (_tabs.IsAnimating() || !IsSubscribed()) co_await engine::NextFrame();
  _action = ActionAfterRequest::None;
  _controller->UiController().ShowFinishPopUp();
}

void LeaderboardsScreen::OnRefreshFailed() {
  if (IsShowingFinalPlace()) return;
  _action = ActionAfterRequest::ShowFailPopUp;
  ContinueAfterFailure();
}

void LeaderboardsScreen::ContinueAfterFailure() {
  if (!IsSubscribed()) return;
  if (_action == ActionAfterRequest::Close) {
    _action = ActionAfterRequest::None;
    Manager().Back();
  } else if (_action == ActionAfterRequest::ShowFailPopUp) {
    _action = ActionAfterRequest::Close;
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
