// Fits the board into its window. On phones, players can magnify boards with 16 × 16 cells by pinching.
#pragma once

#include "engine/draw/mask.h"
#include "game/screen/board/board_view_base.h"
#include "game/screen/board/i_board_window.h"
#include "game/screen/board/square_zoomed_cell_controller.h"

namespace game {

class BoardViewZoomable : public BoardViewBase {
 public:
  // Fields, in addition to those of the base class:
  //   scalableContainer, visiblePart, zoomedCell
  //   frame: the outer line, which has rounded corners
  //   corners: covers the corners of the board outside this line with the colour of the paper
  //   boldLineWidth, tabletBoldLineWidth, thinLineWidth, cornerRadius, tabletCornerRadius
  void Describe(engine::Fields& fields) override;

  void Initialize(BoardModel& model) override;
  void UnInitialize() override;

  // Call this when the position or size of the game area has changed.
  void ChangeBoardSize() override;
  void AnimateBoardAlpha(float boardAlpha, float cellAlpha, float time) override;
  void ShowZoom(CellPosition position) override;
  void HideZoom() override;
  bool IsBoardZoomEnabled() const { return _boardZoomEnabled; }

 protected:
  void ChangeTheme(const ui::Palette& palette) override;
  IBoardWindow* Window() const { return _window.Get(); }                    // null if no window is registered
  float ThinLineWidth() const { return _thinLineWidth * _windowUnitSize; }  // in world units

 private:
  void EnableZoom(BoardModel& model);
  void CreateZoomedCell(BoardModel& model);
  float FindBoardScale(base::Vec2 gameAreaSize) const;
  void PlaceLines();
  void UpdateMask(base::Vec2 gameAreaSize);
  void UpdateFrame(base::Vec2 gameAreaSize);
  // Both functions return world units.
  float BoldLineWidth() const;
  float PixelSize() const;

  base::Ref<engine::Node> _boardScalableContainer;
  base::Ref<engine::Mask> _boardMask;  // clips the magnified board
  base::Ref<engine::Image> _frame;
  base::Ref<engine::Image> _corners;
  engine::Template _zoomedCellTemplate;
  // In the window's units.
  float _boldLineWidth = 2;
  float _tabletBoldLineWidth = 2.4f;
  float _thinLineWidth = 1;
  float _cornerRadius = 8;
  float _tabletCornerRadius = 11;

  base::Ref<IBoardWindow> _window;
  float _windowUnitSize = 1;  // size of a window unit in world units
  bool _boardZoomEnabled = false;
  base::Ref<ZoomedCellController> _zoomedCell;
  base::Ref<ui::ZoomablePan> _zoomablePan;
  base::Subscription _zoomSubscription;
};

}  // namespace game
