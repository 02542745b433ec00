#include "features/tournaments/screens/leaderboard_tabs.h"

#include <algorithm>

#include "base/text.h"
#include "core/scene/frames.h"
#include "engine/canvas/layout_system.h"
#include "features/tournaments/screens/ui_controller.h"
#include "ui/texts/localization_controller.h"
#include "ui/texts/localization_extension.h"

namespace tournaments {

void LeaderboardTabs::Describe(engine::Fields& fields) {
  fields("pager", _pager);
  fields("page", _pageTemplate);
  fields("layout", _layout);
}

void LeaderboardTabs::Show(TournamentsController& controller, SharedTournament tournament,
                           bool isScoreChangeAnimated, std::function<void(int)> onButton) {
  _controller = controller;
  _tournament = std::move(tournament);
  _isScoreChangeAnimated = isScoreChangeAnimated;
  _pager->canSwipe = controller.Settings().UseSwipeForLeaderboards;
  CreateButtons(std::move(onButton));
  CreatePages();
  OpenPage(0);
  _whileOpen.Listen(_pager->PageChangeStarted, [this](int page) { OnPageChangeStarted(page); });
}

void LeaderboardTabs::Close() {
  _whileOpen.Clear();
  _tournament = nullptr;
}

void LeaderboardTabs::CreateButtons(std::function<void(int)> onButton) {
  _layout->ConfigureView(_tournament->LeaderboardCount() > 1);
  ui::SegmentedControlsSetup setup{.OnClick = std::move(onButton)};
  for (int boardIndex = 0; boardIndex < _tournament->LeaderboardCount(); ++boardIndex)
    setup.Segments.push_back(
        {ui::GetLocalization(*ui::LocalizationController::Instance(),
                             base::Format("tournaments_leaderboards_tab_{0}", boardIndex)),
         {}});
  _layout->SegmentedControls().Init(std::move(setup));
}

void LeaderboardTabs::CreatePages() {
  _pager->Content().DestroyChildren();
  _pages.clear();
  for (int boardIndex = 0; boardIndex < _tournament->LeaderboardCount(); ++boardIndex) {
    _pages.emplace_back(_pageTemplate.Make<LeaderboardView>(_pager->Content()));
    _pages.back()->node().SetName("board_" + std::to_string(boardIndex));
    _whileOpen.Listen(_pages.back()->OnAnimatingStateChanged(),
                      [this] { _controller->UiController().EnableAutorotation(!IsAnimating()); });
  }
  _pager->Remeasure();
  _pager->JumpToPage(0);
  // The pages need their final size before they are filled, because rows are centred and long names are
  // shortened.
  engine::LayoutNow(_window.node());

  // Filling all leaderboards takes too long for one frame. OpenPage() fills the first one, which is visible.
  _filledPages = 0;
  const auto fillHiddenPages = [this] {
    if (IsOpen()) FillFirstPages(std::ssize(_pages));
  };
  constexpr int FramesForVisiblePage = 2;
  core::DelayFrames(fillHiddenPages, FramesForVisiblePage, &_window);
}

void LeaderboardTabs::FillFirstPages(int count) {
  const TournamentsInitializationData& gameServices = _controller->Data();
  while (_filledPages < std::min(count, _tournament->LeaderboardCount())) {
    const int boardIndex = _filledPages++;
    const LeaderboardData& leaderboard = _tournament->Leaderboards()[boardIndex];
    const PlayerEntryConfig rowConfig{
        .Trophies = _tournament->AvailableTrophies(leaderboard.type),
        .AvatarController = gameServices.AvatarController,
        .PlayerHasName = !gameServices.AppStateSender.GetAuthUserInfo().name.empty(),
        .UsesSpecialIcon = _controller->Settings().UseSpecialIconOnPlayers};
    _pages[boardIndex]->Init(rowConfig, _tournament->Data.SeenRank(boardIndex), leaderboard,
                             _isScoreChangeAnimated);
  }
}

bool LeaderboardTabs::TryOpen(int index) {
  if (!IsOpen() || index == _openPage || index >= std::ssize(_pages)) return false;
  _pager->GoToPage(index);
  return true;
}

void LeaderboardTabs::OnPageChangeStarted(int index) {
  if (index == _openPage) return;
  _layout->SegmentedControls().SelectControl(index);
  _pages[_openPage]->HideLeaderboard();
  OpenPage(index);
  PageTurned.Invoke();
}

void LeaderboardTabs::OpenPage(int index) {
  FillFirstPages(index + 1);
  _openPage = index;
  _pages[index]->ShowLeaderboard({.OldRank = _tournament->Data.SeenRank(index),
                                  .OldScore = _tournament->Data.SeenScore(index),
                                  .NewScore = _tournament->GetPlayerScore(index)},
                                 _tournament->Leaderboards()[index]);
  OnPageSeen();
}

void LeaderboardTabs::Refresh() {
  _pages[_openPage]->OnLeaderboardUpdated(_tournament->Leaderboards()[_openPage]);
  OnPageSeen();
}

void LeaderboardTabs::OnPageSeen() {
  _tournament->OnLeaderboardVisited(_openPage);
  UpdateBadges();
}

void LeaderboardTabs::UpdateBadges() {
  for (int boardIndex = 0; boardIndex < _tournament->LeaderboardCount(); ++boardIndex) {
    const bool hasBadge = boardIndex != _openPage && _tournament->LeaderboardProgressDiffers(boardIndex);
    _layout->SegmentedControls().SetControlsItemCount(boardIndex, hasBadge ? 1 : 0);
  }
}

void LeaderboardTabs::UpdateTheme() {
  for (int boardIndex = 0; boardIndex < _filledPages; ++boardIndex) _pages[boardIndex]->UpdateTheme();
}

bool LeaderboardTabs::IsAnimating() const {
  return std::ranges::any_of(_pages, [](const auto& page) { return page && page->Animating(); });
}

}  // namespace tournaments
