#include "features/math/screens/grid_math_puzzle_clue.h"

#include "engine/motion/animate.h"

namespace math {

using engine::Ease;

namespace {
constexpr float TileDuration = 0.3f;
constexpr float FlightDuration = TileDuration * 2.5f;
constexpr float DraggedScale = 1.5f;
}  // namespace

void GridMathPuzzleClue::Describe(engine::Fields& fields) {
  fields("cell", _cell);
  fields("dragger", _dragger);
  fields("shadow", _shadow);
  fields("heldShadow", _liftedShadow);
}

void GridMathPuzzleClue::OnRectChanged() {
  for (engine::Image* image : {_shadow.Get(), _liftedShadow.Get()})
    image->SetRadius(node().Size().x * CellMathPuzzle::CornerRadius);
}

void GridMathPuzzleClue::SetEnabled(bool canTap, bool canDrag) {
  _cell->EnabledTap = canTap;
  _dragger->SetEnabled(canDrag);
}

void GridMathPuzzleClue::SetClueState(State state) {
  const bool isInHole = state == State::InHole;
  const bool isHeld = state == State::Held;
  _cell->SetAppearance(isInHole ? CellMathPuzzle::Appearance::Placed : CellMathPuzzle::Appearance::InBank);
  _shadow->node().SetActive(state == State::InBank);
  _liftedShadow->node().SetActive(isHeld);
  _scaleAnimation.Kill();
  _scaleAnimation = engine::ScaleTo(node(), isHeld ? DraggedScale : 1, TileDuration).SetEase(Ease::InOutSine);
}

void GridMathPuzzleClue::SnapTo(const Place& place) {
  _moveAnimation.Kill();
  SetClueState(GetStateAt(place));
  _scaleAnimation.Complete();
  node().SetSize({place.Side, place.Side});
  node().SetLocalPosition(place.Position);
}

void GridMathPuzzleClue::Lift() {
  _moveAnimation.Kill();
  node().SetAsLastSibling();
  SetClueState(State::Held);
}

engine::Sequence& GridMathPuzzleClue::BeginMove(std::function<void()> onArrived) {
  _moveAnimation.Kill();
  _moveAnimation = engine::MakeSequence(*this);
  _moveAnimation.OnComplete(std::move(onArrived));
  return _moveAnimation;
}

void GridMathPuzzleClue::SlideTo(const Place& place, std::function<void()> onArrived) {
  SetClueState(GetStateAt(place));
  BeginMove(std::move(onArrived))
      .Append(engine::SizeTo(node(), {place.Side, place.Side}, TileDuration))
      .Join(engine::MoveLocalTo(node(), place.Position, place.IsHole ? TileDuration : 2 * TileDuration)
                .SetEase(place.IsHole ? Ease::OutExpo : Ease::InOutExpo));
}

void GridMathPuzzleClue::FlyTo(const Place& place, std::function<void()> onArrived) {
  constexpr float LandingStart = FlightDuration * 0.667f;
  constexpr float LandingDuration = FlightDuration * 0.334f;
  Lift();
  BeginMove(std::move(onArrived))
      .Append(engine::MoveLocalTo(node(), place.Position, FlightDuration).SetEase(Ease::InOutExpo))
      .InsertCallback(LandingStart, [this, state = GetStateAt(place)] { SetClueState(state); })
      .Insert(LandingStart, engine::SizeTo(node(), {place.Side, place.Side}, LandingDuration));
}

void GridMathPuzzleClue::AnimateCorrectness(game::Correctness correct) {
  if (correct == game::Correctness::Neutral) return;
  const float scaleChange = 0.15f * static_cast<float>(correct);
  _punchAnimation.Complete();
  _punchAnimation = engine::PunchScale(_cell->Label(), {scaleChange, scaleChange}, TileDuration, 1, 1);
}

}  // namespace math
