// Generates one grid of crossing equations:
//  1. Place numbers at regular intervals, remove some of them at random, and mirror the rest.
//  2. Connect the numbers to form empty equations, such as "0#0=0".
//  3. Fill in the equations, and keep the largest connected piece of the grid.
//  4. Remove at least one number from each equation. The player has to fill these holes.
#pragma once

#include <vector>

#include "base/runtime.h"
#include "base/seeded_random.h"
#include "game/equations/working_field.h"

namespace game {

class GridAttempt {
 public:
  explicit GridAttempt(const MpGenParams& params);

  // Fills the grid and creates its holes. `clues` receives the removed numbers. Returns false if the grid is
  // too small, doesn't reach all borders, or has too many holes.
  bool FillAndCreateHoles(std::u16string& clues);

  const std::u16string& Field() const { return _field.Cells; }
  const std::string& Summary() const { return _summary; }
  int FillPasses() const { return _fillPasses; }

 private:
  std::vector<GridPoint> ChooseNumberPositions();
  GridPoint MirrorHorizontally(GridPoint point) const { return {_field.MirrorCoordinate(point.x), point.y}; }
  GridPoint MirrorVertically(GridPoint point) const { return {point.x, _field.MirrorCoordinate(point.y)}; }
  GridPoint RotateBy180(GridPoint point) const { return MirrorHorizontally(MirrorVertically(point)); }
  GridPoint RotateBy90(GridPoint point) const { return {_field.MirrorCoordinate(point.y), point.x}; }
  std::vector<GridPoint> AddSymmetricPoints(std::vector<GridPoint> cells) const;
  void PlaceSkeletons(const std::vector<GridPoint>& numbers);
  bool ChekExpression(GridPoint middle, GridPoint direction);
  void FixEquationDirections();
  bool IsLargeEnough(const std::vector<int>& connectedCells) const;
  bool ReachesAllBorders(const std::vector<int>& connectedCells) const;
  std::u16string AddHoles(std::vector<int> equations);
  void ReplaceNumberByHole(const std::array<GridPoint, 3>& numbers, std::u16string& clues);

  WorkingField _field;
  base::SeededRandom _random;
  bool _symX = _field.Params.If(SymOptions::SymX);
  bool _symY = _field.Params.If(SymOptions::SymY);
  bool _isRotated = _field.Params.If(SymOptions::SymOptB);
  int _fillPasses = 0;
  std::string _summary;
};

}  // namespace game
