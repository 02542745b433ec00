// The page of one board: its rows, the climb of the player's own, and shadows while it is dragged.
#pragma once

#include "engine/canvas/canvas.h"
#include "features/tournaments/screens/player_entry_view.h"
#include "ui/controls/drag_listener.h"

namespace tournaments {

// What the player saw when they last looked, and what they have now. −1: none.
struct LeaderboardsOpenData {
  int OldRank = -1;
  int OldScore = -1;
  int NewScore = -1;
};

class LeaderboardView final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // ranking, drags, shadows, rank (list)
  void OnCreate() override;

  // The rows stand as they were last seen.
  void Init(PlayerEntryConfig config, int oldRank, const LeaderboardData& board, bool isScoreChangeAnimated);
  void ShowLeaderboard(const LeaderboardsOpenData& data, const LeaderboardData& board);
  void HideLeaderboard();  // a climb jumps to its end
  void OnLeaderboardUpdated(const LeaderboardData& board);
  void ScrollToPlayerAndPause();
  void UpdateTheme() { _ranking->Refill(); }

  bool Animating() const { return _ranking->IsAnimating(); }
  base::Signal<>& OnAnimatingStateChanged() const { return _ranking->AnimatingChanged; }

 private:
  ui::Ranking RankingOf(const LeaderboardData& board);
  void OnVerticalMove();
  void FadeShadows(bool isVisible, float seconds);

  base::Ref<ui::RankingList> _ranking;
  base::Ref<ui::DragListener> _drags;
  base::Ref<engine::OpacityGroup> _shadows;
  std::vector<RankInfo> _ranksInfo;

  PlayerEntryConfig _config;
  bool _animatesScore = false;
  bool _isDragged = false;
  bool _isShadowVisible = false;
  engine::Tween _shadowFade;
  engine::Tween _shadowTimeout;
};

}  // namespace tournaments
