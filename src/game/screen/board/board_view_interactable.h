// Turns fingers on the game area into taps on cells. A board that can't be magnified selects on the press and
// every cell that the finger slides to, but a chosen digit goes only to the first; on one that can, a tap
// counts when the last finger is lifted over the cell that it pressed and has hardly moved, or when another
// one presses a key within a second.
#pragma once

#include "base/scope.h"
#include "game/screen/board/board_view_zoomable.h"

namespace game {

class BoardViewInteractable : public BoardViewZoomable {
 public:
  static constexpr float ClickTolerance = 0.4f;  // inches

  void Initialize(BoardModel& model) override;
  void UnInitialize() override;

  bool IsInteractive() const override { return _isInteractive; }
  void SetIsInteractive(bool isInteractive) override { _isInteractive = isInteractive; }
  void SetIsPaused(bool isPaused) override;

  void OnEnable() override { ResetTouches(); }
  void OnDisable() override { ResetTouches(); }
  void OnFocus(bool) override { ResetTouches(); }

 private:
  void ResetTouches();
  void ReachCell(Cell* cell);
  void TapCurrentCell();
  bool IsPalm(const engine::Pointer& pointer) const;
  void OnPointerDown(engine::Pointer& pointer);
  void OnPointerMove(engine::Pointer& pointer);
  void OnPointerUp(const engine::Pointer* pointer);
  bool MaySelect(const engine::Pointer& pointer);
  Cell* FindCell(const engine::Pointer& pointer) const;

  int _finger = -1;            // whose press is the present one
  base::Ref<Cell> _curCell;    // under it
  double _reachedAt = 0;       // when it came there
  bool _hasUsedDigit = false;  // the present press has written a digit or chosen one
  int _touchesCount = 0;
  bool _canSelectCell = true;
  bool _isInteractive = false;
  base::Scope _fingers;
};

}  // namespace game
