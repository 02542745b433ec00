#include "game/screen/board/square_zoomed_cell_controller.h"

#include <cmath>

#include "engine/scene/node.h"
#include "game/core/board/board_number_formatter.h"

namespace game {

namespace {
constexpr float NotesExtent = 0.9f;  // size of the grid of notes; a cell has a size of about 1
}

void SquareZoomedCellController::Describe(engine::Fields& fields) {
  fields("container", _look.Container);
  fields("background", _look.Background);
  fields("number", _look.NumberText);
  fields("edit", _look.EditTemplate);
  fields("edits", _look.EditsContainer);
  fields("hideOnZoom", _hideOnZoom);
  fields("edgeShiftThreshold", _edgeShiftThreshold);
  fields("edgeShiftOffset", _edgeShiftOffset);
}

void SquareZoomedCellController::Initialize(BoardModel& model) {
  Hide();
  _model = &model;
  _look.EditsContainer->DestroyChildren();
  _edits.clear();
  const int count = model.Config().MaxNumber;
  const float side = std::ceil(std::sqrt(static_cast<float>(count)));
  const float middle = (side - 1) / 2;
  for (int i = 0; i < count; ++i) {
    auto& note = _look.EditTemplate.Make<engine::Text>(*_look.EditsContainer);
    note.node().SetActive(true);
    note.SetText(BoardNumberFormatter::ToString(i + 1));
    note.node().SetName("Edit" + note.GetText());
    const auto [row, column] = std::div(i, static_cast<int>(side));
    note.node().SetPosition(
        base::Vec2{static_cast<float>(column) - middle, middle - static_cast<float>(row)} *
        (NotesExtent / side));
    note.node().SetScale(1 / side);
    _edits.emplace_back(note);
  }
}

void SquareZoomedCellController::Show(CellPosition at, engine::Node& cell) {
  _cellPos = at;
  _cell = cell;
  _cellChanged = _model->CellChanged.Subscribe([this](const CellChangedMeta& meta) {
    if (meta.CellPosition == _cellPos) Refresh();
  });
  Refresh();
  node().SetActive(true);
  OnFollow();
}

void SquareZoomedCellController::Hide() {
  _cellChanged = {};
  node().SetActive(false);
}

void SquareZoomedCellController::OnZoom(float zoom) {
  _zoomValue = zoom;
  _look.Container->SetActive(zoom < _hideOnZoom);
}

void SquareZoomedCellController::Refresh() {
  const int digit = _model->Cells().GetCell(_cellPos);
  const int notes = digit == 0 ? _model->Edits().GetBits(_cellPos) : 0;
  _look.NumberText->SetText(BoardNumberFormatter::ToString(digit));
  _look.NumberText->SetVisible(digit != 0);
  for (std::size_t i = 0; i < _edits.size(); ++i) _edits[i]->SetVisible(notes >> (i + 1) & 1);
}

void SquareZoomedCellController::OnFollow() {
  if (_cell) node().SetWorldPosition(_cell->WorldPosition() + EdgeShift());
}

base::Vec2 SquareZoomedCellController::EdgeShift() const {
  if (_zoomValue >= _edgeShiftThreshold) return {};
  const auto inwards = [](int position, int count) {
    return position == 0 ? 1.0f : position == count - 1 ? -1.0f : 0.0f;
  };
  const LevelConfig& config = _model->Config();
  const base::Vec2 overhang = (_look.Container->WorldScale() - _cell->WorldScale()) / 2 - _edgeShiftOffset;
  return overhang * base::Vec2{inwards(_cellPos.x, config.Width), -inwards(_cellPos.y, config.Height)};
}

}  // namespace game
