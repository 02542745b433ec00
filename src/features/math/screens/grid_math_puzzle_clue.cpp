#include "features/math/screens/grid_math_puzzle_clue.h"

#include "engine/motion/animate.h"

namespace math {

using engine::Ease;

namespace {
constexpr float TileDuration = 0.3f;
constexpr float FlightDuration = TileDuration * 2.5f;
constexpr float HeldScale = 1.5f;
}  // namespace

void GridMathPuzzleClue::Describe(engine::Fields& fields) {
  fields("cell", _cell);
  fields("dragger", _dragger);
  fields("shadow", _shadow);
  fields("heldShadow", _heldShadow);
  fields("lip", _lip);
}

void GridMathPuzzleClue::OnRectChanged() {
  for (engine::Image* image : {_shadow.Get(), _heldShadow.Get(), _lip.Get()})
    image->SetRadius(node().Size().x * 0.27f);
}

void GridMathPuzzleClue::SetEnabled(bool isTapOn, bool isDragOn) {
  _cell->EnabledTap = isTapOn;
  _dragger->SetEnabled(isDragOn);
}

void GridMathPuzzleClue::SetClueState(bool asBankTile, bool isHeld) {
  _cell->SetLook(asBankTile ? CellMathPuzzle::Look::InBank : CellMathPuzzle::Look::Placed);
  _lip->node().SetActive(asBankTile);
  _shadow->node().SetActive(asBankTile && !isHeld);
  _heldShadow->node().SetActive(isHeld);
  _scaling.Kill();
  _scaling = engine::ScaleTo(node(), isHeld ? HeldScale : 1, TileDuration).SetEase(Ease::InOutSine);
}

void GridMathPuzzleClue::SnapTo(const Place& place) {
  _move.Kill();
  _isMoving = false;
  SetClueState(!place.IsHole, false);
  _scaling.Complete();
  node().SetSize({place.Side, place.Side});
  node().SetLocalPosition(place.Position);
}

void GridMathPuzzleClue::Lift() {
  _move.Kill();
  _isMoving = false;
  node().SetAsLastSibling();
  SetClueState(true, true);
}

void GridMathPuzzleClue::BeginMove() {
  _move.Kill();
  _move = engine::MakeSequence(*this);
  _isMoving = true;
}

void GridMathPuzzleClue::EndMoveWith(std::function<void()> whenThere) {
  _move.OnComplete([this, whenThere = std::move(whenThere)] {
    _isMoving = false;
    whenThere();
  });
}

void GridMathPuzzleClue::SlideTo(const Place& place, std::function<void()> whenThere) {
  BeginMove();
  SetClueState(!place.IsHole, false);
  _move.Append(engine::SizeTo(node(), {place.Side, place.Side}, TileDuration))
      .Join(engine::MoveLocalTo(node(), place.Position, place.IsHole ? TileDuration : 2 * TileDuration)
                .SetEase(place.IsHole ? Ease::OutExpo : Ease::InOutExpo));
  EndMoveWith(std::move(whenThere));
}

void GridMathPuzzleClue::FlyTo(const Place& place, std::function<void()> whenThere) {
  constexpr float Lands = FlightDuration * 0.667f;
  Lift();
  BeginMove();
  _move.Append(engine::MoveLocalTo(node(), place.Position, FlightDuration).SetEase(Ease::InOutExpo))
      .InsertCallback(Lands, [this, place] { SetClueState(!place.IsHole, false); })
      .Insert(Lands, engine::SizeTo(node(), {place.Side, place.Side}, FlightDuration * 0.334f));
  EndMoveWith(std::move(whenThere));
}

void GridMathPuzzleClue::ShowVerdict(game::Correctness correct) {
  if (correct == game::Correctness::Neutral) return;
  const float by = 0.15f * static_cast<float>(correct);
  _punch.Complete();
  _punch = engine::PunchScale(_cell->Label(), {by, by}, TileDuration, 1, 1);
}

}  // namespace math
