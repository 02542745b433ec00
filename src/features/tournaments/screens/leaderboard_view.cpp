#include "features/tournaments/screens/leaderboard_view.h"

#include "engine/controls/scroll_view.h"
#include "engine/motion/animate.h"
#include "ui/lists/recycling_list.h"

namespace tournaments {

namespace {

constexpr float ShadowFadeSeconds = 0.25f;
constexpr float ShadowVisibleSeconds = 1;  // after the last movement
constexpr float PauseAfterScrollSeconds = 1;

}  // namespace

void LeaderboardView::Describe(engine::Fields& fields) {
  fields("ranking", _ranking);
  fields("drags", _dragListener);
  fields("shadows", _shadows);
  fields("rank", _ranksInfo);
}

void LeaderboardView::OnCreate() {
  Listen(_dragListener->DragStarted, [this](engine::Pointer&) { _isDragged = true; });
  Listen(_dragListener->DragEnded, [this](engine::Pointer&) { _isDragged = false; });
  Listen(_ranking->List().Scroll().Moved, [this](base::Vec2) {
    if (_isDragged && !Animating()) ShowShadowsBriefly();
  });
}

// The rows use their own copy of the entries, because a response may replace the tournament's leaderboard
// while a row is moving.
ui::LeaderboardRows LeaderboardView::MakeRows(const LeaderboardData& leaderboard) {
  const auto fillRow = [this, users = leaderboard.data](engine::Node& row,
                                                        const ui::LeaderboardRow& rankedRow) {
    const bool isFloating = row.Parent() != &_ranking->List().Scroll().Content();
    if (auto* view = row.Get<LeaderboardPlayerEntryView>())
      view->Show(_config, users.at(rankedRow.EntryIndex), rankedRow, isFloating);
  };
  const auto releaseRow = [](engine::Node& row) {
    if (auto* view = row.Get<LeaderboardPlayerEntryView>()) view->Release();
  };
  return {static_cast<int>(leaderboard.data.size()), leaderboard.PlayerRank(), fillRow, releaseRow};
}

void LeaderboardView::Init(PlayerEntryConfig config, int oldRank, const LeaderboardData& leaderboard,
                           bool isScoreChangeAnimated) {
  _config = std::move(config);
  _config.RanksInfo = _ranksInfo;
  _isScoreChangeAnimated = isScoreChangeAnimated;
  _ranking->Show(MakeRows(leaderboard), oldRank);
}

void LeaderboardView::ShowLeaderboard(const LeaderboardsOpenData& data, const LeaderboardData& leaderboard) {
  _ranking->Show(MakeRows(leaderboard), data.OldRank);
  ui::PlaceChange climb{.OldPlace = data.OldRank};
  if (_isScoreChangeAnimated) {
    climb.OldScore = data.OldScore;
    climb.NewScore = data.NewScore;
  }
  _ranking->ScrollToPlayer(climb);
}

void LeaderboardView::HideLeaderboard() {
  _ranking->Finish();
  _ranking->List().Scroll().Stop();
  _shadowTimeout.Kill();
  _shadowFade.Kill();
  _isShadowVisible = false;
  _shadows->SetAlpha(0);
}

void LeaderboardView::OnLeaderboardUpdated(const LeaderboardData& leaderboard) {
  _ranking->Update(MakeRows(leaderboard));
}

void LeaderboardView::ScrollToPlayerAndPause() {
  _ranking->ScrollToPlayer({.PauseAfterScroll = PauseAfterScrollSeconds});
}

void LeaderboardView::ShowShadowsBriefly() {
  FadeShadows(true);
  _shadowTimeout.Kill();
  _shadowTimeout = After(ShadowVisibleSeconds, [this] { FadeShadows(false); });
}

void LeaderboardView::FadeShadows(bool isVisible) {
  if (isVisible == _isShadowVisible) return;
  _isShadowVisible = isVisible;
  _shadowFade.Kill();
  _shadowFade = engine::FadeTo(*_shadows, isVisible ? 1.0f : 0.0f, ShadowFadeSeconds);
}

}  // namespace tournaments
