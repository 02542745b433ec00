// Generates one grid of crossing equations:
//  1. Arrange empty equations (equation_arranger.h).
//  2. Fill them in (equation_filler.h), and keep the largest connected piece of the grid.
//  3. Remove at least one number from each equation. The player has to fill these holes.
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
  std::u16string AddHoles(std::vector<int> equations);
  void ReplaceNumberByHole(const std::array<GridPoint, 3>& numbers, std::u16string& clues);

  WorkingField _field;
  base::SeededRandom _random;
  int _fillPasses = 0;
  std::string _summary;
};

}  // namespace game
