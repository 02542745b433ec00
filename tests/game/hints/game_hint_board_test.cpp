#include "game/hints/game_hint_board.h"

#include <gtest/gtest.h>

#include "game/hints/smart_hint_provider.h"
#include "game/hints/smart_hint_solutions_provider.h"
#include "tests/game/core/boards.h"
#include "tests/game/hints/puzzles.h"

namespace game::tests {
namespace {

TEST(GameHintBoard, IsOnlyForBoardsWithPlainBoxes) {
  for (const auto& [mode, has] : std::map<GameMode, bool>{{GameMode::Classic, true},
                                                          {GameMode::MoreLess, true},
                                                          {GameMode::EvenOdd, true},
                                                          {GameMode::Killer, false},
                                                          {GameMode::Jigsaw, false}})
    EXPECT_EQ(HasSmartHints(MakeConfig(mode)), has) << static_cast<int>(mode);
  LevelConfig wide = MakeConfig(GameMode::Classic);
  wide.Width = wide.Height = wide.MaxNumber = wide.NonetWidth = 6;
  wide.NonetHeight = 1;
  EXPECT_FALSE(HasSmartHints(wide));
}

// A player who only ever asks for hints, and whose notes are not kept for him.
TEST(GameHintBoard, LeadsARunningGameToItsEnd) {
  base::Random random(3);
  for (int i = 0; i < 20; ++i) {
    const Puzzle puzzle = MakePuzzle(random);
    LevelConfig config = MakeConfig(GameMode::Classic);
    for (int cell = 0; cell < GridCells; ++cell) {
      config.CellsData[cell] = puzzle.solution[cell];
      config.CellsVisibilityData[cell] = puzzle.givens[cell] != 0;
    }
    Board board(config);
    board->Cells().SetCell(std::distance(puzzle.givens.begin(), std::ranges::find(puzzle.givens, 0)),
                           random.Range(1, 10), false, false);

    GameHintBoard forHints(*board);
    SmartHintProvider provider;
    while (const SmartHintSolution* hint = provider.Prepare(forHints).FindSolution(AllTechniques)) {
      const std::pair before{board->Data().Cells, board->Data().Edits};
      if (hint->Type == HintSolution::incorrect_numbers)
        provider.ApplyIncorrectNumbers(hint->InterestingCells);
      else if (!hint->CorrectedEdits.empty())
        provider.SetCorrectedEdits(hint->CorrectedEdits);
      else
        board->Cells().SetCell(hint->Cell, hint->Num, true, false);
      ASSERT_NE(before, std::pair(board->Data().Cells, board->Data().Edits))
          << ToString(hint->Type) << " in puzzle " << i;
    }
    EXPECT_TRUE(board->IsResolved()) << "puzzle " << i;
  }
}

}  // namespace
}  // namespace game::tests
