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
LevelConfig CreatePuzzle(GameMode mode) {
  if (mode == GameMode::Kakuro) return CreateSampleKakuro();
  LevelConfig config = CreateSampleLevel(mode, GivenCells{0, 30, 80});
  if (mode == GameMode::Jigsaw)
    for (auto& region : config.Groups)
      for (int& cell : region) cell = (cell + 1) % 81;
  return config;
}

// Makes the same random move on both boards, for example a player's move, a hint or an autocomplete step.
void PlayRandomMove(BoardModel& board, ReferenceBoard& reference, base::Random& random) {
  const int cell = random.Range(0, board.Config().CellCount());
  const CellPosition position = board.GetInverseFlattenIndex(cell);
  const int answer = board.Cells().GetCellAnswer(cell);
  const bool isGuess = random.Range(0, 3) == 0;
  const int digit = isGuess ? random.Range(1, 10) : answer;
  const int percent = random.Range(0, 100);  // determines the kind of the move
  EventType completed = EventType::None;
  const auto subscription =
      board.AfterCellStateChanged.Subscribe([&](const CellChangedMeta& change, CellState) {
        using enum EventType;
        completed =
            change.Type & (HLineComplete | VLineComplete | NonetComplete | CageComplete | AllComplete);
      });

  ASSERT_EQ(board.Cells().IsCellMutable(cell), reference.IsOpen(cell));
  if (percent < 12) {
    board.Undo();
    reference.Undo();
  } else if (percent < 20) {
    board.Cells().ClearCell(cell);
    reference.Clear(cell);
  } else if (!reference.IsOpen(cell)) {
    return;
  } else if (percent < 45) {
    board.Edits().ToggleEdit(position, digit);
    reference.ToggleNote(cell, digit);
  } else if (percent < 48) {
    const int notes = NoteBits(answer, digit);
    board.Edits().SetEditsBits(position, notes, PlacedBy::Hint);
    reference.ShowNotesOfHint(cell, notes);
  } else if (percent < 52) {
    const bool isLocked = true;
    board.Cells().SetCell(cell, answer, percent % 2 == 0 ? PlacedBy::Hint : PlacedBy::Autocomplete);
    EXPECT_EQ(completed, reference.SetDigit(cell, answer, isLocked));
  } else {
    const bool isLocked = false;
    board.Cells().SetCell(cell, digit);
    EXPECT_EQ(completed, reference.SetDigit(cell, digit, isLocked));
  }
}

// Plays random moves on a board and a reference board, and compares the two boards after each move.
void PlayRandomGame(GameMode mode, bool checksMistakes, bool removesNotes, base::Random& random) {
  constexpr int Moves = 1500;
  const LevelConfig level = CreatePuzzle(mode);
  Board board(level);
  board.settings.values = {{Item::AutoCheckMistakes, checksMistakes}, {Item::AutoRemoveNotes, removesNotes}};
  ReferenceBoard reference(level, checksMistakes, removesNotes);
  for (int move = 0; move < Moves; ++move) {
    PlayRandomMove(*board, reference, random);
    ASSERT_EQ(board->Data().Cells, reference.cells) << "move " << move;
    ASSERT_EQ(board->Data().Edits, reference.notes) << "move " << move;
    ASSERT_EQ(board->Data().Statistics.AllMistakes, reference.mistakes) << "move " << move;
    ASSERT_EQ(board->Data().Statistics.Turns, reference.turns) << "move " << move;
  }
}

TEST(BoardModel, PlaysLikeTheReferenceBoard) {
  base::Random random(2026);
  for (const GameMode mode : {GameMode::Classic, GameMode::Killer, GameMode::Jigsaw, GameMode::MoreLess,
                              GameMode::Kakuro, GameMode::EvenOdd})
    for (const bool checksMistakes : {true, false})
      for (const bool removesNotes : {true, false}) {
        SCOPED_TRACE(testing::Message() << "mode " << static_cast<int>(mode) << ", checks mistakes "
                                        << checksMistakes << ", removes notes " << removesNotes);
        PlayRandomGame(mode, checksMistakes, removesNotes, random);
      }
}

