#include "game/core/board/board_model.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/random.h"
#include "tests/game/core/reference_board.h"

namespace game::tests {
namespace {

using testing::ElementsAre;
using Item = SettingsItemType;

// Creates a puzzle of any mode. In the jigsaw puzzle, no region is the same as an ordinary box.
LevelConfig MakePuzzle(GameMode mode) {
  if (mode == GameMode::Kakuro) return MakeKakuro();
  LevelConfig config = MakeConfig(mode, {0, 30, 80});
  if (mode == GameMode::Jigsaw)
    for (auto& region : config.Groups)
      for (int& cell : region) cell = (cell + 1) % 81;
  return config;
}

// Makes the same random move on both boards, for example a move of the player, a hint or a step of the
// autocomplete.
void PlayRandomMove(BoardModel& board, ReferenceBoard& reference, base::Random& random) {
  const int cell = random.Range(0, board.Config().CellCount());
  const int x = board.GetInverseFlattenIndex(cell).x, y = board.GetInverseFlattenIndex(cell).y;
  const int answer = board.Cells().GetCellAnswer(cell);
  const int digit = random.Range(0, 3) == 0 ? random.Range(1, 10) : answer;
  const int kind = random.Range(0, 100);
  int completion = 0;
  const auto watch = board.AfterCellStateChanged.Subscribe([&](const CellChangedMeta& meta, CellState) {
    constexpr int Completions = 4 | 8 | 16 | 32 | 64;
    completion = static_cast<int>(meta.Type) & Completions;
  });

  ASSERT_EQ(board.Cells().IsCellMutable(cell), reference.IsOpen(cell));
  if (kind < 12) {
    board.Undo();
    reference.Undo();
  } else if (kind < 20) {
    board.Cells().ClearCell(cell);
    reference.Clear(cell);
  } else if (!reference.IsOpen(cell)) {
    return;
  } else if (kind < 45) {
    board.Edits().ToggleEdit({x, y}, digit);
    reference.Toggle(cell, digit);
  } else if (kind < 48) {
    board.Edits().SetEditsBits({x, y}, 1 << answer | 1 << digit, PlacedBy::Hint);
    reference.HintNotes(cell, 1 << answer | 1 << digit);
  } else if (kind < 52) {
    board.Cells().SetCell(cell, answer, kind % 2 == 0 ? PlacedBy::Hint : PlacedBy::Autocomplete);
    EXPECT_EQ(completion, reference.Set(cell, answer, true));
  } else {
    board.Cells().SetCell(cell, digit);
    EXPECT_EQ(completion, reference.Set(cell, digit, false));
  }
}

TEST(BoardModel, PlaysLikeTheReferenceBoard) {
  base::Random random(2026);
  for (const GameMode mode : {GameMode::Classic, GameMode::Killer, GameMode::Jigsaw, GameMode::MoreLess,
                              GameMode::Kakuro, GameMode::EvenOdd})
    for (const bool checked : {true, false})
      for (const bool removesNotes : {true, false}) {
        SCOPED_TRACE(testing::Message() << "mode " << static_cast<int>(mode) << " checked " << checked);
        const LevelConfig config = MakePuzzle(mode);
        Board board(config);
        board.settings.values = {{Item::AutoCheckMistakes, checked}, {Item::AutoRemoveNotes, removesNotes}};
        ReferenceBoard reference(config, checked, removesNotes);
        for (int move = 0; move < 1500; ++move) {
          PlayRandomMove(*board, reference, random);
          ASSERT_EQ(board->Data().Cells, reference.cells) << "move " << move;
          ASSERT_EQ(board->Data().Edits, reference.notes) << "move " << move;
          ASSERT_EQ(board->Data().Statistics.AllMistakes, reference.mistakes) << "move " << move;
          ASSERT_EQ(board->Data().Statistics.Turns, reference.turns) << "move " << move;
        }
      }
}

TEST(BoardModel, TellsOfEveryChangeInOrder) {
  Board board(MakeConfig(GameMode::Classic), {Item::AutoRemoveNotes, Item::AutoCheckMistakes});
  board->Edits().ToggleEdit({5, 0}, 1);
  board->Edits().ToggleEdit({8, 8}, 1);  // not in the row, column or box of the first cell
  std::vector<std::string> heard;
  const auto hear = [&](std::string name, const CellChangedMeta& meta) {
    heard.push_back(name + std::to_string(meta.CellPosition.x) + std::to_string(meta.CellPosition.y));
  };
  const auto after = board->AfterCellChanged.Subscribe([&](const CellChangedMeta& m) { hear("after", m); });
  const auto changed = board->CellChanged.Subscribe([&](const CellChangedMeta& m) { hear("changed", m); });
  const auto state = board->AfterCellStateChanged.Subscribe([&](const CellChangedMeta& m, CellState s) {
    EXPECT_EQ(s, CellState::Ok);
    hear("state", m);
  });
  board->Cells().SetCell(0, 1);
  EXPECT_THAT(heard, ElementsAre("changed00", "after00", "state00", "changed50", "after50"));
}

TEST(BoardModel, UndoLeavesWhatHintsPlaced) {
  Board board(MakeConfig(GameMode::Classic));
  board->Edits().ToggleEdit({1, 0}, 2);
  board->Data().SelectedCellPosition = {2, 0};
  board->Cells().SetCell(2, 5);
  board->Data().SelectedCellPosition = {0, 5};
  board->Cells().SetCell(1, 2, PlacedBy::Hint);  // the hint replaces the note
  board->Edits().SetEditsBits({3, 0}, 1 << 4, PlacedBy::Hint);

  EXPECT_TRUE(board->Undo());
  EXPECT_EQ(board->Cells().GetCell(2), 0);
  EXPECT_EQ(board->Cells().GetCell(1, true), 11);
  EXPECT_EQ(board->Cells().GetCellState(1), CellState::Constant);
  EXPECT_EQ(board->Edits().GetBits(1), 0) << "a locked cell holds no notes";
  EXPECT_EQ(board->Edits().GetBits(3), 1 << 4);
  EXPECT_EQ(board->Data().SelectedCellPosition, (CellPosition{2, 0}));
  EXPECT_TRUE(board->Undo());
  EXPECT_FALSE(board->Undo());
}

TEST(BoardModel, UndoLeavesOutTheNotesThatAHintStruckOut) {
  Board board(MakeConfig(GameMode::Classic), {Item::AutoRemoveNotes});
  const CellPosition beside{5, 0};
  board->Edits().ToggleEdit(beside, 1);
  board->Edits().ToggleEdit({8, 8}, 1);
  board->Cells().SetCell(0, 1, PlacedBy::Hint);
  board->Undo();
  EXPECT_EQ(board->Edits().GetBits(beside), 0);
  board->Edits().ToggleEdit(beside, 1);  // the player writes this note again
  board->Edits().ToggleEdit(beside, 1);
  board->Undo();
  EXPECT_EQ(board->Edits().GetBits(beside), 1 << 1);
}

TEST(BoardModel, UndoDoesNotBringBackTheMistakeThatAHintRemoved) {
  Board board(MakeConfig(GameMode::Classic), {Item::AutoRemoveNotes});
  board->Cells().SetCell(0, 2);
  board->Cells().SetCell(40, board->Cells().GetCellAnswer(40));
  board->Edits().SetEditsBits({0, 0}, 1 << 1 | 1 << 3, PlacedBy::Hint);
  board->Cells().SetCell(2, 3, PlacedBy::Hint);  // the next hint removes the note 3
  EXPECT_EQ(board->Edits().GetBits(0), 1 << 1);
  EXPECT_TRUE(board->Undo());
  EXPECT_EQ(board->Cells().GetCell(0), 0);
  EXPECT_EQ(board->Edits().GetBits(0), 1 << 1);
}

TEST(BoardModel, CompletesALineAgainByUndo) {
  Board board(MakeConfig(GameMode::Classic));
  for (int i = 0; i < 9; ++i) board->Cells().SetCell(i, i + 1);
  board->Cells().ClearCell(4);
  EventType type = EventType::None;
  const auto listener = board->CellChanged.Subscribe([&](const CellChangedMeta& meta) { type = meta.Type; });
  board->Undo();
  EXPECT_EQ(type, EventType::Undone | EventType::HLineComplete);
}

TEST(BoardModel, KeepsTheNewestUndoSteps) {
  Board board(MakeConfig(GameMode::Classic));
  for (int i = 0; i < 30; ++i) board->Cells().SetCell(i, 9);
  for (int i = 0; i < 25; ++i) EXPECT_TRUE(board->Undo());
  EXPECT_FALSE(board->Undo());
  for (int i = 0; i < 30; ++i) EXPECT_EQ(board->Cells().GetCell(i), i < 5 ? 9 : 0);
}

TEST(BoardModel, KnowsWhichDigitsAreUsedUp) {
  Board board(MakeConfig(GameMode::Classic));
  for (int i = 0; i < 10; ++i) board->Cells().SetCell(i, 4, i % 2 == 0 ? PlacedBy::Hint : PlacedBy::Player);
  for (int i = 10; i < 18; ++i) board->Cells().SetCell(i, 6);
  std::vector<int> used;
  board->GetUsedNumbers(used);
  EXPECT_THAT(used, ElementsAre(4));
  EXPECT_EQ(board->GetCountUsedNumber(4), 0);
  EXPECT_EQ(board->GetCountUsedNumber(6), 1);
}

TEST(BoardModel, CallsBackOnceWhenAStateIsReached) {
  Board board(MakeConfig(GameMode::Classic));
  constexpr BoardState Animation = BoardState::AutocompleteAnimation;
  int calls = 0;
  board->AddConditionedBoardStateListener(Animation, false, [&] { ++calls; });
  EXPECT_EQ(calls, 1);
  board->AddBoardState(Animation);
  board->AddConditionedBoardStateListener(Animation, false, [&] {
    ++calls;
    board->AddBoardState(Animation);  // a callback may change the state again
  });
  board->RemoveBoardState(Animation);
  EXPECT_EQ(calls, 2);
  board->RemoveBoardState(Animation);
  EXPECT_EQ(calls, 2);
}

TEST(BoardModel, SelectsTheFirstCellThatCanBeFilled) {
  EXPECT_EQ(Board(MakeConfig(GameMode::Classic, {0, 1, 2}))->Data().SelectedCellPosition,
            (CellPosition{3, 0}));
  EXPECT_EQ(Board(MakeKakuro())->Data().SelectedCellPosition, (CellPosition{1, 1}));
  LevelConfig allGiven = MakeKakuro();
  allGiven.CellsVisibilityData = allGiven.CellsData;
  EXPECT_EQ(Board(allGiven)->Data().SelectedCellPosition, (CellPosition{3, 4}));
}

TEST(BoardModel, RedrawsTheRestOfACage) {
  Board board(MakeConfig(GameMode::Killer));
  std::vector<std::pair<int, EventType>> events;
  const auto listener = board->CellChanged.Subscribe([&](const CellChangedMeta& meta) {
    events.push_back({meta.CellPosition.x, meta.Type});
  });
  board->Cells().SetCell(1, 2);
  EXPECT_THAT(events, ElementsAre(std::pair(1, EventType::None), std::pair(0, EventType::Update),
                                  std::pair(2, EventType::Update), std::pair(3, EventType::Update)));
}

TEST(BoardModel, IgnoresDigitsOfTheWrongParityAndCountsOthers) {
  Board board(MakeConfig(GameMode::EvenOdd), {Item::AutoCheckMistakes});
  board->Cells().SetCell(6, 4);  // the solution of this cell is 7, which is odd
  EXPECT_EQ(board->Cells().GetCell(6), 0);
  EXPECT_FALSE(board->Undo());
  board->Cells().SetCell(6, 3);
  EXPECT_EQ(board->Cells().GetCellState(6), CellState::Error);
  EXPECT_EQ(board->Data().Statistics.Mistakes, 1);
}

// Only the killer edition of the game checks cage sums to mark wrong cells. The solution of this cage is 1 +
// 2 + 3 + 4 = 10.
TEST(BoardModel, JudgesCageSumsInAKillerEdition) {
  struct Case {
    std::vector<int> digits;
    CellState first;
  };
  for (const auto& [digits, first] :
       {Case{{1, 2}, CellState::Ok}, Case{{2, 9}, CellState::Error}, Case{{1, 9}, CellState::Error},
        Case{{4, 3, 2, 1}, CellState::Ok}, Case{{4, 3, 2, 5}, CellState::Error},
        Case{{1, 2, 3, 1}, CellState::Error}})
    for (const GameMode edition : {GameMode::Killer, GameMode::Classic}) {
      Rules rules;
      rules.applicationMode = edition;
      Board board(MakeConfig(GameMode::Killer), {Item::HighlightDuplicates}, rules);
      for (std::size_t i = 0; i < digits.size(); ++i) board->Cells().SetCell(static_cast<int>(i), digits[i]);
      EXPECT_EQ(board->Cells().GetCellState(0), edition == GameMode::Killer ? first : CellState::Ok);
    }
}

}  // namespace
}  // namespace game::tests
