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
constexpr float CellGap = 1;
constexpr float PathShadowHeight = 0.12f;  // as a fraction of a cell's side
constexpr float SnapDistanceOnPhone = 35;
constexpr float SnapDistanceOnTablet = 55;

Appearance ToAppearance(CellType type) {
  if (type == CellType::Space) return Appearance::Hole;
  return type == CellType::Number ? Appearance::Given : Appearance::Sign;
}
}  // namespace

void GridMathPuzzle::Describe(engine::Fields& fields) {
  fields("safeArea", _parts.safeArea);
  fields("fence", _parts.fence);
  fields("meadow", _parts.meadow);
  fields("field", _field);
  fields("tray", _parts.tray);
  fields("carvings", _parts.carvingParent);
  fields("slots", _parts.slotParent);
  fields("tiles", _parts.tileParent);
  fields("marker", _parts.marker);
  fields("path", _parts.pathTemplate);
  fields("pathShadow", _parts.pathShadowTemplate);
  fields("cell", _parts.cellTemplate);
  fields("tile", _parts.tileTemplate);
  fields("slot", _parts.slotTemplate);
  fields("carving", _parts.carvingTemplate);
}

// --- setup

void GridMathPuzzle::SetupGridData(game::GridText text, std::span<const std::int16_t> savedData) {
  OnSelectCell(None);
  _model = game::EquationGrid(std::move(text), savedData);
  CreateCells();
  CreateTiles();
  _model.CalculateEquations();
  RefreshGridLayout();
  OnFieldChanged.Invoke();
}

void GridMathPuzzle::CreatePaths(engine::Template& viewTemplate, float offset) {
  const auto createPathsInLines = [&, this](int cellStep, int lineStep) {
    for (int line = 0; line < _model.Size(); ++line) {
      int length = 0;
      for (int place = 0; place <= _model.Size(); ++place) {
        const int index = line * lineStep + place * cellStep;
        const bool isUsed = place < _model.Size() && _model.TypeOf(index) != CellType::Undefined;
        if (!isUsed && length > 1)
          _paths.push_back({.View = viewTemplate.Make<engine::Image>(*_content),
                            .First = index - length * cellStep,
                            .Last = index - cellStep,
                            .Offset = offset});
        length = isUsed ? length + 1 : 0;
      }
    }
  };
  createPathsInLines(1, _model.Size());
  createPathsInLines(_model.Size(), 1);
}

void GridMathPuzzle::CreateCells() {
  if (_content) _content->Destroy();
  _content = _field->AddChild("Content");
  _cells.assign(_model.CellCount(), nullptr);
  // In the order in which they are drawn: all shadows, then all paths, then the cells.
  _paths.clear();
  CreatePaths(_parts.pathShadowTemplate, -PathShadowHeight);
  CreatePaths(_parts.pathTemplate, 0);
  int holeCount = 0;
  for (int index = 0; index < _model.CellCount(); ++index) {
    const CellType type = _model.TypeOf(index);
    if (type == CellType::Undefined) continue;
    auto& cell = _parts.cellTemplate.Make<CellMathPuzzle>(*_content);
    cell.Setup(_model.CharacterOf(index), ToAppearance(type));
    if (type == CellType::Space) {
      cell.node().SetName("hole_" + std::to_string(holeCount));
      ++holeCount;
    }
    cell.Listen(cell.OnSelect, [this, index] { OnSelectCell(index); });
    _cells[index] = cell;
  }
}

void GridMathPuzzle::CreateTiles() {
  DestroyTiles();
  for (int tile = 0; tile < _model.TileCount(); ++tile) {
    engine::Node& slot = _parts.slotTemplate.Make(*_parts.slotParent);
    auto& view = _parts.tileTemplate.Make<GridMathPuzzleClue>(*_parts.tileParent);
    view.node().SetName("tile_" + std::to_string(tile));
    view.Cell().Setup(_model.Tile(tile), Appearance::InBank);
    view.Listen(view.Cell().OnSelect, [this, tile] { OnSelectClueCell(tile); });
    view.Listen(view.Dragger().DragStarted, [this, tile] { OnDragStart(tile); });
    view.Listen(view.Dragger().DragEnded, [this, tile] { OnDragEnd(tile); });
    view.Listen(view.Dragger().TappedSlowly, [this, tile] { OnSelectClueCell(tile); });
    _clues.push_back({.View = view, .Slot = slot});
  }
}

