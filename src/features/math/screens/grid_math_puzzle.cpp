#include "features/math/screens/grid_math_puzzle.h"

#include "core/device/screen_utils.h"
#include "engine/motion/animate.h"
#include "ui/sound/playback_controller.h"

namespace math {

using game::CellType;
using game::Correctness;
using Look = CellMathPuzzle::Look;

namespace {
constexpr int MinColumns = 11;  // smaller grids use the same cell size as a grid with 11 columns
constexpr float CellGap = 1;
constexpr float SnapDistanceOnPhone = 35;
constexpr float SnapDistanceOnTablet = 55;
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
  MakeCells();
  MakeClues();
  _model.CalculateEquations();
  RefreshGridLayout();
  OnFieldChanged.Invoke();
}

void GridMathPuzzle::MakeCells() {
  if (_content) _content->Destroy();
  _content = _field->AddChild("Content");
  _cells.assign(_model.CellCount(), nullptr);
  int holes = 0;
  for (int index = 0; index < _model.CellCount(); ++index) {
    const CellType type = _model.TypeOf(index);
    if (type == CellType::Undefined) continue;
    auto& cell = _parts.cell.Make<CellMathPuzzle>(*_content);
    cell.Setup(_model.CharacterOf(index), type == CellType::Space    ? Look::Hole
                                          : type == CellType::Number ? Look::Given
                                                                     : Look::Sign);
    if (type == CellType::Space) cell.node().SetName("hole_" + std::to_string(holes++));
    cell.Listen(cell.OnSelect, [this, index] { OnSelectCell(index); });
    _cells[index] = cell;
  }
}

void GridMathPuzzle::MakeClues() {
  _clues.clear();
  _lifts.assign(_model.TileCount(), {});
  for (engine::Node* holder : {_parts.slots.Get(), _parts.tiles.Get()}) holder->DestroyChildren();
  for (int tile = 0; tile < _model.TileCount(); ++tile) {
    _parts.slot.Make(*_parts.slots);
    auto& clue = _parts.tile.Make<GridMathPuzzleClue>(*_parts.tiles);
    clue.node().SetName("tile_" + std::to_string(tile));
    clue.Cell().Setup(_model.Tile(tile), Look::InBank);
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
    _cells[hole]->Setup(_model.Tile(tile), Look::Placed);
    _cells[hole]->ShowCorrect(_model.Correct(hole), false);
    _cells[hole]->EnabledTap = false;
  }
  _model = {};
  _cells.clear();
  MakeClues();
  return *std::exchange(_content, nullptr);
}

// --- layout

void GridMathPuzzle::SetBannerHeight(float height) {
  _bannerHeight = height;
  RefreshGridLayout();
}

void GridMathPuzzle::RefreshGridLayout() {
  if (!_content) return;
  using core::ScreenUtils;
  _places =
      PlaceFieldAndBank({node().Size(), _bannerHeight, ScreenUtils::IsTablet(), ScreenUtils::IsShortPhone()},
                        _model.TileCount());
  _field->Parent()->SetSize({_places.FieldSide, _places.FieldSide});
  _field->Parent()->SetPosition(FromTopLeft(_places.FieldCentre));
  PlaceCells();
  bool wasMoving = false;
  for (int tile = 0; tile < _model.TileCount(); ++tile) {
    engine::Node& slot = *_parts.slots->Children()[tile];
    slot.SetSize({_places.TileSide, _places.TileSide});
    slot.SetPosition(FromTopLeft(_places.Slots[tile]));
    slot.Get<engine::Image>()->SetRadius(_places.TileSide * 0.27f);
    wasMoving |= _clues[tile]->IsMoving();
    if (!_clues[tile]->Dragger().IsGrabbed()) _clues[tile]->SnapTo(PlaceOf(tile));
  }
  PlaceMarker();
  ShowMarks(false);
  OnFieldRefreshed.Invoke();
  // Normally, the equations are checked when a tile arrives. The new layout has stopped all moving tiles, so
  // check the equations now.
  if (wasMoving) CalculateEquations();
}

// Places the cells so that the used part of the grid is centred.
void GridMathPuzzle::PlaceCells() {
  const auto pointOf = [&](int index) {
    return base::Vec2{static_cast<float>(index % _model.Size()), static_cast<float>(index / _model.Size())};
  };
  base::Vec2 last;
  for (int index = 0; index < _model.CellCount(); ++index)
    if (_cells[index]) last = {std::max(last.x, pointOf(index).x), pointOf(index).y};
  const float side = CellSide();
  for (int index = 0; index < _model.CellCount(); ++index) {
    if (!_cells[index]) continue;
    _cells[index]->node().SetSize({side - CellGap, side - CellGap});
    _cells[index]->node().SetPosition((pointOf(index) - last / 2) * base::Vec2{side, -side});
  }
}

base::Vec2 GridMathPuzzle::FromTopLeft(base::Vec2 point) const {
  return {point.x - node().Size().x / 2, node().Size().y / 2 - point.y};
}

float GridMathPuzzle::CellSide() const {
  return _places.FieldSide / static_cast<float>(std::max(_model.Size(), MinColumns));
}

GridMathPuzzleClue::Place GridMathPuzzle::PlaceOf(int tile) const {
  const int hole = _model.HoleOf(tile);
  if (hole == None) return {FromTopLeft(_places.Slots[tile]), _places.TileSide, false};
  return {FromTopLeft(_places.FieldCentre) + _cells[hole]->node().Position(), CellSide() - CellGap, true};
}

// --- equations

void GridMathPuzzle::CalculateEquations() {
  const bool areAllRight = _model.CalculateEquations();
  ShowMarks(true);
  if (areAllRight) OnLevelFinished.Invoke();
}

// Marks cells as right or wrong. In a hole, the tile is marked instead, but only after it has arrived there.
void GridMathPuzzle::ShowMarks(bool animate) {
  for (int index = 0; index < _model.CellCount(); ++index) {
    const int tile = _model.FindTileInHole(index);
    if (tile != None && !_clues[tile]->IsMoving())
      _clues[tile]->Cell().ShowCorrect(_model.Correct(index), animate);
    if (_cells[index] && _model.TypeOf(index) != CellType::Space)
      _cells[index]->ShowCorrect(_model.Correct(index), animate);
  }
}

// --- the player's moves

void GridMathPuzzle::SetInputEnabled(bool isOn) {
  _isGuided = !isOn;
  for (const auto& cell : _cells)
    if (cell) cell->EnabledTap = cell->EnabledDrag = isOn;
  for (const auto& clue : _clues) clue->SetEnabled(isOn, isOn);
}

void GridMathPuzzle::OnSelectCell(int hole) {
  if (std::exchange(_selected, hole) == hole) return;
  PlaceMarker();
  _markerPulse.Kill();
  _markerPulse = engine::ScaleTo(_parts.marker->node(), 1, 0.3f)
                     .From(base::Vec2{1.3f, 1.3f})
                     .SetEase(engine::Ease::OutCubic);
}

void GridMathPuzzle::PlaceMarker() {
  engine::Node& marker = _parts.marker->node();
  marker.SetActive(_selected != None);
  if (_selected == None) return;
  marker.SetSize({CellSide() + 3, CellSide() + 3});
  marker.SetPosition(FromTopLeft(_places.FieldCentre) + _cells[_selected]->node().Position());
  _parts.marker->SetRadius(CellSide() * 0.26f);
}

void GridMathPuzzle::OnSelectClueCell(int tile) {
  if (_model.HoleOf(tile) != None) return OnSelectCell(_model.HoleOf(tile));
  if (_selected != None) LinkToCell(tile, _selected, true);
}

void GridMathPuzzle::OnDragStart(int tile) {
  _lifts[tile] = {_model.HoleOf(tile), _selected};
  OnSelectCell(None);
  _clues[tile]->Lift();
  if (_lifts[tile].From == None) return;
  _model.PlaceTile(tile, None);
  CalculateEquations();
}

void GridMathPuzzle::OnDragEnd(int tile) {
  // A drag also ends if the tile is destroyed. Ignore such tiles.
  if (tile >= static_cast<int>(_clues.size()) || !_clues[tile] || !_content) return;
  if (!_clues[tile]->Dragger().WasCarried()) {
    LinkToCell(tile, _lifts[tile].From, false);
    return OnSelectCell(_lifts[tile].Chosen);
  }
  const auto isOpen = [this](int hole) { return hole != None && _cells[hole]->EnabledDrag; };
  int hole = GetClosestCell(_clues[tile]->node().WorldPosition());
  // In the tutorial, the player follows an animated finger that moves exactly to the hole. A tile is shown a
  // little above the finger that drags it, so also check the position of that finger.
  if (_isGuided && !isOpen(hole)) hole = GetClosestCell(_clues[tile]->Dragger().PointerPosition());
  const bool isAccepted = isOpen(hole);
  LinkToCell(tile, isAccepted ? hole : None, false);
  if (isAccepted) _clues[tile]->PlacedByDrag.Invoke();
}

// Returns the nearest hole if it is close enough for the tile to snap into it, otherwise None.
int GridMathPuzzle::GetClosestCell(base::Vec2 world) const {
  const base::Vec2 point = _content->WorldTransform().Inverse().Apply(world);
  float shortest = core::ScreenUtils::IsTablet() ? SnapDistanceOnTablet : SnapDistanceOnPhone;
  int closest = None;
  for (int index = 0; index < _model.CellCount(); ++index) {
    if (_model.TypeOf(index) != CellType::Space) continue;
    const float distance = (_cells[index]->node().Position() - point).Length();
    if (distance < shortest) std::tie(shortest, closest) = std::pair(distance, index);
  }
  return closest;
}

void GridMathPuzzle::LinkToCell(int tile, int hole, bool fullAnimation) {
  OnSelectCell(None);
  if (const int replacedTile = _model.PlaceTile(tile, hole); replacedTile != None)
    _clues[replacedTile]->SlideTo(PlaceOf(replacedTile), [this, replacedTile] { OnArrived(replacedTile); });
  const auto move = fullAnimation ? &GridMathPuzzleClue::FlyTo : &GridMathPuzzleClue::SlideTo;
  (*_clues[tile].*move)(PlaceOf(tile), [this, tile] { OnArrived(tile); });
  OnFieldChanged.Invoke();
}

void GridMathPuzzle::OnArrived(int tile) {
  CalculateEquations();
  const int hole = _model.HoleOf(tile);
  if (hole == None) return;
  const Correctness correct = _model.Correct(hole);
  ui::PlaySound(correct == Correctness::Wrong ? base::SoundType::Error : base::SoundType::EditValue);
  _clues[tile]->ShowVerdict(correct);
}

}  // namespace math
