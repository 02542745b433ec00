// The playing field and the bank of tiles. The player taps a hole and then a tile, or drags a tile to a hole.
// Its node covers the safe area and is never mirrored: equations read from left to right in every language.
#pragma once

#include "engine/scene/layout.h"
#include "features/math/screens/grid_math_puzzle_clue.h"
#include "features/math/screens/math_places.h"

namespace math {

class GridMathPuzzle final : public engine::Component {
 public:
  // field, slots, tiles, marker; the templates cell, tile, slot
  void Describe(engine::Fields& fields) override;
  void OnRectChanged() override { RefreshGridLayout(); }

  void SetupGridData(game::GridText text, std::span<const std::int16_t> savedData);
  const game::EquationGrid& Model() const { return _model; }
  void SetBannerHeight(float height);
  // Colours all equations, and raises OnLevelFinished when they hold.
  void CalculateEquations();
  // Writes the tiles into their holes and gives the cells away, for the win screen.
  engine::Node& Finalize();
  engine::Node& Field() const { return *_field; }

  // For the tutorial. While the input is off, only what its step then enables can be used, and a drop also
  // counts where the finger is.
  void SetInputEnabled(bool isOn);
  CellMathPuzzle* GetCellByIndex(int index) const { return _cells.at(index).Get(); }
  GridMathPuzzleClue* GetClueByIndex(int index) const { return _clues.at(index).Get(); }

  base::Signal<> OnFieldChanged;    // a tile has another place, or the grid is new
  base::Signal<> OnFieldRefreshed;  // everything was laid out
  base::Signal<> OnLevelFinished;

 private:
  static constexpr int None = game::EquationGrid::None;

  void MakeCells();
  void MakeClues();
  void RefreshGridLayout();
  void PlaceCells();
  base::Vec2 FromTopLeft(base::Vec2 point) const;
  float CellSide() const;
  GridMathPuzzleClue::Place PlaceOf(int tile) const;
  void ShowMarks(bool animate);

  void OnSelectCell(int hole);
  void PlaceMarker();
  void OnSelectClueCell(int tile);
  void OnDragStart(int tile);
  void OnDragEnd(int tile);
  int GetClosestCell(base::Vec2 world) const;
  void LinkToCell(int tile, int hole, bool fullAnimation);
  void OnArrived(int tile);

  struct Parts {
    base::Ref<engine::Node> slots, tiles;
    base::Ref<engine::Image> marker;
    engine::Template cell, tile, slot;
  } _parts;
  base::Ref<engine::Node> _field;
  base::Ref<engine::Node> _content;  // holds the cells

  game::EquationGrid _model;
  std::vector<base::Ref<CellMathPuzzle>> _cells;  // none where the grid has nothing
  std::vector<base::Ref<GridMathPuzzleClue>> _clues;
  struct Lift {
    int From = None;    // the hole in which the tile was
    int Chosen = None;  // the selected one
  };
  std::vector<Lift> _lifts;  // by tile: before it was last lifted
  MathPlaces _places;
  float _bannerHeight = 0;
  int _selected = None;
  bool _isGuided = false;
  engine::Tween _markerPulse;
};

}  // namespace math
