// Generates a grid of crossing equations from a level code. The same code always produces the same grid,
// unless its seed is 0 (random).
#pragma once

#include <string>

#include "base/signal.h"
#include "game/equations/gen_params.h"
#include "game/equations/grid_text.h"

namespace game {

class MathPuzzleGenerator {
 public:
  // Both functions throw std::invalid_argument if the code or the parameters are invalid. If a seed produces
  // no usable grid, they try the next one. After 150 attempts, they log an error and return an unfinished
  // grid.
  GridText GenerateLevel(std::string_view code);
  GridText GenerateField(MpGenParams params);
  // Tries only the seed in `params`. Returns std::nullopt if it produces no usable grid, or if `params` are
  // invalid.
  static std::optional<GridText> TryGenerateWithSeed(const MpGenParams& params);

  // Describes the last result: the number of cells, equations, attempts and filling passes. Example:
  //   [Set 61; Eq (13);  Gen: 2 (1 fills) ]
  const std::string& ResultInfo() const { return _resultInfo; }
  // Raised when a grid is finished. Passes its parameters, with the seed that produced it, or 0 if that seed
  // was random.
  base::Signal<const MpGenParams&> OnGenerationDone;

 private:
  void ReportFailure();

  std::string _resultInfo;
};

}  // namespace game
