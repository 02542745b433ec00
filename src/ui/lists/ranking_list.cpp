#include "ui/lists/ranking_list.h"

#include <algorithm>
#include <stdexcept>

#include "engine/canvas/layout_system.h"
#include "engine/motion/animate.h"
#include "ui/effects/particle_effect.h"

namespace ui {

namespace {
constexpr RowAlignment PlayerAlignment = RowAlignment::NearCentre;
constexpr int CurrentPlace = -1;  // passed to ShowRowsWithPlayerAt instead of an old place
constexpr float FirstScrollDuration = 1;
constexpr float CountUpSecondsPerPoint = 0.25f;
constexpr float MaximumCountUpDuration = 2;
constexpr float LiftDuration = 0.5f;
constexpr float FloatingRowScale = 1.02f;
constexpr float SlideDuration = 1;
// When the rows get their new place numbers, in seconds from the start of the slide.
constexpr float OtherRowsRenumberDelay = 0.25f;
constexpr float PlayerRowRenumberDelay = 0.9f;
}  // namespace

void RankingList::Describe(engine::Fields& fields) {
  fields.Optional("particles", _particles);
}

RecyclingList& RankingList::List() const {
  if (auto* list = node().Get<RecyclingList>()) return *list;
  throw std::logic_error("RankingList needs a RecyclingList on the same node: " + node().Path());
}

void RankingList::OnDisable() {
  if (!node().IsDestroyed()) Finish();
}

void RankingList::OnRectChanged() {
  if (_floatingRow) ApplySlideProgress(_floatingRow->progress);
}

// --- rows

// Clamps a place to the current list, which may be shorter than the one that the player last saw.
int RankingList::ClampPlace(int place) const {
  return std::min(place, _rows.Count - 1);
}

// Returns the player's place in the order in which the rows are shown.
int RankingList::GetShownPlayerPlace() const {
  return _lastSeenPlace < 0 ? _rows.PlayerPlace : _lastSeenPlace;
}

// Returns the index of the entry that the row shows. The entries are in their new order, but the rows may
// still show the old one. In the old order, each entry that the player has passed is one row higher or lower
// than in the new one.
int RankingList::GetEntryShownInRow(int rowIndex) const {
  const int newPlace = _rows.PlayerPlace;
  const int shownPlace = GetShownPlayerPlace();
  if (rowIndex == shownPlace) return newPlace;
  const bool willMoveDown = newPlace <= rowIndex && rowIndex < shownPlace;
  const bool willMoveUp = shownPlace < rowIndex && rowIndex <= newPlace;
  if (willMoveDown) return rowIndex + 1;
  if (willMoveUp) return rowIndex - 1;
  return rowIndex;
}

// The entries are already in their new order. The rows keep the old order until the animation has ended.
LeaderboardRow RankingList::MakeRowData(int rowIndex) const {
  const int entryIndex = GetEntryShownInRow(rowIndex);
  const int placeInOldOrder = rowIndex;
  const int placeInNewOrder = entryIndex;
  const bool showsNewPlaces = _floatingRow && _floatingRow->areOthersRenumbered;
  const int place = showsNewPlaces ? placeInNewOrder : placeInOldOrder;
  const int playerPlace = showsNewPlaces ? _rows.PlayerPlace : GetShownPlayerPlace();
  return {.EntryIndex = entryIndex,
          .Place = place,
          .IsPlayer = entryIndex == _rows.PlayerPlace,
          .IsAbovePlayer = place + 1 == playerPlace,
          .IsLast = place + 1 == _rows.Count};
}

// Shows the rows in the order that they had when the player was at `lastSeenPlace`.
void RankingList::ShowRowsWithPlayerAt(int lastSeenPlace) {
  _lastSeenPlace = _rows.PlayerPlace < 0 ? -1 : ClampPlace(lastSeenPlace);
  List().Show({.Count = _rows.Count,
               .Fill = [this](engine::Node& row, int index) { _rows.Fill(row, MakeRowData(index)); },
               .OnRowReleased =
                   [this](engine::Node& row, int) {
                     if (_rows.OnRowReleased) _rows.OnRowReleased(row);
                   },
               .FitsRows = true});
}

void RankingList::ReplaceRows(LeaderboardRows rows) {
  // Remove all rows before completing the old animation. Otherwise, the animation would ask the caller to
  // fill rows with old entries.
  List().Release();
  Finish();
  _rows = std::move(rows);
  _rows.PlayerPlace = ClampPlace(_rows.PlayerPlace);
}

void RankingList::Show(LeaderboardRows rows, int lastSeenPlace) {
  ReplaceRows(std::move(rows));
  ShowRowsWithPlayerAt(lastSeenPlace);
  lastSeenPlace < 0 ? List().JumpTo(0) : List().JumpTo(ClampPlace(lastSeenPlace), PlayerAlignment);
}

void RankingList::Update(LeaderboardRows rows) {
  const int oldPlace = _rows.PlayerPlace;
  const bool hasPlaceChanged = rows.PlayerPlace != oldPlace;
  const bool wasAnimating = IsAnimating();
  const bool canAnimationContinue = wasAnimating && !hasPlaceChanged && rows.Count == _rows.Count;
  if (canAnimationContinue) {
    _rows = std::move(rows);
    return Refill();
  }
  ReplaceRows(std::move(rows));
  ShowRowsWithPlayerAt(CurrentPlace);
  if (hasPlaceChanged || wasAnimating) ScrollToPlayer({.OldPlace = oldPlace});
}

void RankingList::Refill() {
  List().Refill();
  if (_floatingRow) RefillFloatingRow();
}

// --- moves

void RankingList::SetAnimating(bool isAnimating) {
  _isAnimating = isAnimating;
  List().Scroll().SetEnabled(!isAnimating);
  AnimatingChanged.Invoke();
}

void RankingList::Finish() {
  _animation.Complete();
}

void RankingList::JumpToPlayer() {
  Finish();
  if (_lastSeenPlace >= 0) ShowRowsWithPlayerAt(CurrentPlace);
  List().JumpTo(_rows.PlayerPlace, PlayerAlignment);
}

void RankingList::ScrollToPlayer(const PlaceChange& change) {
  Finish();
  SetAnimating(true);
  const int playerPlace = _rows.PlayerPlace;
  const int oldPlace = playerPlace < 0 ? -1 : ClampPlace(change.OldPlace);
  const bool hasOldPlace = oldPlace >= 0;
  if (oldPlace != _lastSeenPlace) ShowRowsWithPlayerAt(oldPlace);
  const bool hasPlaceChanged = hasOldPlace && oldPlace != playerPlace;
  if (hasPlaceChanged) return AnimatePlaceChange(change);
  const bool needsScrolling = !hasOldPlace && !List().IsScrolledTo(playerPlace, PlayerAlignment);
  if (!needsScrolling) {
    JumpToPlayer();
    return SetAnimating(false);
  }
  _animation = engine::MakeSequence(*this);
  _animation.Append(List().ScrollTo(playerPlace, PlayerAlignment, FirstScrollDuration))
      .AppendInterval(change.PauseAfterScroll)
      .OnComplete([this] { SetAnimating(false); });
}

void RankingList::AnimatePlaceChange(const PlaceChange& change) {
  List().JumpTo(_lastSeenPlace, PlayerAlignment);
  _floatingRow = FloatingRow{.node = List().CreateFloatingRow(), .data = MakeRowData(_lastSeenPlace)};
  ApplySlideProgress(0);
  _animation = engine::MakeSequence(*this);
  AppendScoreCountUp(change);
  RefillFloatingRow();
  _animation.Append(engine::ScaleTo(*_floatingRow->node, FloatingRowScale, LiftDuration))
      .Append(MakeSlideAnimation())
      .Append(engine::ScaleTo(*_floatingRow->node, 1, LiftDuration))
      .OnComplete([this] { OnPlaceChangeEnded(); });
}

engine::Sequence RankingList::MakeSlideAnimation() {
  const auto slideRows = [this](float progress) { ApplySlideProgress(progress); };
  const auto renumberOtherRows = [this] {
    _floatingRow->areOthersRenumbered = true;
    List().Refill();
  };
  const auto renumberPlayerRow = [this] {
    _floatingRow->data.Place = _rows.PlayerPlace;
    RefillFloatingRow();
  };
  engine::Sequence slideAnimation = engine::MakeSequence(*this);
  slideAnimation.Append(engine::Animate(*this, 0.0f, 1.0f, SlideDuration, slideRows))
      .InsertCallback(OtherRowsRenumberDelay, renumberOtherRows)
      .InsertCallback(PlayerRowRenumberDelay, renumberPlayerRow);
  return slideAnimation;
}

void RankingList::AppendScoreCountUp(const PlaceChange& change) {
  if (!change.OldScore || !change.NewScore || *change.OldScore < 0) return;
  const int oldScore = *change.OldScore;
  const int scoreDifference = *change.NewScore - oldScore;
  _floatingRow->data.Score = oldScore;
  const auto showScore = [this, oldScore, scoreDifference](float progress) {
    const int score = oldScore + base::RoundToInt(static_cast<double>(scoreDifference) * progress);
    if (_floatingRow->data.Score == score) return;
    _floatingRow->data.Score = score;
    RefillFloatingRow();
  };
  const float duration = std::min(static_cast<float>(std::abs(scoreDifference)) * CountUpSecondsPerPoint,
                                  MaximumCountUpDuration);
  _animation.Append(engine::Animate(*this, 0.0f, 1.0f, duration, showScore).SetEase(engine::Ease::OutSine));
}

// Shifts the rows between the player's old and new places, to make room for the player's row.
void RankingList::ShiftRowsPassedByPlayer(float progress) {
  const int oldPlace = _lastSeenPlace;
  const int newPlace = _rows.PlayerPlace;
  const float distance = List().RowLength(oldPlace) * progress;
  const bool isClimbing = newPlace < oldPlace;
  if (isClimbing)
    List().ShiftRows({.HiddenRow = oldPlace, .First = newPlace, .Last = oldPlace - 1, .Distance = distance});
  else
    List().ShiftRows({.HiddenRow = oldPlace, .First = oldPlace + 1, .Last = newPlace, .Distance = -distance});
}

// Positions the list, its rows and the lifted row for the same `progress`, so that they stay in sync.
void RankingList::ApplySlideProgress(float progress) {
  _floatingRow->progress = progress;
  RecyclingList& list = List();
  const int oldPlace = _lastSeenPlace;
  const int newPlace = _rows.PlayerPlace;
  const float scrollOffset = base::Lerp(list.OffsetToShow(oldPlace, PlayerAlignment),
                                        list.OffsetToShow(newPlace, PlayerAlignment), progress);
  ShiftRowsPassedByPlayer(progress);
  const bool isSliding = progress > 0;
  if (isSliding)
    list.SetScrollOffset(scrollOffset);
  else
    list.JumpTo(oldPlace, PlayerAlignment);  // also keeps the row in place if the view is resized
  const float playerRowStart = base::Lerp(list.RowStart(oldPlace), list.RowStart(newPlace), progress);
  engine::PlaceChild(*_floatingRow->node, engine::Axis::Vertical, playerRowStart - scrollOffset,
                     list.RowLength(oldPlace));
}

void RankingList::RefillFloatingRow() {
  if (List().Count() > 0) _rows.Fill(*_floatingRow->node, _floatingRow->data);
}

void RankingList::CelebrateClimb() {
  if (_particles) {
    const engine::Node& row = *_floatingRow->node;
    _particles->node().SetWorldPosition(row.WorldTransform().Apply(row.LocalRect().Center()));
    _particles->Play();
  }
  PlayerClimbed.Invoke(*_floatingRow->node);
}

void RankingList::RemoveFloatingRow() {
  if (!_floatingRow) return;
  if (_rows.OnRowReleased) _rows.OnRowReleased(*_floatingRow->node);
  _floatingRow->node->Destroy();
  _floatingRow.reset();
}

void RankingList::OnPlaceChangeEnded() {
  const bool hasRows = List().Count() > 0;
  const bool hasClimbed = _rows.PlayerPlace < _lastSeenPlace;
  if (hasRows && hasClimbed && node().IsActive()) CelebrateClimb();
  RemoveFloatingRow();
  if (hasRows) {
    ShowRowsWithPlayerAt(CurrentPlace);
    List().JumpTo(_rows.PlayerPlace, PlayerAlignment);
  }
  SetAnimating(false);
}

}  // namespace ui
