#include "features/math/screens/grid_math_puzzle.h"

#include <algorithm>

#include "core/device/screen_utils.h"
#include "engine/motion/animate.h"
#include "ui/sound/playback_controller.h"

namespace math {

using game::CellType;
using game::Correctness;
using Appearance = CellMathPuzzle::Appearance;

namespace {
constexpr int MinColumns = 11;  // smaller grids use the same cell size as a grid with 11 columns
constexpr float CellGap = 1;
constexpr float SnapDistanceOnPhone = 35;
constexpr float SnapDistanceOnTablet = 55;

// Values for the `fliesToHole` parameter of LinkToCell().
constexpr bool Fly = true;
constexpr bool Slide = false;

Appearance ToAppearance(CellType type) {
  if (type == CellType::Space) return Appearance::Hole;
  return type == CellType::Number ? Appearance::Given : Appearance::Sign;
}
}  // namespace

void GridMathPuzzle::Describe(engine::Fields& fields) {
  fields("field", _field);
  fields("slots", _parts.slots);
  fields("tiles", _parts.tiles);
  fields("marker", _parts.marker);
  fields("cell", _parts.cell);
  fields("tile", _parts.tile);
  fields("slot", _parts.slot);
}

// --- setup

void GridMathPuzzle::SetupGridData(game::GridText text, std::span<const std::int16_t> savedData) {
  OnSelectCell(None);
  _model = game::EquationGrid(std::move(text), savedData);
  CreateCells();
  CreateClues();
  _model.CalculateEquations();
  RefreshGridLayout();
  OnFieldChanged.Invoke();
}

void GridMathPuzzle::CreateCells() {
  if (_content) _content->Destroy();
  _content = _field->AddChild("Content");
  _cells.assign(_model.CellCount(), nullptr);
  int holeCount = 0;
  for (int index = 0; index < _model.CellCount(); ++index) {
    const CellType type = _model.TypeOf(index);
    if (type == CellType::Undefined) continue;
    auto& cell = _parts.cell.Make<CellMathPuzzle>(*_content);
    cell.Setup(_model.CharacterOf(index), ToAppearance(type));
    if (type == CellType::Space) {
      cell.node().SetName("hole_" + std::to_string(holeCount));
      ++holeCount;
    }
    cell.Listen(cell.OnSelect, [this, index] { OnSelectCell(index); });
    _cells[index] = cell;
  }
}

void GridMathPuzzle::CreateClues() {
  _clues.clear();
  _dragStarts.assign(_model.TileCount(), {});
  for (engine::Node* holder : {_parts.slots.Get(), _parts.tiles.Get()}) holder->DestroyChildren();
  for (int tile = 0; tile < _model.TileCount(); ++tile) {
    _parts.slot.Make(*_parts.slots);
    auto& clue = _parts.tile.Make<GridMathPuzzleClue>(*_parts.tiles);
    clue.node().SetName("tile_" + std::to_string(tile));
    clue.Cell().Setup(_model.Tile(tile), Appearance::InBank);
    clue.Listen(clue.Cell().OnSelect, [this, tile] { OnSelectClueCell(tile); });
    clue.Listen(clue.Dragger().DragStarted, [this, tile] { OnDragStart(tile); });
    clue.Listen(clue.Dragger().DragEnded, [this, tile] { OnDragEnd(tile); });
    clue.Listen(clue.Dragger().TappedSlowly, [this, tile] { OnSelectClueCell(tile); });
    _clues.emplace_back(clue);
  }
}

engine::Node& GridMathPuzzle::Finalize() {
  OnSelectCell(None);
  for (int tile = 0; tile < _model.TileCount(); ++tile) {
    const int hole = _model.HoleOf(tile);
    if (hole == None) continue;
    _cells[hole]->Setup(_model.Tile(tile), Appearance::Placed);
    _cells[hole]->ShowCorrect(_model.Correct(hole), false);
    _cells[hole]->EnabledTap = false;
  }
  _model = {};
  _cells.clear();
  CreateClues();
  engine::Node& cells = *_content;
  _content = nullptr;
  return cells;
}

// --- layout

void GridMathPuzzle::SetBannerHeight(float height) {
  _bannerHeight = height;
  RefreshGridLayout();
}

void GridMathPuzzle::RefreshGridLayout() {
  if (!_content) return;
  using core::ScreenUtils;
  _layout = CalculateMathLayout({.SafeSize = node().Size(),
                                 .BannerHeight = _bannerHeight,
                                 .IsTablet = ScreenUtils::IsTablet(),
                                 .IsShortPhone = ScreenUtils::IsShortPhone()},
                                _model.TileCount());
  _field->Parent()->SetSize({_layout.FieldSide, _layout.FieldSide});
  _field->Parent()->SetPosition(ConvertFromTopLeft(_layout.FieldCentre));
  PlaceCells();
  PlaceSlots();
  const bool wasAnyTileMoving =
      std::ranges::any_of(_clues, [](const auto& clue) { return clue->IsMoving(); });
  for (int tile = 0; tile < _model.TileCount(); ++tile)
    if (!_clues[tile]->Dragger().IsGrabbed()) _clues[tile]->SnapTo(GetClueDestination(tile));
  PlaceMarker();
  const bool isAnimated = false;
  ShowCorrectness(isAnimated);
  OnFieldRefreshed.Invoke();
  // Equations are normally checked when a tile arrives, but the new layout has stopped all moving tiles.
  if (wasAnyTileMoving) CalculateEquations();
}

void GridMathPuzzle::PlaceSlots() {
  for (int tile = 0; tile < _model.TileCount(); ++tile) {
    engine::Node& slot = *_parts.slots->Children()[tile];
    slot.SetSize({_layout.TileSide, _layout.TileSide});
    slot.SetPosition(ConvertFromTopLeft(_layout.Slots[tile]));
    slot.Get<engine::Image>()->SetRadius(_layout.TileSide * CellMathPuzzle::TileCornerRadius);
  }
}

base::Vec2 GridMathPuzzle::GetColumnAndRow(int index) const {
  return {static_cast<float>(index % _model.Size()), static_cast<float>(index / _model.Size())};
}

base::Vec2 GridMathPuzzle::GetLastUsedColumnAndRow() const {
  base::Vec2 last;
  for (int index = 0; index < _model.CellCount(); ++index) {
    if (!_cells[index]) continue;
    const base::Vec2 columnAndRow = GetColumnAndRow(index);
    last = {std::max(last.x, columnAndRow.x), columnAndRow.y};
  }
  return last;
}

// Places the cells so that the used part of the grid is centred.
void GridMathPuzzle::PlaceCells() {
  const base::Vec2 centre = GetLastUsedColumnAndRow() / 2;
  const float cellSize = CellSide();
  for (int index = 0; index < _model.CellCount(); ++index) {
    if (!_cells[index]) continue;
    _cells[index]->node().SetSize({cellSize - CellGap, cellSize - CellGap});
    const base::Vec2 cellsFromCentre = GetColumnAndRow(index) - centre;
    _cells[index]->node().SetPosition(cellsFromCentre * base::Vec2{cellSize, -cellSize});
  }
}

base::Vec2 GridMathPuzzle::ConvertFromTopLeft(base::Vec2 point) const {
  return {point.x - node().Size().x / 2, node().Size().y / 2 - point.y};
}

float GridMathPuzzle::CellSide() const {
  return _layout.FieldSide / static_cast<float>(std::max(_model.Size(), MinColumns));
}

GridMathPuzzleClue::Place GridMathPuzzle::GetClueDestination(int tile) const {
  const int hole = _model.HoleOf(tile);
  if (hole == None)
    return {.Position = ConvertFromTopLeft(_layout.Slots[tile]), .Side = _layout.TileSide, .IsHole = false};
  return {.Position = ConvertFromTopLeft(_layout.FieldCentre) + _cells[hole]->node().Position(),
          .Side = CellSide() - CellGap,
          .IsHole = true};
}

// --- equations

void GridMathPuzzle::CalculateEquations() {
  const bool areAllRight = _model.CalculateEquations();
  ShowCorrectness(true);
  if (areAllRight) OnLevelFinished.Invoke();
}

// Marks cells as right or wrong. If a cell contains a tile, marks the tile instead.
void GridMathPuzzle::ShowCorrectness(bool isAnimated) {
  for (int index = 0; index < _model.CellCount(); ++index) {
    const game::Correctness correctness = _model.Correct(index);
    const int tile = _model.FindTileInHole(index);
    const bool hasTileArrived = tile != None && !_clues[tile]->IsMoving();
    const bool isHole = _model.TypeOf(index) == CellType::Space;
    if (hasTileArrived) _clues[tile]->Cell().ShowCorrect(correctness, isAnimated);
    if (_cells[index] && !isHole) _cells[index]->ShowCorrect(correctness, isAnimated);
  }
}

// --- the player's moves

void GridMathPuzzle::SetInputEnabled(bool isEnabled) {
  _isInTutorial = !isEnabled;
  for (const auto& cell : _cells) {
    if (!cell) continue;
    cell->EnabledTap = isEnabled;
    cell->EnabledDrag = isEnabled;
  }
  for (const auto& clue : _clues) clue->SetEnabled(isEnabled, isEnabled);
}

void GridMathPuzzle::OnSelectCell(int hole) {
  if (_selected == hole) return;
  _selected = hole;
  PlaceMarker();
  constexpr float PulseDuration = 0.3f;
  constexpr base::Vec2 PulseStartScale{1.3f, 1.3f};
  _markerPulse.Kill();
  _markerPulse = engine::ScaleTo(_parts.marker->node(), 1, PulseDuration)
                     .From(PulseStartScale)
                     .SetEase(engine::Ease::OutCubic);
}

void GridMathPuzzle::PlaceMarker() {
  engine::Node& marker = _parts.marker->node();
  marker.SetActive(_selected != None);
  if (_selected == None) return;
  marker.SetSize({CellSide() + 3, CellSide() + 3});
  marker.SetPosition(ConvertFromTopLeft(_layout.FieldCentre) + _cells[_selected]->node().Position());
  _parts.marker->SetRadius(CellSide() * 0.26f);
}

void GridMathPuzzle::OnSelectClueCell(int tile) {
  if (_model.HoleOf(tile) != None) return OnSelectCell(_model.HoleOf(tile));
  if (_selected != None) LinkToCell(tile, _selected, Fly);
}

void GridMathPuzzle::OnDragStart(int tile) {
  _dragStarts[tile] = {_model.HoleOf(tile), _selected};
  OnSelectCell(None);
  _clues[tile]->Lift();
  if (_dragStarts[tile].SourceHole == None) return;
  _model.PlaceTile(tile, None);
  CalculateEquations();
}

void GridMathPuzzle::OnDragEnd(int tile) {
  // A drag also ends if the tile is destroyed.
  if (tile >= static_cast<int>(_clues.size()) || !_clues[tile] || !_content) return;
  if (!_clues[tile]->Dragger().WasDragged()) {
    LinkToCell(tile, _dragStarts[tile].SourceHole, Slide);
    return OnSelectCell(_dragStarts[tile].SelectedHole);
  }
  const int hole = FindHoleForDroppedTile(tile);
  LinkToCell(tile, hole, Slide);
  if (hole != None) _clues[tile]->PlacedByDrag.Invoke();
}

// Returns None if the tile isn't near a hole that accepts it.
int GridMathPuzzle::FindHoleForDroppedTile(int tile) const {
  const auto acceptsTile = [this](int hole) { return hole != None && _cells[hole]->EnabledDrag; };
  const int holeNearTile = GetClosestCell(_clues[tile]->node().WorldPosition());
  if (acceptsTile(holeNearTile)) return holeNearTile;
  if (!_isInTutorial) return None;
  // A dragged tile is shown above the finger. In the tutorial, it is enough if the finger is over the hole.
  const int holeNearFinger = GetClosestCell(_clues[tile]->Dragger().PointerPosition());
  return acceptsTile(holeNearFinger) ? holeNearFinger : None;
}

// Returns the nearest hole if it is close enough for the tile to snap into it, otherwise None.
int GridMathPuzzle::GetClosestCell(base::Vec2 worldPosition) const {
  const base::Vec2 point = _content->WorldTransform().Inverse().Apply(worldPosition);
  float shortestDistance = core::ScreenUtils::IsTablet() ? SnapDistanceOnTablet : SnapDistanceOnPhone;
  int closest = None;
  for (int index = 0; index < _model.CellCount(); ++index) {
    if (_model.TypeOf(index) != CellType::Space) continue;
    const float distance = (_cells[index]->node().Position() - point).Length();
    if (distance >= shortestDistance) continue;
    shortestDistance = distance;
    closest = index;
  }
  return closest;
}

void GridMathPuzzle::LinkToCell(int tile, int hole, bool fliesToHole) {
  OnSelectCell(None);
  const int replacedTile = _model.PlaceTile(tile, hole);
  if (replacedTile != None)
    _clues[replacedTile]->SlideTo(GetClueDestination(replacedTile),
                                  [this, replacedTile] { OnClueArrived(replacedTile); });

  const auto onArrived = [this, tile] { OnClueArrived(tile); };
  if (fliesToHole)
    _clues[tile]->FlyTo(GetClueDestination(tile), onArrived);
  else
    _clues[tile]->SlideTo(GetClueDestination(tile), onArrived);
  OnFieldChanged.Invoke();
}

void GridMathPuzzle::OnClueArrived(int tile) {
  CalculateEquations();
  const int hole = _model.HoleOf(tile);
  if (hole == None) return;
  const Correctness correct = _model.Correct(hole);
  ui::PlaySound(correct == Correctness::Wrong ? base::SoundType::Error : base::SoundType::EditValue);
  _clues[tile]->AnimateCorrectness(correct);
}

}  // namespace math
