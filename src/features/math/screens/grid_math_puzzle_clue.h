// A number tile as it is seen: raised in the bank, lifted while it is held or flies, flat in a hole. Where it
// belongs is for the grid to say.
#pragma once

#include "features/math/screens/cell_math_puzzle.h"
#include "features/math/screens/draggable_element.h"

namespace math {

class GridMathPuzzleClue final : public engine::Component {
 public:
  struct Place {
    base::Vec2 Position;  // in the units of its parent
    float Side = 0;
    bool IsHole = false;
  };

  void Describe(engine::Fields& fields) override;  // cell, dragger, shadow, heldShadow, lip
  void OnRectChanged() override;

  CellMathPuzzle& Cell() const { return *_cell; }
  DraggableElement& Dragger() const { return *_dragger; }
  void SetEnabled(bool isTapOn, bool isDragOn);

  // Each takes the place of a move under way, whose `whenThere` is then not called.
  void SnapTo(const Place& place);
  void SlideTo(const Place& place, std::function<void()> whenThere);  // after it was let go or pushed out
  void FlyTo(const Place& place, std::function<void()> whenThere);    // after a tap
  void Lift();
  bool IsMoving() const { return _isMoving; }

  void ShowVerdict(game::Correctness correct);  // its number swells or shrinks for a moment
  base::Signal<> PlacedByDrag;

 private:
  void SetClueState(bool asBankTile, bool isHeld);
  void BeginMove();
  void EndMoveWith(std::function<void()> whenThere);

  base::Ref<CellMathPuzzle> _cell;
  base::Ref<DraggableElement> _dragger;
  base::Ref<engine::Image> _shadow;
  base::Ref<engine::Image> _heldShadow;
  base::Ref<engine::Image> _lip;
  engine::Sequence _move;
  engine::Tween _scaling;
  engine::Tween _punch;
  bool _isMoving = false;
};

}  // namespace math
