#include "features/math/screens/grid_math_puzzle_clue.h"

#include "engine/motion/animate.h"

namespace math {

using engine::Ease;

namespace {
constexpr float TileDuration = 0.3f;
constexpr float FlightDuration = TileDuration * 2.5f;
constexpr float DraggedScale = 1.5f;

// Arguments for SetClueState.
constexpr bool InBank = true;
constexpr bool Held = true;
constexpr bool Released = false;
}  // namespace

void GridMathPuzzleClue::Describe(engine::Fields& fields) {
  fields("cell", _cell);
  fields("dragger", _dragger);
  fields("shadow", _shadow);
  fields("heldShadow", _liftedShadow);
  fields("lip", _bottomEdge);
}

void GridMathPuzzleClue::OnRectChanged() {
  for (engine::Image* image : {_shadow.Get(), _liftedShadow.Get(), _bottomEdge.Get()})
    image->SetRadius(node().Size().x * CellMathPuzzle::TileCornerRadius);
}

void GridMathPuzzleClue::SetEnabled(bool canTap, bool canDrag) {
  _cell->EnabledTap = canTap;
  _dragger->SetEnabled(canDrag);
}

void GridMathPuzzleClue::SetClueState(bool isInBank, bool isHeld) {
  _cell->SetAppearance(isInBank ? CellMathPuzzle::Appearance::InBank : CellMathPuzzle::Appearance::Placed);
  _bottomEdge->node().SetActive(isInBank);
  _shadow->node().SetActive(isInBank && !isHeld);
  _liftedShadow->node().SetActive(isHeld);
  _scaleAnimation.Kill();
  _scaleAnimation = engine::ScaleTo(node(), isHeld ? DraggedScale : 1, TileDuration).SetEase(Ease::InOutSine);
}

void GridMathPuzzleClue::SnapTo(const Place& place) {
  _moveAnimation.Kill();
  _isMoving = false;
  SetClueState(!place.IsHole, Released);
  _scaleAnimation.Complete();
  node().SetSize({place.Side, place.Side});
  node().SetLocalPosition(place.Position);
}

void GridMathPuzzleClue::Lift() {
  _moveAnimation.Kill();
  _isMoving = false;
  node().SetAsLastSibling();
  SetClueState(InBank, Held);
}

void GridMathPuzzleClue::BeginMove() {
  _moveAnimation.Kill();
  _moveAnimation = engine::MakeSequence(*this);
  _isMoving = true;
}

void GridMathPuzzleClue::SetMoveCallback(std::function<void()> onArrived) {
  _moveAnimation.OnComplete([this, onArrived = std::move(onArrived)] {
    _isMoving = false;
    onArrived();
  });
}

void GridMathPuzzleClue::SlideTo(const Place& place, std::function<void()> onArrived) {
  BeginMove();
  SetClueState(!place.IsHole, Released);
  _moveAnimation.Append(engine::SizeTo(node(), {place.Side, place.Side}, TileDuration))
      .Join(engine::MoveLocalTo(node(), place.Position, place.IsHole ? TileDuration : 2 * TileDuration)
                .SetEase(place.IsHole ? Ease::OutExpo : Ease::InOutExpo));
  SetMoveCallback(std::move(onArrived));
}

void GridMathPuzzleClue::FlyTo(const Place& place, std::function<void()> onArrived) {
  constexpr float LandingStart = FlightDuration * 0.667f;
  constexpr float LandingDuration = FlightDuration * 0.334f;
  const bool landsInBank = !place.IsHole;
  Lift();
  BeginMove();
  _moveAnimation.Append(engine::MoveLocalTo(node(), place.Position, FlightDuration).SetEase(Ease::InOutExpo))
      .InsertCallback(LandingStart, [this, landsInBank] { SetClueState(landsInBank, Released); })
      .Insert(LandingStart, engine::SizeTo(node(), {place.Side, place.Side}, LandingDuration));
  SetMoveCallback(std::move(onArrived));
}

void GridMathPuzzleClue::AnimateCorrectness(game::Correctness correct) {
  if (correct == game::Correctness::Neutral) return;
  const float scaleChange = 0.15f * static_cast<float>(correct);
  _punchAnimation.Complete();
  _punchAnimation = engine::PunchScale(_cell->Label(), {scaleChange, scaleChange}, TileDuration, 1, 1);
}

}  // namespace math
