// A table of players in which the player's own row climbs or falls from the place at which they last saw it:
// it lifts out of the list, slides while the rows between make room, takes its new number and settles.
//
//   _ranking->Show({.Count = count, .PlayerRank = now, .Fill = …}, seenRank);
//   _ranking->ScrollToPlayer({.OldRank = seenRank});
//
// It stands beside a RecyclingList with one kind of row. The owner's entries stay in their true order
// throughout; ranks count from 0, and −1 is none.
#pragma once

#include <functional>
#include <optional>

#include "ui/lists/recycling_list.h"

namespace ui {

class ParticleEffect;

struct RankedRow {
  int Entry = 0;  // whose name and score it shows: an index into the true order
  int Rank = 0;   // the number and medal that it shows now
  bool IsPlayer = false;
  bool IsAbovePlayer = false;  // for the line below it
  bool IsLast = false;
  std::optional<int> Score;  // instead of the entry's, while it is counted up
};

struct Ranking {
  int Count = 0;
  int PlayerRank = -1;
  std::function<void(engine::Node& row, const RankedRow& shown)> Fill;
  std::function<void(engine::Node& row)> Released;  // may be left out
};

struct Climb {
  int OldRank = -1;  // none: a first visit, which only scrolls to the player
  // With both, the score is counted up before the row lifts.
  std::optional<int> OldScore;
  std::optional<int> NewScore;
  float PauseAfterScroll = 0;  // of a first visit; the list counts as animating meanwhile
};

class RankingList final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // particles (moved to a row that climbed; may be left out)
  void OnDisable() override;
  void OnRectChanged() override;

  // With a seen rank in the order of that time and centred on it; without one from the top.
  void Show(Ranking ranking, int seenRank = -1);
  // Fresh entries. Scrolls only when the player's rank is another one now, and then climbs there.
  void Update(Ranking ranking);
  void ScrollToPlayer(const Climb& climb);
  void JumpToPlayer();
  void Finish();  // what is under way jumps to its end
  void Refill();

  // The player can't scroll meanwhile.
  bool IsAnimating() const { return _isAnimating; }
  base::Signal<> AnimatingChanged;
  base::Signal<engine::Node&> Climbed;  // the player's row has settled on a better rank

  RecyclingList& List() const;

 private:
  int InList(int rank) const;
  RankedRow RowShownAt(int index) const;
  void TakeEntries(Ranking ranking);
  void ShowRows(int seenRank);
  void SetAnimating(bool isAnimating);
  void PlayClimb(const Climb& climb);
  void AppendCount(const Climb& climb);
  void Slide(float way);
  void FillLifted();
  void EndClimb();

  base::Ref<ParticleEffect> _particles;

  Ranking _ranking;
  int _seenRank = -1;          // where the player's row stands in the list; else the true order
  bool _isRenumbered = false;  // the rows show their new ranks in the old order
  base::Ref<engine::Node> _lifted;
  RankedRow _liftedShows;
  float _slidWay = 0;
  engine::Sequence _animation;
  bool _isAnimating = false;
};

}  // namespace ui
