// A leaderboard that animates the player's row when the player's place has changed. The row lifts out of the
// list, slides from the place at which the player last saw it to the new one, changes its number and settles.
// Meanwhile, the rows between the two places move out of its way.
//
//   _ranking->Show({.Count = count, .PlayerRank = now, .Fill = …}, seenRank);
//   _ranking->ScrollToPlayer({.OldRank = seenRank});
//
// It needs a RecyclingList with one kind of row on the same node. The entries of the caller are always in the
// new order. In this class, a rank is a place in the leaderboard. It starts with 0, and −1 means that there
// is none.
#pragma once

#include <functional>
#include <optional>

#include "ui/lists/recycling_list.h"

namespace ui {

class ParticleEffect;

struct RankedRow {
  int Entry = 0;  // the index of the entry whose name and score the row shows
  int Rank = 0;   // the place whose number and medal the row currently shows
  bool IsPlayer = false;
  bool IsAbovePlayer = false;  // directly above the player's row; such rows may need no separator
  bool IsLast = false;
  std::optional<int> Score;  // shown instead of the entry's score while it is counted up
};

struct Ranking {
  int Count = 0;
  int PlayerRank = -1;
  std::function<void(engine::Node& row, const RankedRow& shown)> Fill;
  std::function<void(engine::Node& row)> Released;  // optional
};

struct Climb {
  // −1 if the player hasn't seen the leaderboard yet. Then the list only scrolls to the player.
  int OldRank = -1;
  // If both are set, the score is counted up before the row lifts.
  std::optional<int> OldScore;
  std::optional<int> NewScore;
  // If the list only scrolls, IsAnimating stays true for this number of seconds afterwards.
  float PauseAfterScroll = 0;
};

class RankingList final : public engine::Component {
 public:
  // Fields: particles (optional; played at the player's row after it has climbed).
  void Describe(engine::Fields& fields) override;
  void OnDisable() override;
  void OnRectChanged() override;

  // With `seenRank`, shows the rows in the order that the player last saw, centred on the player's row.
  // Without it, shows the top of the list in the current order.
  void Show(Ranking ranking, int seenRank = -1);
  // Replaces the entries. If the player's place has changed, also plays the animation.
  void Update(Ranking ranking);
  void ScrollToPlayer(const Climb& climb);
  void JumpToPlayer();
  void Finish();  // completes the current animation immediately
  void Refill();

  // During an animation, the player can't scroll.
  bool IsAnimating() const { return _isAnimating; }
  base::Signal<> AnimatingChanged;
  base::Signal<engine::Node&> Climbed;  // the player's row has reached a better place

  RecyclingList& List() const;

 private:
  int InList(int rank) const;
  RankedRow RowShownAt(int index) const;
  void TakeEntries(Ranking ranking);
  void ShowRows(int seenRank);
  void SetAnimating(bool isAnimating);
  void PlayClimb(const Climb& climb);
  void AppendCount(const Climb& climb);
  void Slide(float progress);
  void FillLifted();
  void EndClimb();

  base::Ref<ParticleEffect> _particles;

  Ranking _ranking;
  // The index at which the player's row stands in the old order, or −1 if the list shows the current order.
  int _seenRank = -1;
  // The rows still stand in the old order but already show their new places.
  bool _isRenumbered = false;
  base::Ref<engine::Node> _lifted;
  RankedRow _liftedShows;
  float _slideProgress = 0;
  engine::Sequence _animation;
  bool _isAnimating = false;
};

}  // namespace ui
