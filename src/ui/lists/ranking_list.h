// A leaderboard that animates the player's climb or fall. If the player's place has changed since the last
// visit, the player's row lifts out of the list and slides to its new place.
//
//   _rows->Show({.Count = count, .PlayerPlace = now, .Fill = …}, lastSeenPlace);
//   _rows->ScrollToPlayer({.OldPlace = lastSeenPlace});
//
// It needs a RecyclingList with a single row template on the same node. Places start at 0 in this class, and
// −1 means no place.
#pragma once

#include <functional>
#include <optional>

#include "ui/lists/recycling_list.h"

namespace ui {

class ParticleEffect;

struct LeaderboardRow {
  int EntryIndex = 0;  // the index of the entry that the row shows
  int Place = 0;       // the place that the row currently shows
  bool IsPlayer = false;
  bool IsAbovePlayer = false;  // directly above the player's row; such rows may need no separator
  bool IsLast = false;
  std::optional<int> Score;  // replaces the entry's score during the count-up animation
};

struct LeaderboardRows {
  int Count = 0;
  int PlayerPlace = -1;
  std::function<void(engine::Node& row, const LeaderboardRow& rowData)> Fill;
  std::function<void(engine::Node& row)> OnRowReleased;  // optional
};

struct PlaceChange {
  // The place that the player last saw. If it is −1, for example on the first visit, the list just scrolls to
  // the player's row.
  int OldPlace = -1;
  // If both scores are set, the player's row counts from the old to the new score before it starts to move.
  std::optional<int> OldScore;
  std::optional<int> NewScore;
  // If the list only scrolls, IsAnimating stays true for this many seconds afterwards.
  float PauseAfterScroll = 0;
};

class RankingList final : public engine::Component {
 public:
  // Fields: particles (optional; played at the player's row after it has climbed)
  void Describe(engine::Fields& fields) override;
  void OnDisable() override;
  void OnRectChanged() override;

  // With `lastSeenPlace`, shows the rows in the order that the player last saw, centred on the player's row.
  // Without it, shows the top of the list in the current order.
  void Show(LeaderboardRows rows, int lastSeenPlace = -1);
  // Replaces the entries, and plays the animation if the player's place has changed.
  void Update(LeaderboardRows rows);
  void ScrollToPlayer(const PlaceChange& change);
  void JumpToPlayer();
  void Finish();  // completes the current animation immediately
  void Refill();

  // True while an animation is running. The player can't scroll during this time.
  bool IsAnimating() const { return _isAnimating; }
  base::Signal<> AnimatingChanged;
  base::Signal<engine::Node&> PlayerClimbed;  // raised when the player's row has reached a better place

  RecyclingList& List() const;

 private:
  int ClampPlace(int place) const;
  int GetShownPlayerPlace() const;
  int GetEntryShownInRow(int rowIndex) const;
  LeaderboardRow MakeRowData(int rowIndex) const;
  void ReplaceRows(LeaderboardRows rows);
  void ShowRowsWithPlayerAt(int lastSeenPlace);
  void SetAnimating(bool isAnimating);
  void AnimatePlaceChange(const PlaceChange& change);
  void AppendScoreCountUp(const PlaceChange& change);
  engine::Sequence MakeSlideAnimation();
  void ShiftRowsPassedByPlayer(float progress);
  void ApplySlideProgress(float progress);
  void RefillFloatingRow();
  void CelebrateClimb();
  void RemoveFloatingRow();
  void OnPlaceChangeEnded();

  base::Ref<ParticleEffect> _particles;

  LeaderboardRows _rows;
  // The player's old place while the rows are still in their old order, otherwise −1.
  int _lastSeenPlace = -1;
  // The player's row while it slides to its new place.
  struct FloatingRow {
    base::Ref<engine::Node> node;
    LeaderboardRow data;
    float progress = 0;  // 0 at the old place, 1 at the new one
    // Whether the other rows already show their new numbers, although they are still in their old order.
    bool areOthersRenumbered = false;
  };
  std::optional<FloatingRow> _floatingRow;
  engine::Sequence _animation;
  bool _isAnimating = false;
};

}  // namespace ui
