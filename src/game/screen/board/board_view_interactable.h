// Turns touches on the game area into taps on cells.
//
// If the board can't be magnified, a cell is tapped as soon as it is touched. Sliding the finger then taps
// each cell that it reaches. One touch can enter notes into many cells, but a digit into only one.
//
// If the board can be magnified, a cell is tapped when the finger is lifted without having moved far. If
// several fingers touch the board, only the last one to be lifted can tap a cell.
#pragma once

#include "base/scope.h"
#include "game/screen/board/board_view_zoomable.h"

namespace game {

class BoardViewInteractable : public BoardViewZoomable {
 public:
  static constexpr float ClickTolerance = 0.4f;  // inches; the longest movement that still counts as a tap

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
  void SetCurrentCell(Cell* cell);
  void TapCurrentCell();
  void WaitForTap(engine::Pointer& pointer);
  bool IsProbablyPalm(const engine::Pointer& newTouch) const;
  void OnPointerDown(engine::Pointer& pointer);
  void OnPointerMove(engine::Pointer& pointer);
  void OnPointerUp(const engine::Pointer* pointer);
  bool WasDragged(const engine::Pointer& releasedPointer) const;
  Cell* FindCell(const engine::Pointer& pointer);

  bool _isInteractive = false;
  int _pointerId = -1;           // id of the pointer that pressed last
  base::Ref<Cell> _currentCell;  // the cell that this pointer pressed or has slid to; null if there is none

  // Only for boards that can't be magnified:
  double _cellReachedTime = 0;  // when the pointer reached `_currentCell`, in seconds
  bool _hasUsedDigit = false;   // whether the current touch has already entered or chosen a digit

  // Only for boards that can be magnified:
  int _touchesCount = 0;       // how many fingers are on the board
  bool _canSelectCell = true;  // whether a cell is selected when the finger is lifted

  base::Scope _touchSubscriptions;
};

}  // namespace game
