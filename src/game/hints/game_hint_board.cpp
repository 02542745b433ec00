/*
 * Decides which puzzles can have explained hints, and narrows each cell's possible digits to the
 * parity of its solution in even-odd puzzles.
 */
#include "game/hints/game_hint_board.h"

namespace game {

bool HasSmartHints(const LevelConfig& config) {
  using base::GameMode;
  const bool hasOnlyRowsColumnsAndBoxes = config.Mode == GameMode::Classic ||
                                          config.Mode == GameMode::MoreLess ||
                                          config.Mode == GameMode::EvenOdd;
  // The `grid` tables and digit masks are compile-time constants for this size.
  const bool hasUsualBoardSize =
      config.Width == GridSize && config.Height == GridSize && config.MaxNumber == GridSize;
  const bool hasUsualBoxSize = config.NonetWidth == 3 && config.NonetHeight == 3;
  return hasOnlyRowsColumnsAndBoxes && hasUsualBoardSize && hasUsualBoxSize;
}

int GameHintBoard::AllowedDigits(int cell) const {
  constexpr int OddDigits = 0b10'1010'1010;
  if (_model.Config().Mode != base::GameMode::EvenOdd) return AllDigitsMask;
  // A solution of 4 allows 2, 4, 6 and 8; `AllDigitsMask` keeps the unused bit 0 clear.
  return Solution()[cell] % 2 != 0 ? OddDigits : AllDigitsMask & ~OddDigits;
}

}  // namespace game