void GridMathPuzzle::DestroyTiles() {
  _clues.clear();
  for (engine::Node* parent : {_parts.slotParent.Get(), _parts.tileParent.Get()}) parent->DestroyChildren();
}

engine::Node& GridMathPuzzle::Finalize() {
  OnSelectCell(None);
  constexpr bool isAnimated = false;
  for (int tile = 0; tile < _model.TileCount(); ++tile) {
    const int hole = _model.HoleOf(tile);
    if (hole == None) continue;
    _cells[hole]->Setup(_model.Tile(tile), Appearance::Placed);
    _cells[hole]->ShowCorrectness(_model.Correct(hole), isAnimated);
    _cells[hole]->EnabledTap = false;
  }
  _model = {};
  _cells.clear();
  _paths.clear();
  DestroyTiles();
  engine::Node& solvedGrid = *_content;
  _content = nullptr;
  return solvedGrid;
}

// --- layout

void GridMathPuzzle::SetBannerHeight(float height) {
  if (_bannerHeight == height) return;
  _bannerHeight = height;
  RefreshGridLayout();
}

void GridMathPuzzle::SetFooterHeight(float height) {
  _footerRemoval.Kill();
  if (_footerHeight == height) return;
  _footerHeight = height;
  RefreshGridLayout();
}

void GridMathPuzzle::RemoveFooterWhenIdle() {
  constexpr float RetryDelay = 0.7f;  // a tile needs 0.6 seconds to slide into a hole and show its result
  const auto isMoved = [](const Tile& tile) {
    return tile.View->IsMoving() || tile.View->Dragger().IsGrabbed();
  };
  if (std::ranges::none_of(_clues, isMoved)) return SetFooterHeight(0);
  _footerRemoval = After(RetryDelay, [this] { RemoveFooterWhenIdle(); });
}

void GridMathPuzzle::RefreshGridLayout() {
  if (!_content) return;
  UpdateLayout();
  // Equations are normally checked when a tile arrives, but SnapTo() ends the movement without a check.
  const bool isEquationCheckPending =
      std::ranges::any_of(_clues, [](const Tile& tile) { return tile.View->IsMoving(); });
  for (int tile = 0; tile < _model.TileCount(); ++tile)
    if (!TileView(tile).Dragger().IsGrabbed()) TileView(tile).SnapTo(GetTileDestination(tile));
  PlaceMarker();
  constexpr bool isAnimated = false;
  ShowCorrectness(isAnimated);
  OnFieldRefreshed.Invoke();
  if (isEquationCheckPending) CalculateEquations();
}

