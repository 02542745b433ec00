#include "features/tournaments/screens/leaderboard_view.h"

#include "engine/controls/scroll_view.h"
#include "engine/motion/animate.h"
#include "ui/lists/recycling_list.h"

namespace tournaments {

namespace {

constexpr float ShadowFadeTime = 0.25f;
constexpr float ShadowDuration = 1;  // seconds after the last movement
constexpr float PauseOnLastPlace = 1;

}  // namespace

void LeaderboardView::Describe(engine::Fields& fields) {
  fields("ranking", _ranking);
  fields("drags", _drags);
  fields("shadows", _shadows);
  fields("rank", _ranksInfo);
}

void LeaderboardView::OnCreate() {
  Listen(_drags->DragStarted, [this](engine::Pointer&) { _isDragged = true; });
  Listen(_drags->DragEnded, [this](engine::Pointer&) { _isDragged = false; });
  Listen(_ranking->List().Scroll().Moved, [this](base::Vec2) {
    if (_isDragged && !Animating()) OnVerticalMove();
  });
}

// The rows use their own copy of the entries, because a response may replace the tournament's leaderboard
// while a row is moving.
ui::LeaderboardRows LeaderboardView::RankingOf(const LeaderboardData& board) {
  const auto fill = [this, users = board.data](engine::Node& row, const ui::LeaderboardRow& shown) {
    const bool isLifted = row.Parent() != &_ranking->List().Scroll().Content();
    if (auto* view = row.Get<LeaderboardPlayerEntryView>())
      view->Show(_config, users.at(shown.EntryIndex), shown, isLifted);
  };
  const auto release = [](engine::Node& row) {
    if (auto* view = row.Get<LeaderboardPlayerEntryView>()) view->Release();
  };
  return {static_cast<int>(board.data.size()), board.PlayerRank(), fill, release};
}

void LeaderboardView::Init(PlayerEntryConfig config, int oldRank, const LeaderboardData& board,
                           bool isScoreChangeAnimated) {
  _config = std::move(config);
  _config.RanksInfo = _ranksInfo;
  _animatesScore = isScoreChangeAnimated;
  _ranking->Show(RankingOf(board), oldRank);
}

void LeaderboardView::ShowLeaderboard(const LeaderboardsOpenData& data, const LeaderboardData& board) {
  _ranking->Show(RankingOf(board), data.OldRank);
  ui::PlaceChange climb{.OldPlace = data.OldRank};
  if (_animatesScore) {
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

void LeaderboardView::OnLeaderboardUpdated(const LeaderboardData& board) {
  _ranking->Update(RankingOf(board));
}

void LeaderboardView::ScrollToPlayerAndPause() {
  _ranking->ScrollToPlayer({.PauseAfterScroll = PauseOnLastPlace});
}

void LeaderboardView::OnVerticalMove() {
  FadeShadows(true, ShadowFadeTime);
  _shadowTimeout.Kill();
  _shadowTimeout = After(ShadowDuration, [this] { FadeShadows(false, ShadowFadeTime); });
}

void LeaderboardView::FadeShadows(bool isVisible, float seconds) {
  if (std::exchange(_isShadowVisible, isVisible) == isVisible) return;
  _shadowFade.Kill();
  _shadowFade = engine::FadeTo(*_shadows, isVisible ? 1.0f : 0.0f, seconds);
}

}  // namespace tournaments
