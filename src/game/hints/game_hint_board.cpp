#include "game/hints/game_hint_board.h"

namespace game {

bool HasSmartHints(const LevelConfig& config) {
  using base::GameMode;
  const bool isPlain = config.Mode == GameMode::Classic || config.Mode == GameMode::MoreLess ||
                       config.Mode == GameMode::EvenOdd;
  return isPlain && config.Width == GridSize && config.Height == GridSize && config.MaxNumber == GridSize &&
         config.NonetWidth == 3 && config.NonetHeight == 3;
}

}  // namespace game
