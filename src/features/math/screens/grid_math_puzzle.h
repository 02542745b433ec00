// The grid of the math puzzle, and the "bank" with the tiles that aren't placed yet. Empty cells are called
// holes. Not mirrored for right-to-left languages, because equations are always read from left to right.
#pragma once

#include "engine/scene/layout.h"
#include "features/math/screens/grid_math_puzzle_clue.h"
#include "features/math/screens/math_layout.h"
#include "features/math/screens/meadow.h"
#include "ui/device/safe_area.h"

namespace math {

class GridMathPuzzle final : public engine::Component {
 public:
  // Fields: safeArea, fence, meadow, field, tray, carvings, slots, tiles, marker
  //   path, pathShadow, cell, tile, slot, carving: templates
  void Describe(engine::Fields& fields) override;
  void OnRectChanged() override { RefreshGridLayout(); }

  void SetupGridData(game::GridText text, std::span<const std::int16_t> savedData);
  const game::EquationGrid& Model() const { return _model; }
  void SetBannerHeight(float height);
  void SetFooterHeight(float height);
  // Uses the footer's space for the grid and the bank. If a tile is moving, waits until it has arrived,
  // because a new layout would end its movement.
  void RemoveFooterWhenIdle();
  // Marks the equations as right or wrong, and raises OnLevelFinished if all are correct.
  void CalculateEquations();
  // Returns a node with all cells and placed tiles for the win screen. This component is empty afterwards.
  engine::Node& Finalize();
  engine::Node& Field() const { return *_field; }

  // In the tutorial, all cells and tiles are disabled. Each step then enables those that the player needs.
  void SetTutorialMode(bool isInTutorial);
  CellMathPuzzle* GetCellByIndex(int index) const { return _cells.at(index).Get(); }
  GridMathPuzzleClue* GetClueByIndex(int index) const { return _clues.at(index).View.Get(); }

  base::Signal<> OnFieldChanged;    // a tile was moved, or there is a new grid
  base::Signal<> OnFieldRefreshed;  // the positions of all cells and tiles were updated
  base::Signal<> OnLevelFinished;

 private:
  static constexpr int None = game::EquationGrid::None;

  void CreatePaths(engine::Template& viewTemplate, float offset);
  void CreateCells();
  void CreateTiles();
  void DestroyTiles();
  GridMathPuzzleClue& TileView(int tile) const { return *_clues[tile].View; }
  void RefreshGridLayout();
  void UpdateLayout();
  void CarveFreePlaces();
  void PlantMeadow();
  GridMathPuzzleClue::Place GetTileDestination(int tile) const;
  void ShowCorrectness(bool isAnimated);

  void OnSelectCell(int hole);
  void PlaceMarker();
  void OnSelectClueCell(int tile);
  void OnDragStart(int tile);
  void OnDragEnd(int tile);
  int FindHoleForDroppedTile(int tile) const;
  int GetClosestCell(base::Vec2 worldPosition) const;
  enum class Movement { Slide, Fly };
  void LinkToCell(int tile, int hole, Movement movement);
  void MoveToDestination(int tile, Movement movement);
  void OnTileArrived(int tile);

  struct Parts {
    base::Ref<ui::SafeAreaContent> safeArea;
    base::Ref<Meadow> meadow;
    base::Ref<engine::Node> fence, tray, carvingParent, slotParent, tileParent;
    base::Ref<engine::Image> marker;
    engine::Template pathTemplate, pathShadowTemplate, cellTemplate, tileTemplate, slotTemplate,
        carvingTemplate;
  } _parts;
  base::Ref<engine::Node> _field;
  base::Ref<engine::Node> _content;  // the parent of all cells

  game::EquationGrid _model;
  std::vector<base::Ref<CellMathPuzzle>> _cells;  // null where the grid has no cell
  struct Path {
    base::Ref<engine::Image> View;
    int First = 0, Last = 0;  // the indices of the cells at both ends
    float Offset = 0;  // how much higher the path is drawn than its cells, as a fraction of a cell's side
  };
  std::vector<Path> _paths;  // the ground around each row and column of connected cells, and its shadows
  struct Tile {
    base::Ref<GridMathPuzzleClue> View;
    base::Ref<engine::Node> Slot;  // the tile's place in the bank
    // The hole that contained the tile and the selected hole, before the player last picked up the tile.
    int HoleBeforeDrag = None;
    int SelectionBeforeDrag = None;
  };
  std::vector<Tile> _clues;  // in the order of the bank
  MathLayout _layout;
  float _bannerHeight = 0;
  float _footerHeight = 0;
  int _selected = None;
  bool _isInTutorial = false;
  engine::Tween _markerPulse;
  engine::Tween _footerRemoval;
};

}  // namespace math