void GridMathPuzzle::UpdateLayout() {
  using core::ScreenUtils;
  _layout = CalculateMathLayout({.SafeSize = node().Size(),
                                 .HeightBelowSafeArea = _parts.safeArea->BottomSafeAreaSize(),
                                 .BannerHeight = _bannerHeight,
                                 .FooterHeight = _footerHeight,
                                 .IsTablet = ScreenUtils::IsTablet()},
                                _model);
  _field->SetSize({_layout.FieldSide, _layout.FieldSide});
  _field->SetPosition(_layout.FieldCentre);
  _parts.tray->SetSize(_layout.Tray.Size());
  _parts.tray->SetPosition(_layout.Tray.Center());
  // In the tutorial, the tray of a tablet in landscape orientation reaches the fence.
  _parts.fence->SetActive(_layout.Tray.Max().y <= _parts.fence->LocalPosition().y);
  for (int index = 0; index < _model.CellCount(); ++index) {
    if (!_cells[index]) continue;
    _cells[index]->node().SetSize({_layout.CellSide - CellGap, _layout.CellSide - CellGap});
    _cells[index]->node().SetPosition(_layout.Cells[index]);
  }
  const float pathMargin = _layout.CellSide * PathMargin;
  for (const Path& path : _paths) {
    const base::Vec2 first = _layout.Cells[path.First], last = _layout.Cells[path.Last];
    const float width = _layout.CellSide + 2 * pathMargin;
    path.View->node().SetSize({last.x - first.x + width, first.y - last.y + width});
    path.View->node().SetPosition((first + last) / 2 + base::Vec2{0, path.Offset * _layout.CellSide});
    path.View->SetRadius(_layout.CellSide * CellMathPuzzle::CornerRadius + pathMargin);
  }
  for (int tile = 0; tile < _model.TileCount(); ++tile) {
    engine::Node& slot = *_clues[tile].Slot;
    slot.SetSize({_layout.TileSide, _layout.TileSide});
    slot.SetPosition(_layout.Slots[tile]);
    slot.Get<engine::Image>()->SetRadius(_layout.TileSide * CellMathPuzzle::CornerRadius);
  }
  CarveFreePlaces();
  PlantMeadow();
}

void GridMathPuzzle::CarveFreePlaces() {
  _parts.carvingParent->DestroyChildren();
  for (const base::Vec2 place : _layout.FreePlaces) {
    engine::Node& carving = _parts.carvingTemplate.Make(*_parts.carvingParent);
    carving.SetSize({_layout.TileSide, _layout.TileSide});
    carving.SetPosition(place);
  }
}

void GridMathPuzzle::PlantMeadow() {
  const base::Vec2 origin = _parts.meadow->node().LocalPosition();
  std::vector<base::Bounds> covered{{_layout.Tray.Min() - origin, _layout.Tray.Max() - origin}};
  const float reach = _layout.CellSide * (0.5f + PathMargin);
  const float reachDown = reach + _layout.CellSide * PathShadowHeight;
  for (int index = 0; index < _model.CellCount(); ++index) {
    if (!_cells[index]) continue;
    const base::Vec2 centre = _layout.FieldCentre + _layout.Cells[index] - origin;
    covered.push_back({centre - base::Vec2{reach, reachDown}, centre + base::Vec2{reach, reach}});
  }
  const base::Rect screen = node().LocalRect();
  const float screenBottom = screen.y - _parts.safeArea->BottomSafeAreaSize();
  // The area of the banner begins far below the screen, so that it doesn't count as an obstacle above the
  // long bed.
  constexpr float HeightBelowScreen = 1000;
  const base::Vec2 bannerCorner{screen.Max().x, screen.y + std::max(_bannerHeight, _footerHeight)};
  covered.push_back({base::Vec2{screen.x, screenBottom - HeightBelowScreen} - origin, bannerCorner - origin});
  const bool isTrayAtBottom = _layout.Tray.y < screen.y;
  const float bottom = isTrayAtBottom ? _layout.Tray.Max().y : screenBottom;
  _parts.meadow->Plant(std::move(covered), bottom - origin.y, _layout.CellSide);
}

GridMathPuzzleClue::Place GridMathPuzzle::GetTileDestination(int tile) const {
  const int hole = _model.HoleOf(tile);
  if (hole == None) return {.Position = _layout.Slots[tile], .Side = _layout.TileSide, .IsHole = false};
  return {.Position = _layout.FieldCentre + _layout.Cells[hole],
          .Side = _layout.CellSide - CellGap,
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
    const bool hasTileArrived = tile != None && !TileView(tile).IsMoving();
    const bool isHole = _model.TypeOf(index) == CellType::Space;
    if (hasTileArrived) TileView(tile).Cell().ShowCorrectness(correctness, isAnimated);
    if (_cells[index] && !isHole) _cells[index]->ShowCorrectness(correctness, isAnimated);
  }
}