TEST(BoardModel, NotifiesSubscribersOfTheDigitBeforeTheRemovedNote) {
  Board board(CreateSampleLevel(GameMode::Classic), {Item::AutoRemoveNotes, Item::AutoCheckMistakes});
  const CellPosition sameRow{5, 0}, unrelatedCell{8, 8};
  for (const CellPosition position : {sameRow, unrelatedCell}) board->Edits().ToggleEdit(position, 1);
  std::vector<std::string> signals;
  const auto record = [&](const std::string& signal, const CellChangedMeta& change) {
    signals.push_back(signal + std::to_string(change.CellPosition.x) + std::to_string(change.CellPosition.y));
  };
  const auto afterChanged =
      board->AfterCellChanged.Subscribe([&](const CellChangedMeta& change) { record("after", change); });
  const auto changed =
      board->CellChanged.Subscribe([&](const CellChangedMeta& change) { record("changed", change); });
  const auto stateChanged =
      board->AfterCellStateChanged.Subscribe([&](const CellChangedMeta& change, CellState state) {
        EXPECT_EQ(state, CellState::Ok);
        record("state", change);
      });
  board->Cells().SetCell(TopLeft, 1);
  EXPECT_THAT(signals, ElementsAre("changed00", "after00", "state00", "changed50", "after50"));
}

TEST(BoardModel, UndoKeepsDigitsOfHints) {
  constexpr int PlayersCell = 2, HintedCell = 1, HintedDigit = 2;
  Board board(CreateSampleLevel(GameMode::Classic));
  board->Cells().SetCell(PlayersCell, 5);
  board->Cells().SetCell(HintedCell, HintedDigit, PlacedBy::Hint);
  EXPECT_TRUE(board->Undo());
  EXPECT_EQ(board->Cells().GetCell(PlayersCell), 0);
  EXPECT_EQ(board->Cells().GetCell(HintedCell), HintedDigit);
  EXPECT_EQ(board->Data().Cells[HintedCell], HintedDigit + board->Config().MaxNumber) << "it is locked";
  EXPECT_EQ(board->Cells().GetCellState(HintedCell), CellState::Constant);
  EXPECT_FALSE(board->Undo());
}

TEST(BoardModel, UndoKeepsNotesOfHints) {
  constexpr int PlayersCell = 2;
  constexpr CellPosition HintedCell{3, 0};
  Board board(CreateSampleLevel(GameMode::Classic));
  board->Cells().SetCell(PlayersCell, 5);
  board->Edits().SetEditsBits(HintedCell, NoteBits(4), PlacedBy::Hint);
  EXPECT_TRUE(board->Undo());
  EXPECT_EQ(board->Edits().GetBits(HintedCell), NoteBits(4));
}

TEST(BoardModel, UndoDoesNotRestoreNotesInACellThatAHintFilled) {
  constexpr CellPosition HintedCell{1, 0}, PlayersCell{2, 0};
  Board board(CreateSampleLevel(GameMode::Classic));
  board->Edits().ToggleEdit(HintedCell, 2);
  board->Cells().SetCell(PlayersCell, 5);
  board->Cells().SetCell(HintedCell, 2, PlacedBy::Hint);
  EXPECT_TRUE(board->Undo());
  EXPECT_EQ(board->Edits().GetBits(HintedCell), 0);
}

TEST(BoardModel, UndoSelectsTheCellOfTheMove) {
  constexpr CellPosition FilledCell{2, 0}, OtherCell{0, 5};
  Board board(CreateSampleLevel(GameMode::Classic));
  board->Data().SelectedCellPosition = FilledCell;
  board->Cells().SetCell(FilledCell, 5);
  board->Data().SelectedCellPosition = OtherCell;
  board->Undo();
  EXPECT_EQ(board->Data().SelectedCellPosition, FilledCell);
}

TEST(BoardModel, UndoDoesNotRestoreNotesThatAHintRemoved) {
  constexpr CellPosition CellInSameRow{5, 0}, CellOfLastMove{8, 8};
  Board board(CreateSampleLevel(GameMode::Classic), {Item::AutoRemoveNotes});
  board->Edits().ToggleEdit(CellInSameRow, 1);
  board->Edits().ToggleEdit(CellOfLastMove, 1);
  board->Cells().SetCell(TopLeft, 1, PlacedBy::Hint);
  board->Undo();
  EXPECT_EQ(board->Edits().GetBits(CellOfLastMove), 0);
  EXPECT_EQ(board->Edits().GetBits(CellInSameRow), 0);
}

