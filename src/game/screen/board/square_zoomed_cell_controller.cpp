#include "game/screen/board/square_zoomed_cell_controller.h"

#include <cmath>

#include "engine/scene/node.h"
#include "game/core/board/board_number_formatter.h"

namespace game {

namespace {
constexpr float NotesExtent = 0.9f;  // size of the grid of notes; a cell has a size of about 1
}

void SquareZoomedCellController::Describe(engine::Fields& fields) {
  fields("container", _parts.Card);
  fields("background", _parts.Background);
  fields("number", _parts.NumberText);
  fields("edit", _parts.NoteTemplate);
  fields("edits", _parts.NoteGrid);
  fields("hideOnZoom", _hideOnZoom);
  fields("edgeShiftThreshold", _edgeShiftThreshold);
  fields("edgeShiftOffset", _edgeShiftOffset);
}

void SquareZoomedCellController::Initialize(BoardModel& model) {
  Hide();
  _model = &model;
  _parts.NoteGrid->DestroyChildren();
  _notes.clear();
  CreateNotes(model.Config().MaxNumber);
}

void SquareZoomedCellController::CreateNotes(int digitCount) {
  const float notesPerRow = std::ceil(std::sqrt(static_cast<float>(digitCount)));
  const float middle = (notesPerRow - 1) / 2;  // the row and column in the middle of the grid
  const float noteDistance = NotesExtent / notesPerRow;
  for (int i = 0; i < digitCount; ++i) {
    auto& note = _parts.NoteTemplate.Make<engine::Text>(*_parts.NoteGrid);
    note.node().SetActive(true);
    note.SetText(BoardNumberFormatter::ToString(i + 1));
    note.node().SetName("Edit" + note.GetText());
    const auto [row, column] = std::div(i, static_cast<int>(notesPerRow));
    const base::Vec2 stepsFromCentre{static_cast<float>(column) - middle, middle - static_cast<float>(row)};
    note.node().SetPosition(stepsFromCentre * noteDistance);
    note.node().SetScale(1 / notesPerRow);
    _notes.emplace_back(note);
  }
}

void SquareZoomedCellController::Show(CellPosition position, engine::Node& cell) {
  _cellPosition = position;
  _cell = cell;
  _cellChanged = _model->CellChanged.Subscribe([this](const CellChangedMeta& meta) {
    if (meta.CellPosition == _cellPosition) Refresh();
  });
  Refresh();
  node().SetActive(true);
  PlaceOverCell();
}

void SquareZoomedCellController::Hide() {
  _cellChanged = {};
  node().SetActive(false);
}

void SquareZoomedCellController::OnZoom(float zoom) {
  _zoomValue = zoom;
  _parts.Card->SetActive(zoom < _hideOnZoom);
}

void SquareZoomedCellController::Refresh() {
  const int digit = _model->Cells().GetCell(_cellPosition);
  _parts.NumberText->SetText(BoardNumberFormatter::ToString(digit));
  _parts.NumberText->SetVisible(digit != 0);
  const int notes = digit == 0 ? _model->Edits().GetBits(_cellPosition) : 0;
  for (int i = 0; i < static_cast<int>(_notes.size()); ++i) {
    const int noteDigit = i + 1;
    const bool isNoted = (notes >> noteDigit & 1) != 0;
    _notes[i]->SetVisible(isNoted);
  }
}

void SquareZoomedCellController::OnFollow() {
  PlaceOverCell();
}

void SquareZoomedCellController::PlaceOverCell() {
  if (_cell) node().SetWorldPosition(_cell->WorldPosition() + ShiftToStayOnBoard());
}

base::Vec2 SquareZoomedCellController::ShiftToStayOnBoard() const {
  if (_zoomValue >= _edgeShiftThreshold) return {};
  const LevelConfig& config = _model->Config();
  base::Vec2 inwardDirection;
  if (_cellPosition.x == config.Width - 1) inwardDirection.x = -1;
  if (_cellPosition.x == 0) inwardDirection.x = 1;
  if (_cellPosition.y == config.Height - 1) inwardDirection.y = 1;
  if (_cellPosition.y == 0) inwardDirection.y = -1;
  // Use the scales as sizes, because the card and the cell are about 1 unit wide and high at scale 1.
  const base::Vec2 cardSize = _parts.Card->WorldScale();
  const base::Vec2 cellSize = _cell->WorldScale();
  const base::Vec2 cardOverhang = (cardSize - cellSize) / 2;
  return inwardDirection * (cardOverhang - _edgeShiftOffset);
}

}  // namespace game
