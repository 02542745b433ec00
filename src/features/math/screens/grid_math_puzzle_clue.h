// A number tile, which casts a shadow until it is placed in the grid.
#pragma once

#include "features/math/screens/cell_math_puzzle.h"
#include "features/math/screens/draggable_element.h"

namespace math {

class GridMathPuzzleClue final : public engine::Component {
 public:
  struct Place {
    base::Vec2 Position;  // relative to the parent node
    float Side = 0;
    bool IsHole = false;
  };

  void Describe(engine::Fields& fields) override;  // Fields: cell, dragger, shadow, heldShadow
  void OnRectChanged() override;

  CellMathPuzzle& Cell() const { return *_cell; }
  DraggableElement& Dragger() const { return *_dragger; }
  void SetEnabled(bool canTap, bool canDrag);

  // SnapTo(), SlideTo(), FlyTo() and Lift() cancel the current movement without calling its `onArrived`.
  void SnapTo(const Place& place);
  // Moves a tile that the player has dropped, or one that another tile has pushed out of its hole.
  void SlideTo(const Place& place, std::function<void()> onArrived);
  // Moves a tile that the player has tapped.
  void FlyTo(const Place& place, std::function<void()> onArrived);
  void Lift();
  bool IsMoving() const { return _moveAnimation.IsActive(); }

  // Makes the number grow for a moment if it is right, or shrink if it is wrong.
  void AnimateCorrectness(game::Correctness correct);
  base::Signal<> PlacedByDrag;

 private:
  enum class State { InBank, Held, InHole };
  static State GetStateAt(const Place& place) { return place.IsHole ? State::InHole : State::InBank; }
  void SetClueState(State state);
  engine::Sequence& BeginMove(std::function<void()> onArrived);

  base::Ref<CellMathPuzzle> _cell;
  base::Ref<DraggableElement> _dragger;
  base::Ref<engine::Image> _shadow;
  base::Ref<engine::Image> _liftedShadow;
  engine::Sequence _moveAnimation;
  engine::Tween _scaleAnimation;
  engine::Tween _punchAnimation;
};

}  // namespace math