TEST(BoardModel, UndoRestoresANoteThatThePlayerWroteAfterAHint) {
  constexpr CellPosition CellInSameRow{5, 0};
  Board board(CreateSampleLevel(GameMode::Classic), {Item::AutoRemoveNotes});
  board->Cells().SetCell(TopLeft, 1, PlacedBy::Hint);
  board->Edits().ToggleEdit(CellInSameRow, 1);
  EXPECT_EQ(board->Edits().GetBits(CellInSameRow), NoteBits(1));
  board->Edits().ToggleEdit(CellInSameRow, 1);
  EXPECT_EQ(board->Edits().GetBits(CellInSameRow), 0);
  board->Undo();
  EXPECT_EQ(board->Edits().GetBits(CellInSameRow), NoteBits(1));
}

TEST(BoardModel, UndoDoesNotRestoreAMistakeThatAHintReplacedByNotes) {
  constexpr CellPosition CellWithMistake{0, 0}, CellInSameRow{2, 0};
  constexpr int WrongDigit = 2;
  Board board(CreateSampleLevel(GameMode::Classic), {Item::AutoRemoveNotes});
  board->Cells().SetCell(CellWithMistake, WrongDigit);
  SolveCell(*board, CentreCell);
  board->Edits().SetEditsBits(CellWithMistake, NoteBits(1, 3), PlacedBy::Hint);
  board->Cells().SetCell(CellInSameRow, 3, PlacedBy::Hint);
  EXPECT_EQ(board->Edits().GetBits(CellWithMistake), NoteBits(1)) << "the note 3 is removed automatically";

  EXPECT_TRUE(board->Undo());
  EXPECT_EQ(board->Cells().GetCell(CentreCell), 0);
  EXPECT_EQ(board->Cells().GetCell(CellWithMistake), 0);
  EXPECT_EQ(board->Edits().GetBits(CellWithMistake), NoteBits(1));
}

TEST(BoardModel, ReportsACompleteRowWhenUndoRestoresItsLastDigit) {
  Board board(CreateSampleLevel(GameMode::Classic));
  for (int cell = 0; cell < 9; ++cell) SolveCell(*board, cell);
  board->Cells().ClearCell(4);
  EventType reported = EventType::None;
  const auto subscription =
      board->CellChanged.Subscribe([&](const CellChangedMeta& change) { reported = change.Type; });
  board->Undo();
  EXPECT_EQ(reported, EventType::Undone | EventType::HLineComplete);
}

TEST(BoardModel, KeepsOnlyTheNewestUndoSteps) {
  constexpr int Moves = 30, StoredSteps = 25;
  Board board(CreateSampleLevel(GameMode::Classic));
  for (int cell = 0; cell < Moves; ++cell) board->Cells().SetCell(cell, 9);
  for (int step = 0; step < StoredSteps; ++step) EXPECT_TRUE(board->Undo());
  EXPECT_FALSE(board->Undo());
  for (int cell = 0; cell < Moves; ++cell) {
    const bool isTooOldToUndo = cell < Moves - StoredSteps;
    EXPECT_EQ(board->Cells().GetCell(cell), isTooOldToUndo ? 9 : 0);
  }
}

TEST(BoardModel, CountsTheRemainingCopiesOfADigit) {
  Board board(CreateSampleLevel(GameMode::Classic));
  constexpr int Fours = 10, Sixes = 8;  // a solved board has nine copies of each digit
  for (int cell = 0; cell < Fours; ++cell)
    board->Cells().SetCell(cell, 4, cell % 2 == 0 ? PlacedBy::Hint : PlacedBy::Player);
  for (int cell = Fours; cell < Fours + Sixes; ++cell) board->Cells().SetCell(cell, 6);
  std::vector<int> usedUpDigits;
  board->GetUsedNumbers(usedUpDigits);
  EXPECT_THAT(usedUpDigits, ElementsAre(4));
  const int remainingFours = board->GetCountUsedNumber(4), remainingSixes = board->GetCountUsedNumber(6);
  EXPECT_EQ(remainingFours, 0);
  EXPECT_EQ(remainingSixes, 1);
}