// --- the player's moves

void GridMathPuzzle::SetTutorialMode(bool isInTutorial) {
  _isInTutorial = isInTutorial;
  // The tutorial shows the number of its current step where the long bed grows.
  _parts.meadow->ShowLongBed(!isInTutorial);
  const bool isEnabled = !isInTutorial;
  for (const auto& cell : _cells) {
    if (!cell) continue;
    cell->EnabledTap = isEnabled;
    cell->EnabledDrag = isEnabled;
  }
  for (const Tile& tile : _clues) tile.View->SetEnabled(isEnabled, isEnabled);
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
  marker.SetSize({_layout.CellSide + 3, _layout.CellSide + 3});
  marker.SetPosition(_layout.FieldCentre + _layout.Cells[_selected]);
  _parts.marker->SetRadius(_layout.CellSide * 0.26f);
}

void GridMathPuzzle::OnSelectClueCell(int tile) {
  if (_model.HoleOf(tile) != None) return OnSelectCell(_model.HoleOf(tile));
  if (_selected != None) LinkToCell(tile, _selected, Movement::Fly);
}

void GridMathPuzzle::OnDragStart(int tile) {
  const int hole = _model.HoleOf(tile);
  _clues[tile].HoleBeforeDrag = hole;
  _clues[tile].SelectionBeforeDrag = _selected;
  OnSelectCell(None);
  TileView(tile).Lift();
  if (hole == None) return;
  _model.PlaceTile(tile, None);
  CalculateEquations();
}

void GridMathPuzzle::OnDragEnd(int tile) {
  const bool isTileDestroyed = tile >= std::ssize(_clues) || !_clues[tile].View || !_content;
  if (isTileDestroyed) return;
  if (!TileView(tile).Dragger().WasDragged()) {
    LinkToCell(tile, _clues[tile].HoleBeforeDrag, Movement::Slide);
    return OnSelectCell(_clues[tile].SelectionBeforeDrag);
  }
  const int hole = FindHoleForDroppedTile(tile);
  LinkToCell(tile, hole, Movement::Slide);
  if (hole != None) TileView(tile).PlacedByDrag.Invoke();
}

// Returns None if the tile isn't near a hole that accepts it.
int GridMathPuzzle::FindHoleForDroppedTile(int tile) const {
  const auto acceptsTile = [this](int hole) { return hole != None && _cells[hole]->EnabledDrag; };
  const int holeNearTile = GetClosestCell(TileView(tile).node().WorldPosition());
  if (acceptsTile(holeNearTile)) return holeNearTile;
  if (!_isInTutorial) return None;
  // A dragged tile is shown above the finger. In the tutorial, it is enough if the finger is over the hole.
  const int holeNearFinger = GetClosestCell(TileView(tile).Dragger().PointerPosition());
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

void GridMathPuzzle::LinkToCell(int tile, int hole, Movement movement) {
  OnSelectCell(None);
  const int replacedTile = _model.PlaceTile(tile, hole);
  if (replacedTile != None) MoveToDestination(replacedTile, Movement::Slide);
  MoveToDestination(tile, movement);
  OnFieldChanged.Invoke();
}

void GridMathPuzzle::MoveToDestination(int tile, Movement movement) {
  const auto onArrived = [this, tile] { OnTileArrived(tile); };
  if (movement == Movement::Fly)
    TileView(tile).FlyTo(GetTileDestination(tile), onArrived);
  else
    TileView(tile).SlideTo(GetTileDestination(tile), onArrived);
}

void GridMathPuzzle::OnTileArrived(int tile) {
  CalculateEquations();
  const int hole = _model.HoleOf(tile);
  if (hole == None) return;
  const Correctness correct = _model.Correct(hole);
  ui::PlaySound(correct == Correctness::Wrong ? base::SoundType::Error : base::SoundType::EditValue);
  TileView(tile).AnimateCorrectness(correct);
}

}  // namespace math
