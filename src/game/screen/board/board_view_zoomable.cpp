#include "game/screen/board/board_view_zoomable.h"

#include "core/device/screen_utils.h"
#include "core/services/project_context.h"
#include "engine/canvas/canvas.h"
#include "engine/draw/mask.h"
#include "engine/engine.h"
#include "engine/motion/animate.h"
#include "engine/scene/node.h"
#include "ui/controls/zoomable_pan.h"

namespace game {

namespace {
constexpr int LargestFixedBoard = 15;  // digits; boards with more can be magnified on phones
}

void BoardViewZoomable::Describe(engine::Fields& fields) {
  BoardViewBase::Describe(fields);
  fields("scalableContainer", _boardScalableContainer);
  fields("visiblePart", _visiblePart);
  fields("frame", _frame);
  fields("zoomedCell", _zoomedCellTemplate);
  fields("boldLineWidth", _boldLineWidth);
  fields("tabletBoldLineWidth", _tabletBoldLineWidth);
  fields("thinLineWidth", _thinLineWidth);
  fields("frameWidth", _frameWidth);
}

void BoardViewZoomable::Initialize(BoardModel& model) {
  BoardViewBase::Initialize(model);
  _boardZoomEnabled = model.Config().MaxNumber > LargestFixedBoard && !core::ScreenUtils::IsTablet();
  _window = core::ProjectContext::GetInstance<IBoardWindow>();
  _boardScalableContainer->SetScale(1);
  _boardScalableContainer->SetPosition({0, 0});
  ChangeBoardSize();
  if (_boardZoomEnabled) EnableZoom(model);
}

void BoardViewZoomable::EnableZoom(BoardModel& model) {
  if (_zoomedCellTemplate.IsSet()) {
    _zoomedCell = _zoomedCellTemplate.Make<ZoomedCellController>(Container());
    _zoomedCell->Initialize(model);
    _zoomedCell->SetBackgroundColor(Palette().Board.CellsColors.Selected);
  }
  _pan = _window ? _window->ZoomablePan() : nullptr;
  if (!_pan) return;
  _pan->SetContent(_boardScalableContainer.Get());
  _pan->SetEnabled(true);
  _zoomed = _pan->Zoom.Subscribe([this](float zoom) {
    PlaceLines();
    if (_zoomedCell) _zoomedCell->OnZoom(zoom);
  });
}

void BoardViewZoomable::UnInitialize() {
  BoardViewBase::UnInitialize();
  HideZoom();
  _zoomed = {};
  _boardZoomEnabled = false;
  if (!_pan || _pan->Content() != _boardScalableContainer.Get()) return;
  _pan->SetEnabled(false);
  _pan->SetContent(nullptr);
}

// --- size and lines

void BoardViewZoomable::ChangeBoardSize() {
  if (!_window) return;
  const engine::Node& area = _window->GameArea();
  _unit = std::abs(area.WorldScale().x);
  const base::Vec2 size = area.Size() * _unit;
  node().SetWorldPosition(area.WorldTransform().Apply(area.LocalRect().Center()));

  const LevelConfig& config = Model().Config();
  const base::Vec2 cells{static_cast<float>(config.Width), static_cast<float>(config.Height)};
  const base::Vec2 board = cells * CellSize();
  // On each side, half of the outer line lies outside the cells.
  const float available = std::min(size.x, size.y) - BoldLineWidth();
  const float scale = std::max(available, 0.0f) / std::max(board.x, board.y);
  Container().SetScale(scale);
  if (scale == 0) return;  // the window has no size before its first layout
  const float ratio = cells.x / cells.y;
  _boardScalableContainer->SetSize(size.x <= size.y ? base::Vec2{size.x, size.x / ratio}
                                                    : base::Vec2{size.y * ratio, size.y});
  PlaceLines();
  ShowFrame(size);
}

float BoardViewZoomable::BoldLineWidth() const {
  return (core::ScreenUtils::IsTablet() ? _tabletBoldLineWidth : _boldLineWidth) * _unit;
}

float BoardViewZoomable::PixelSize() const {
  return engine::ViewHeight / static_cast<float>(engine().GetDevice().Height());
}

void BoardViewZoomable::PlaceLines() {
  const float pixel = PixelSize();
  const float bold = std::ceil(BoldLineWidth() / pixel - 0.01f) * pixel;
  // Lines keep their width while the board is magnified. The outer lines are moved outwards, so that no gap
  // appears between them and the edge of the magnified board.
  const float zoom = _boardScalableContainer->Scale().x;
  const float outwards = (zoom - 1) * bold / 2;
  for (const GridLine& line : ThinLines()) PlaceLine(line, ThinLineWidth(), outwards);
  for (const GridLine& line : BoldLines()) PlaceLine(line, bold, outwards);
}

// Extends both ends by half the line width, so that lines form closed corners where they meet.
void BoardViewZoomable::PlaceLine(const GridLine& line, float width, float outwards) const {
  const float scale = std::abs(Container().WorldScale().x);
  const LevelConfig& config = Model().Config();
  const auto place = [&](float corner, int count, float size) {
    const float beyond = corner == 0 ? -outwards : corner == static_cast<float>(count) ? outwards : 0;
    return (corner - static_cast<float>(count) / 2) * size + beyond / scale;
  };
  const auto at = [&](base::Vec2 corner) {
    return base::Vec2{place(corner.x, config.Width, CellSize().x),
                      -place(corner.y, config.Height, CellSize().y)};
  };
  const base::Vec2 from = at(line.From);
  const base::Vec2 to = at(line.To);
  const base::Vec2 end = (to - from) / (to - from).Length() * (width / 2 / scale);
  line.Line->SetEnds(from - end, to + end);
  line.Line->SetWidth(width);
}

void BoardViewZoomable::ShowFrame(base::Vec2 size) {
  const float pixel = PixelSize();
  // Add a pixel, because the width of a line may have been rounded up.
  _visiblePart->node().SetSize(size + base::Vec2{pixel, pixel});
  _visiblePart->SetEnabled(_boardZoomEnabled);
  _frame->node().SetSize(size);
  _frame->SetOutline(std::max(1.0f, std::round(_frameWidth * ThinLineWidth() / pixel)) * pixel);
  _frame->SetEnabled(_boardZoomEnabled);
}

void BoardViewZoomable::AnimateBoardAlpha(float boardAlpha, float cellAlpha, float time) {
  BoardViewBase::AnimateBoardAlpha(boardAlpha, cellAlpha, time);
  engine::FadeTo(*_frame, boardAlpha, time);
}

// --- magnified copy of a cell

void BoardViewZoomable::ShowZoom(CellPosition at) {
  if (_zoomedCell) _zoomedCell->Show(at, Cells().GetCellTransform(at));
}

void BoardViewZoomable::HideZoom() {
  if (_zoomedCell) _zoomedCell->Hide();
}

void BoardViewZoomable::ChangeTheme(const ui::IPalette& palette) {
  BoardViewBase::ChangeTheme(palette);
  if (_zoomedCell) _zoomedCell->SetBackgroundColor(palette.Board.CellsColors.Selected);
}

}  // namespace game