TEST(BoardModel, CallsAListenerOnceWhenAnAnimationHasEnded) {
  Board board(CreateSampleLevel(GameMode::Classic));
  constexpr BoardState Animation = BoardState::AutocompleteAnimation;
  constexpr bool IsRunning = false;  // the listeners wait until the animation isn't running
  int calls = 0;
  board->AddConditionedBoardStateListener(Animation, IsRunning, [&] { ++calls; });
  EXPECT_EQ(calls, 1) << "no animation is running yet";

  board->AddBoardState(Animation);
  board->AddConditionedBoardStateListener(Animation, IsRunning, [&] {
    ++calls;
    board->AddBoardState(Animation);  // a callback may change the state again
  });
  EXPECT_EQ(calls, 1);
  board->RemoveBoardState(Animation);
  EXPECT_EQ(calls, 2);
  board->RemoveBoardState(Animation);
  EXPECT_EQ(calls, 2);
}

TEST(BoardModel, SelectsTheFirstEmptyCellOrElseTheLastCell) {
  const Board classic(CreateSampleLevel(GameMode::Classic, GivenCells{0, 1, 2}));
  EXPECT_EQ(classic.model->Data().SelectedCellPosition, (CellPosition{3, 0}));
  const Board kakuro(CreateSampleKakuro());
  EXPECT_EQ(kakuro.model->Data().SelectedCellPosition, (CellPosition{1, 1}));
  LevelConfig solvedLevel = CreateSampleKakuro();
  solvedLevel.CellsVisibilityData = solvedLevel.CellsData;
  const Board solved(solvedLevel);
  EXPECT_EQ(solved.model->Data().SelectedCellPosition, (CellPosition{3, 4}));
}

TEST(BoardModel, UpdatesTheOtherCellsOfACage) {
  Board board(CreateSampleLevel(GameMode::Killer));
  std::vector<std::pair<int, EventType>> changes;  // the column of the cell, and what has happened
  const auto subscription = board->CellChanged.Subscribe(
      [&](const CellChangedMeta& change) { changes.emplace_back(change.CellPosition.x, change.Type); });
  board->Cells().SetCell(1, 2);  // the first cage consists of the cells 0 to 3
  EXPECT_THAT(changes, ElementsAre(std::pair(1, EventType::None), std::pair(0, EventType::Update),
                                   std::pair(2, EventType::Update), std::pair(3, EventType::Update)));
}

TEST(BoardModel, IgnoresEvenDigitsInOddCellsWithoutCountingAMistake) {
  constexpr int OddCell = 6;
  Board board(CreateSampleLevel(GameMode::EvenOdd), {Item::AutoCheckMistakes});
  ASSERT_EQ(board->Cells().GetCellAnswer(OddCell), 7);
  board->Cells().SetCell(OddCell, 4);
  EXPECT_EQ(board->Cells().GetCell(OddCell), 0);
  EXPECT_FALSE(board->Undo());

  board->Cells().SetCell(OddCell, 3);
  EXPECT_EQ(board->Cells().GetCellState(OddCell), CellState::Error);
  EXPECT_EQ(board->Data().Statistics.Mistakes, 1) << "only the odd digit is a mistake";
}

// Only the killer edition of the game uses cage sums to mark wrong cells. The cage in this test has four
// cells and the sum 10.
TEST(BoardModel, ChecksCageSumsOnlyInTheKillerEdition) {
  struct Case {
    std::vector<int> digits;  // entered into the first cells of the cage
    CellState killerState;    // the state of the first cell in the killer edition
  };
  const Case cases[] = {
      {{1, 2}, CellState::Ok},       {{2, 9}, CellState::Error},       {{1, 9}, CellState::Error},
      {{4, 3, 2, 1}, CellState::Ok}, {{4, 3, 2, 5}, CellState::Error}, {{1, 2, 3, 1}, CellState::Error},
  };
  for (const auto& [digits, killerState] : cases)
    for (const GameMode edition : {GameMode::Killer, GameMode::Classic}) {
      Rules rules;
      rules.applicationMode = edition;
      Board board(CreateSampleLevel(GameMode::Killer), {Item::HighlightDuplicates}, rules);
      int cell = 0;
      for (const int digit : digits) board->Cells().SetCell(cell++, digit);
      const CellState expected = edition == GameMode::Killer ? killerState : CellState::Ok;
      EXPECT_EQ(board->Cells().GetCellState(TopLeft), expected) << testing::PrintToString(digits);
    }
}

}  // namespace
}  // namespace game::tests
