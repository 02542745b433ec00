#include "features/tournaments/screens/leaderboards_screen.h"

#include <algorithm>

#include "base/text.h"
#include "core/scene/frames.h"
#include "engine/canvas/layout_system.h"
#include "features/tournaments/backend/backend_controller.h"
#include "features/tournaments/screens/ui_controller.h"
#include "ui/texts/localization_controller.h"
#include "ui/texts/localization_extension.h"
#include "ui/views/page_transitions.h"
#include "ui/windows/window_transitions.h"
#include "ui/windows/windows_manager.h"

namespace tournaments {

void LeaderboardsScreen::Describe(engine::Fields& fields) {
  TournamentsScreen::Describe(fields);
  fields("timer", _timer);
  fields("pager", _pager);
  fields("page", _page);
  fields("layout", _layout);
}

// --- opening and closing

void LeaderboardsScreen::OnInit() {
  TournamentsScreen::OnInit();
  _pager->canSwipe = _controller->Settings().UseSwipeForLeaderboards;
  Listen(_pager->Swiped, [this](int page, int) { TryOpenTab(page, /*isAlreadyOpened*/ true); });
}

void LeaderboardsScreen::Fill() {
  Tournament().Data.SetVisitedLeaderboards(Tournament().BoardsCount());
  _timer->Start([tournament = _settings.Tournament] { return tournament->TimeLeft(); });
  ConfigureTabs();
  ConfigurePages();
  OpenTab(0);

  _analyticsScreen = Tournament().BoardsCount() == 1 ? PopupType::tr_screen : PopupType::tr_screen_sum_tab;
  TournamentsAnalytics::TournamentScreen(Tournament().Name(), _analyticsScreen, _settings.Placement);
  if (!_settings.SendRequest) return;
  // Only handle a failed request here. After a successful one, OnTournamentUpdated is called.
  _whileShown.Own(
      _controller->BackendController().RequestTournamentInfo(RequestReason::click, [this](bool isSuccess) {
        if (!isSuccess) OnRefreshFailed();
      }));
}

void LeaderboardsScreen::ConfigureTabs() {
  _layout->ConfigureView(Tournament().BoardsCount() > 1);
  ui::SegmentedControlsSetup setup{.OnClick = [this](int index) { OnTabButton(index); }};
  for (int board = 0; board < Tournament().BoardsCount(); ++board)
    setup.Segments.push_back({ui::GetLocalization(*ui::LocalizationController::Instance(),
                                                  base::Format("tournaments_leaderboards_tab_{0}", board)),
                              {}});
  _layout->SegmentedControls().Init(std::move(setup));
}

void LeaderboardsScreen::ConfigurePages() {
  _pager->Content().DestroyChildren();
  _pages.clear();
  for (int board = 0; board < Tournament().BoardsCount(); ++board) {
    _pages.emplace_back(_page.Make<LeaderboardView>(_pager->Content()));
    _pages.back()->node().SetName("board_" + std::to_string(board));
    _whileShown.Listen(_pages.back()->OnAnimatingStateChanged(),
                       [this] { _controller->UiController().EnableAutorotation(!IsAnimating()); });
  }
  _pager->Remeasure();
  _pager->JumpToPage(0);
  // The pages need their final size before they are filled, because rows are centred and long names are cut.
  engine::LayoutNow(node());

  // Filling all leaderboards takes too long for one frame. Only the first is visible, so fill the others
  // later.
  _filledPages = 0;
  const auto fillTheRest = [this] {
    if (_lastTab >= 0) FillPages(std::ssize(_pages));
  };
  core::DelayFrames(fillTheRest, 2, this);
}

void LeaderboardsScreen::FillPages(int count) {
  const TournamentsInitializationData& host = _controller->Data();
  while (_filledPages < std::min(count, Tournament().BoardsCount())) {
    const int board = _filledPages++;
    const LeaderboardData& data = Tournament().Leaderboards()[board];
    _pages[board]->Init({Tournament().AvailableTrophies(data.type),
                         {},
                         host.AvatarController,
                         !host.AppStateSender.GetAuthUserInfo().name.empty(),
                         _controller->Settings().UseSpecialIconOnPlayers},
                        Tournament().Data.SeenRank(board), data, IsModal());
  }
}

void LeaderboardsScreen::OnSubscribe() {
  if (_isFinishing) return;
  TournamentsScreen::OnSubscribe();
  if (_action != ActionAfterRequest::None) core::DelayFrames([this] { ContinueAfterFailure(); }, 1, this);
}

void LeaderboardsScreen::HideLogic(ui::Action onComplete) {
  _waiting.Stop();
  _timer->Stop();
  _action = ActionAfterRequest::None;
  _isFinishing = false;
  _lastTab = -1;
  if (_controller && _controller->Data().AvatarController)
    _controller->Data().AvatarController->UnloadUnusedAvatars();
  TournamentsScreen::HideLogic(std::move(onComplete));
}

void LeaderboardsScreen::OnOrientationChanged(ui::VardScreenOrientation orientation) {
  TournamentsScreen::OnOrientationChanged(orientation);
  _layout->ConfigureView(_pages.size() > 1);
}

void LeaderboardsScreen::OnThemeChanged() {
  for (int board = 0; board < _filledPages; ++board) _pages[board]->UpdateTheme();
}

// --- tabs

void LeaderboardsScreen::OnTabButton(int index) {
  if (_isFinishing || !TryOpenTab(index, /*isAlreadyOpened*/ false)) return;
  _analyticsScreen = index == 0 ? PopupType::tr_screen_sum_tab : PopupType::tr_screen_best_tab;
  TournamentsAnalytics::TournamentScreen(Tournament().Name(), _analyticsScreen, _settings.Placement);
  _controller->RequestClickSound();
}

bool LeaderboardsScreen::TryOpenTab(int index, bool isAlreadyOpened) {
  if (_lastTab < 0 || index == _lastTab || index >= std::ssize(_pages)) return false;
  if (!_isFinishing) _waiting.Stop();
  _layout->SegmentedControls().SelectControl(index);
  if (!isAlreadyOpened) _pager->GoToPage(index);
  _pages[_lastTab]->HideLeaderboard();
  OpenTab(index);
  return true;
}

void LeaderboardsScreen::OpenTab(int index) {
  FillPages(index + 1);
  _lastTab = index;
  const TournamentEvent& tournament = Tournament();
  _pages[index]->ShowLeaderboard(
      {tournament.Data.SeenRank(index), tournament.Data.SeenScore(index), tournament.GetPlayerScore(index)},
      tournament.Leaderboards()[index]);
  OnTabOpened();
}

void LeaderboardsScreen::OnTabOpened() {
  Tournament().OnLeaderboardVisited(_lastTab);
  UpdateBadges();
}

void LeaderboardsScreen::UpdateBadges() {
  for (int board = 0; board < Tournament().BoardsCount(); ++board)
    _layout->SegmentedControls().SetControlsItemCount(
        board, board != _lastTab && Tournament().LeaderboardProgressDiffers(board));
}

// --- updates from the server, which wait until no row is moving

bool LeaderboardsScreen::IsAnimating() const {
  return std::ranges::any_of(_pages, [](const auto& page) { return page && page->Animating(); });
}

void LeaderboardsScreen::WaitWith(engine::Routine routine) {
  _waiting.Stop();
  _waiting = Start(std::move(routine));
}

void LeaderboardsScreen::OnTournamentUpdated() {
  if (_isFinishing) return;
  UpdateBadges();
  if (!_timer->IsRunning())
    _timer->Start([tournament = _settings.Tournament] { return tournament->TimeLeft(); });
  WaitWith(Refresh());
}

engine::Routine LeaderboardsScreen::Refresh() {
  while (IsAnimating()) co_await engine::NextFrame();
  _pages[_lastTab]->OnLeaderboardUpdated(Tournament().Leaderboards()[_lastTab]);
  OnTabOpened();
}

void LeaderboardsScreen::ProceedTournamentFinished() {
  if (std::exchange(_isFinishing, true)) return;
  _action = ActionAfterRequest::None;
  _clicks.Clear();
  WaitWith(Finish());
}

engine::Routine LeaderboardsScreen::Finish() {
  if (_lastTab >= 0) {
    // Refresh first, because the final leaderboard may have arrived while the player's row was still moving.
    co_await Refresh();
    while (IsAnimating()) co_await engine::NextFrame();
    _pages[_lastTab]->ScrollToPlayerAndPause();
  }
  while (IsAnimating() || !IsSubscribed()) co_await engine::NextFrame();
  _isFinishing = false;
  _controller->UiController().ShowFinishPopUp();
}

void LeaderboardsScreen::OnRefreshFailed() {
  if (_isFinishing) return;
  _action = ActionAfterRequest::ShowFailPopUp;
  ContinueAfterFailure();
}

// Handles a failed update. Shows an alert as soon as this window is on top. When the player closes the alert,
// closes this window, too.
void LeaderboardsScreen::ContinueAfterFailure() {
  if (!IsSubscribed()) return;
  const ActionAfterRequest action = std::exchange(_action, ActionAfterRequest::None);
  if (action == ActionAfterRequest::Close) {
    Manager().Back();
  } else if (action == ActionAfterRequest::ShowFailPopUp) {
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
  constexpr float ClosingTime = 0.4f;
  Report(CloseAction::done);
  Manager().Back(Manager().IsTablet() ? ui::MakePageTransition(Manager(), ui::PageChange::CloseAllPages)
                                      : std::make_shared<ui::WindowSwipeTransitionBack>(
                                            ui::ESwipeAnimationType::DownUp, ClosingTime));
}

}  // namespace tournaments
