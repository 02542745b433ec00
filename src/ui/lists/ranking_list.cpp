#include "ui/lists/ranking_list.h"

#include <algorithm>
#include <stdexcept>

#include "engine/canvas/layout_system.h"
#include "engine/motion/animate.h"
#include "ui/effects/particle_effect.h"

namespace ui {

namespace {
constexpr RowPlace Centred = RowPlace::MiddleRow;
constexpr float FirstScrollTime = 1;
constexpr float CountTimePerPoint = 0.25f;
constexpr float LongestCount = 2;
constexpr float LiftTime = 0.5f;
constexpr float LiftedScale = 1.02f;
constexpr float SlideTime = 1;
// When the rows get their new place numbers, in seconds from the start of the slide.
constexpr float OthersRenumberedAfter = 0.25f;
constexpr float PlayerRenumberedAfter = 0.9f;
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
  if (_lifted) Slide(_slideProgress);
}

// --- rows

// Clamps a place to the current list, which may be shorter than the one that the player last saw.
int RankingList::InList(int rank) const {
  return std::min(rank, _ranking.Count - 1);
}

RankedRow RankingList::RowShownAt(int index) const {
  const int player = _ranking.PlayerRank;
  const int seen = _seenRank < 0 ? player : _seenRank;
  int entry = index;
  if (index == seen) entry = player;
  if (index >= player && index < seen) entry = index + 1;
  if (index > seen && index <= player) entry = index - 1;
  const int rank = _isRenumbered ? entry : index;
  return {.Entry = entry,
          .Rank = rank,
          .IsPlayer = entry == player,
          .IsAbovePlayer = rank + 1 == (_isRenumbered ? player : seen),
          .IsLast = rank + 1 == _ranking.Count};
}

void RankingList::ShowRows(int seenRank) {
  _seenRank = _ranking.PlayerRank < 0 ? -1 : InList(seenRank);
  _isRenumbered = false;
  List().Show({.Count = _ranking.Count,
               .Fill = [this](engine::Node& row, int index) { _ranking.Fill(row, RowShownAt(index)); },
               .Released =
                   [this](engine::Node& row, int) {
                     if (_ranking.Released) _ranking.Released(row);
                   }});
}

void RankingList::TakeEntries(Ranking ranking) {
  // Remove all rows before completing the old animation. Otherwise, the animation would ask the caller to
  // fill the rows with old entries, which the caller no longer has.
  List().Release();
  Finish();
  _ranking = std::move(ranking);
  _ranking.PlayerRank = InList(_ranking.PlayerRank);
}

void RankingList::Show(Ranking ranking, int seenRank) {
  TakeEntries(std::move(ranking));
  ShowRows(seenRank);
  seenRank < 0 ? List().JumpTo(0) : List().JumpTo(InList(seenRank), Centred);
}

void RankingList::Update(Ranking ranking) {
  const int seen = _ranking.PlayerRank;
  const bool isSame = ranking.PlayerRank == seen;
  if (isSame && IsAnimating() && ranking.Count == _ranking.Count) {
    _ranking = std::move(ranking);
    return Refill();
  }
  const bool wasAnimating = IsAnimating();
  TakeEntries(std::move(ranking));
  ShowRows(-1);
  if (!isSame || wasAnimating) ScrollToPlayer({.OldRank = seen});
}

void RankingList::Refill() {
  List().Refill();
  if (_lifted) FillLifted();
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
  if (_seenRank >= 0) ShowRows(-1);
  List().JumpTo(_ranking.PlayerRank, Centred);
}

void RankingList::ScrollToPlayer(const Climb& climb) {
  Finish();
  SetAnimating(true);
  const int player = _ranking.PlayerRank;
  const int seen = player < 0 ? -1 : InList(climb.OldRank);
  if (seen != _seenRank) ShowRows(seen);
  if (seen >= 0 && seen != player) return PlayClimb(climb);
  if (seen >= 0 || List().IsAt(player, Centred)) {
    JumpToPlayer();
    return SetAnimating(false);
  }
  _animation = engine::MakeSequence(*this);
  _animation.Append(List().ScrollTo(player, Centred, FirstScrollTime))
      .AppendInterval(climb.PauseAfterScroll)
      .OnComplete([this] { SetAnimating(false); });
}

void RankingList::PlayClimb(const Climb& climb) {
  List().JumpTo(_seenRank, Centred);
  _lifted = List().MakeLooseRow();
  _liftedShows = RowShownAt(_seenRank);
  Slide(0);
  _animation = engine::MakeSequence(*this);
  AppendCount(climb);
  FillLifted();

  const auto renumberOthers = [this] {
    _isRenumbered = true;
    List().Refill();
  };
  const auto renumberPlayer = [this] {
    _liftedShows.Rank = _ranking.PlayerRank;
    FillLifted();
  };
  engine::Sequence slide = engine::MakeSequence(*this);
  slide.Append(engine::Animate(*this, 0.0f, 1.0f, SlideTime, [this](float progress) { Slide(progress); }))
      .InsertCallback(OthersRenumberedAfter, renumberOthers)
      .InsertCallback(PlayerRenumberedAfter, renumberPlayer);
  _animation.Append(engine::ScaleTo(*_lifted, LiftedScale, LiftTime))
      .Append(slide)
      .Append(engine::ScaleTo(*_lifted, 1, LiftTime))
      .OnComplete([this] { EndClimb(); });
}

void RankingList::AppendCount(const Climb& climb) {
  if (!climb.OldScore || !climb.NewScore || *climb.OldScore < 0) return;
  const int from = *climb.OldScore;
  const int points = *climb.NewScore - from;
  _liftedShows.Score = from;
  const auto show = [this, from, points](float progress) {
    const int score = from + base::RoundToInt(static_cast<double>(points) * progress);
    if (std::exchange(_liftedShows.Score, score) != score) FillLifted();
  };
  const float seconds = std::min(static_cast<float>(std::abs(points)) * CountTimePerPoint, LongestCount);
  _animation.Append(engine::Animate(*this, 0.0f, 1.0f, seconds, show).SetEase(engine::Ease::OutSine));
}

// Calculates the positions of the list, its rows and the lifted row from the same `progress`, so that they
// stay in sync.
void RankingList::Slide(float progress) {
  _slideProgress = progress;
  RecyclingList& list = List();
  const int from = _seenRank;
  const int to = _ranking.PlayerRank;
  const float height = list.LengthOf(from);
  const float offset = base::Lerp(list.OffsetOf(from, Centred), list.OffsetOf(to, Centred), progress);
  list.Displace(to < from ? RecyclingList::Displacement{from, to, from - 1, height * progress}
                          : RecyclingList::Displacement{from, from + 1, to, -height * progress});
  progress > 0 ? list.SetOffset(offset) : list.JumpTo(from, Centred);
  const float start = base::Lerp(list.StartOf(from), list.StartOf(to), progress);
  engine::PlaceChild(*_lifted, engine::Axis::Vertical, start - offset, height);
}

void RankingList::FillLifted() {
  if (List().Count() > 0) _ranking.Fill(*_lifted, _liftedShows);
}

void RankingList::EndClimb() {
  const bool isShown = List().Count() > 0;
  if (isShown && _ranking.PlayerRank < _seenRank && node().IsActive()) {
    if (_particles) {
      _particles->node().SetWorldPosition(_lifted->WorldTransform().Apply(_lifted->LocalRect().Center()));
      _particles->Play();
    }
    Climbed.Invoke(*_lifted);
  }
  if (_lifted) {
    if (_ranking.Released) _ranking.Released(*_lifted);
    _lifted->Destroy();
  }
  if (isShown) {
    ShowRows(-1);
    List().JumpTo(_ranking.PlayerRank, Centred);
  }
  SetAnimating(false);
}

}  // namespace ui
