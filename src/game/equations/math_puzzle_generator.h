// Turns a level code into a grid of crossing equations: the same grid on every device.
#pragma once

#include <string>

#include "base/signal.h"
#include "game/equations/gen_params.h"
#include "game/equations/grid_text.h"

namespace game {

class MathPuzzleGenerator {
 public:
  // Both throw std::invalid_argument for what is no code, or is outside the limits. When 150 seeds in a row
  // give no good grid, that is logged and the answer is the last attempt.
  GridText GenerateLevel(std::string_view code);
  GridText GenerateField(MpGenParams params);
  // With this very seed, or none.
  static std::optional<GridText> TryOnce(const MpGenParams& params);

  // "[Set 61; Eq (13);  Gen: 2 (1 fills) ]": cells, equations, attempts, passes of the filling.
  const std::string& ResultInfo() const { return _resultInfo; }
  base::Signal<const MpGenParams&> OnGenerationDone;  // with the seed that passed

 private:
  std::string _resultInfo;
};

}  // namespace game
