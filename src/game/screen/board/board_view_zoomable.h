// Fits the board into the game area of its window and keeps its lines as wide as they look best at any size.
// On phones, boards of more than 15 digits can be magnified with two fingers: the content moves and grows
// behind the game area, whose edge then has a thin frame.
#pragma once

#include "engine/draw/mask.h"
#include "game/screen/board/board_view_base.h"
#include "game/screen/board/i_board_window.h"
#include "game/screen/board/zoomed_cell_controller.h"

namespace game {

class BoardViewZoomable : public BoardViewBase {
 public:
  // scalableContainer, visiblePart, frame, zoomedCell, boldLineWidth, tabletBoldLineWidth, thinLineWidth,
  // frameWidth
  void Describe(engine::Fields& fields) override;

  void Initialize(BoardModel& model) override;
  void UnInitialize() override;

  // Again whenever the game area has another size.
  void ChangeBoardSize() override;
  void AnimateBoardAlpha(float boardAlpha, float cellAlpha, float time) override;
  void ShowZoom(CellPosition at) override;
  void HideZoom() override;
  bool IsBoardZoomEnabled() const { return _boardZoomEnabled; }

 protected:
  void ChangeTheme(const ui::IPalette& palette) override;
  IBoardWindow* Window() const { return _window.Get(); }          // none without one
  float ThinLineWidth() const { return _thinLineWidth * _unit; }  // in the world

 private:
  void EnableZoom(BoardModel& model);
  void PlaceLines();
  void PlaceLine(const GridLine& line, float width, float outwards) const;
  void ShowFrame(base::Vec2 size);
  // In the world.
  float BoldLineWidth() const;
  float PixelSize() const;

  base::Ref<engine::Node> _boardScalableContainer;
  base::Ref<engine::Mask> _visiblePart;  // of what is magnified
  base::Ref<engine::Image> _frame;       // around it
  engine::Template _zoomedCellTemplate;
  // In the units of the window.
  float _boldLineWidth = 2;
  float _tabletBoldLineWidth = 2.4f;
  float _thinLineWidth = 1;
  float _frameWidth = 0.75f;

  base::Ref<IBoardWindow> _window;
  float _unit = 1;  // of the window, in the world
  bool _boardZoomEnabled = false;
  base::Ref<ZoomedCellController> _zoomedCell;
  base::Ref<ui::ZoomablePan> _pan;
  base::Subscription _zoomed;
};

}  // namespace game
