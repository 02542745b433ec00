/*
 * Turns levels into bytes and back, and checks the byte layout, what survives, and what is
 * refused. Puzzle and state are serialised separately, each in an envelope with its variant, and
 * LevelProgress combines the two with an id and a version. Saving also returns bytes for the
 * invalid levels used here, so a refusal shows up as an empty result of the TryDeserialize
 * functions. A loaded state is connected to the player's settings before a board or a check uses
 * those settings.
 */
#include "game/core/level/level_progress.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/game/core/boards.h"

namespace game::tests {
namespace {

using namespace LevelProgressSerializer;
using base::Bytes;
using Item = SettingsItemType;

// Positions in a serialised level. An envelope, which stores the variant of the level, surrounds the actual
// puzzle or state.
constexpr std::size_t PayloadTypeOffset = 1, SchemaOffset = 19, VariantOffset = 27, ContentOffset = 30;

// The lowest byte comes first, and bits that don't fit are dropped. For example, 300 in two bytes
// becomes {44, 1}, because 300 = 1 * 256 + 44.
Bytes LittleEndian(std::size_t value, int byteCount) {
  Bytes bytes;
  for (int i = 0; i < byteCount; ++i) bytes.push_back(static_cast<std::uint8_t>(value >> (8 * i)));
  return bytes;
}

TEST(LevelProgress, PuzzleHasAnEnvelopeWithItsVariant) {
  const Bytes saved = SerializeLevelConfig(CreateSampleLevel(GameMode::Classic)).value();
  // Has to come before the subtraction: sizes are unsigned, so too few bytes would wrap around to
  // a huge puzzle size.
  ASSERT_GT(saved.size(), ContentOffset);
  const std::size_t puzzleSize = saved.size() - ContentOffset;
  // The parts follow each other without gaps. The first seven take 1 + 2 + 2 + 4 + 2 + 4 + 4 = 19
  // bytes, the schema offset, and the 7 bytes of the schema lead to the content offset, 26. The 3
  // bytes added to the content size are the variant and the two bytes of the puzzle size.
  const std::pair<const char*, Bytes> expectedParts[] = {
      {"format version", {1}},
      {"payload type", {17, 0}},
      {"payload version", {1, 0}},
      {"schema offset", {19, 0, 0, 0}},
      {"schema size", {7, 0}},
      {"content offset", {26, 0, 0, 0}},
      {"content size", LittleEndian(puzzleSize + 3, 4)},
      {"schema", {170, 2, 0, 201, 1, 209, 201}},
      {"record id", {170}},
      {"variant", {0}},
      {"puzzle size", LittleEndian(puzzleSize, 2)},
      {"format version of the puzzle", {1}},
      {"payload type of the puzzle", {15, 0}},
  };
  auto position = saved.begin();
  for (const auto& [name, expected] : expectedParts) {
    const auto end = position + static_cast<std::ptrdiff_t>(expected.size());
    EXPECT_EQ(Bytes(position, end), expected) << name;
    position = end;
  }
}

TEST(LevelProgress, StateHasAnEnvelopeWithItsVariant) {
  constexpr int EnvelopeType = 13, EnvelopeRecordId = 130, KillerVariant = 1, KillerStateType = 12;
  const Bytes saved = SerializeLevelData(LevelData(GameMode::Killer)).value();
  // The payload type of the inner state takes up bytes 31 and 32, of which the last check reads
  // the lower one.
  ASSERT_GT(saved.size(), ContentOffset + 2);
  EXPECT_EQ(saved[PayloadTypeOffset], EnvelopeType);
  EXPECT_EQ(saved[SchemaOffset], EnvelopeRecordId) << "a schema begins with the id of its record";
  EXPECT_EQ(saved[VariantOffset], KillerVariant);
  EXPECT_EQ(saved[ContentOffset + PayloadTypeOffset], KillerStateType);
}

// Makes moves, and changes many of the values that are saved.
void ChangeWholeState(Board& board) {
  // Fills 28 cells, four of them (7, 14, 21 and 28) by a hint. The player's 24 moves and the note
  // toggled below are enough for the 25 undo steps that the test expects.
  for (int cell = 2; cell < 30; ++cell)
    board->Cells().SetCell(cell, 5, cell % 7 == 0 ? PlacedBy::Hint : PlacedBy::Player);
  board->Edits().ToggleEdit({4, 8}, 3);
  board->Edits().SetEditsBits({5, 8}, NoteBits(2, 9), PlacedBy::Hint);
  LevelData& data = board->Data();
  data.EditEnabled = true;
  data.FastMode = true;
  data.HintsCount.Set(4);
  data.RewardedCells[6] = true;
  // This cell is empty. In fast mode, a filled one could be replaced by another cell when saving,
  // and the selected cells would differ after loading.
  data.SelectedCellPosition = {5, 8};
  data.Statistics.TimePlayed = 61.5f;
  data.Analytics.AddFastModeFillCell(6);
}

// Removes the parts that aren't saved for classic and killer levels, because they belong to other variants.
void RemovePartsOfOtherVariants(LevelConfig& level) {
  // Killer levels keep their groups, which are the cages. Any part that isn't saved would make the
  // comparison after loading fail.
  if (level.Mode == GameMode::Classic) level.Groups.clear();
  level.SignsInfo.clear();
  level.EvenCells.clear();
}

TEST(LevelProgress, PuzzleIsTheSameAfterLoading) {
  for (const GameMode mode : {GameMode::Classic, GameMode::Killer}) {
    LevelConfig level = CreateSampleLevel(mode, GivenCells{0, 1});
    level.SetTimeLimit(660, 600);
    RemovePartsOfOtherVariants(level);
    EXPECT_EQ(TryDeserializeLevelConfig(SerializeLevelConfig(level).value()), level);
  }
}

TEST(LevelProgress, StateIsTheSameAfterLoading) {
  // Notes 2 and 9 are 4 + 512 and the mark is 1024, so 1540 is expected in cell 8 * 9 + 5 = 77.
  constexpr int NotesOfHint = NoteBits(2, 9) | HintMark;
  constexpr int UndoSteps = 25;
  for (const GameMode mode : {GameMode::Classic, GameMode::Killer}) {
    Board board(CreateSampleLevel(mode, GivenCells{0, 1}), {Item::MistakesLimit, Item::AutoCheckMistakes});
    ChangeWholeState(board);
    const LevelData& saved = board->Data();
    const auto loaded = TryDeserializeLevelData(SerializeLevelData(saved).value());
    ASSERT_TRUE(loaded);
    // Covers all saved values at once, but can't notice a value that is never written. The
    // separate checks below can.
    EXPECT_EQ(SerializeLevelData(*loaded), SerializeLevelData(saved));
    EXPECT_EQ(loaded->Mode, mode);
    EXPECT_EQ(loaded->Cells, saved.Cells);
    EXPECT_EQ(loaded->Edits[77], NotesOfHint);
    EXPECT_EQ(loaded->FastMode, true);
    EXPECT_EQ(loaded->HintsCount.Value(), 4);
    EXPECT_EQ(loaded->SelectedCellPosition, saved.SelectedCellPosition);
    EXPECT_EQ(*loaded->Analytics, *saved.Analytics);
    ASSERT_EQ(loaded->History.Count(), UndoSteps);
    for (int age = 0; age < UndoSteps; ++age) EXPECT_EQ(loaded->History[age], saved.History[age]);
  }
}

// When a saved level is continued in fast mode, the game chooses the digit of the selected cell. If this
// would change the player's choice, a different cell is saved as the selected one: a cell with the digit that
// the player has chosen, or an empty cell.
TEST(LevelProgress, SavesACellWithTheChosenDigitAsSelectedInFastMode) {
  // Each value is the index of a cell, and the number in its name is the digit there: cell 3
  // contains a 4.
  constexpr int Given1 = 0, Empty = 1, Hinted3 = 2, Placed4 = 3, Placed9 = 80;
  constexpr int NoDigit = 0;
  struct Case {
    const char* chosen;
    int selectedCell;
    // 0 means that the player has chosen no digit. Without a value the choice is unknown, and the
    // selected cell is kept.
    std::optional<int> chosenDigit;
    int savedCell;
  };
  // For example, cell 3 with its 4 is selected, but the player has chosen 1. Cell 0 contains a 1,
  // so it is saved instead. A 5 is nowhere on the board, so the empty cell 1 is saved.
  const Case cases[] = {
      {"the digit of the selected cell", Placed4, 4, Placed4},
      {"a digit that is in another cell", Placed4, 1, Given1},
      {"a digit that only a hint has placed", Placed4, 3, Hinted3},
      {"a digit that isn't on the board", Placed4, 5, Empty},
      {"any digit, while an empty cell is selected", CentreCell, 4, CentreCell},
      {"no digit, after a hint", Hinted3, NoDigit, Empty},
      {"no digit, although there are more copies of the cell's digit", Placed4, NoDigit, Empty},
      {"no digit, because the last copy was placed", Placed9, NoDigit, Placed9},
      {"unknown, in a level that was only loaded", Hinted3, std::nullopt, Hinted3},
  };
  for (const GameMode mode : {GameMode::Classic, GameMode::Killer}) {
    Board board(CreateSampleLevel(mode, {Given1}));
    board->Cells().SetCell(Hinted3, 3, PlacedBy::Hint);
    board->Cells().SetCell(Placed4, 4);
    // Places all nine 9s in the last column, down to cell 80. The case about the last copy depends
    // on this: with fewer copies, an empty cell would be saved.
    for (int row = 0; row < 9; ++row) board->Cells().SetCell(9 * row + 8, 9);
    LevelData& data = board->Data();
    for (const auto& [chosen, selectedCell, chosenDigit, savedCell] : cases)
      for (const bool isFastMode : {true, false}) {
        data.SelectedCellPosition = board->GetInverseFlattenIndex(selectedCell);
        data.ChosenDigit = chosenDigit;
        data.FastMode = isFastMode;
        const auto loaded = TryDeserializeLevelData(SerializeLevelData(data).value());
        EXPECT_EQ(board->Cells().IndexOf(loaded->SelectedCellPosition), isFastMode ? savedCell : selectedCell)
            << "chosen: " << chosen;
      }
  }
}

TEST(LevelProgress, ContinuedLevelUndoesTheNewestMovesFirst) {
  // Only the last 25 of the 40 moves can be undone, which empties cells 39 down to 15. Cells 0 to
  // 14 keep their digits when Undo finally returns false.
  constexpr int Moves = 40, UndoSteps = 25;
  Board board(CreateSampleLevel(GameMode::Classic));
  for (int cell = 0; cell < Moves; ++cell) board->Cells().SetCell(cell, 5);
  const auto loaded = TryDeserializeLevelData(SerializeLevelData(board->Data()).value());
  ASSERT_TRUE(loaded);
  loaded->LocalSettings.ConnectToPlayerSettings(board.settings, board.rules);
  BoardModel continuedBoard(board->Config(), loaded, board.rules);
  for (int cell = Moves - 1; cell >= Moves - UndoSteps; --cell) {
    // The board works on the loaded state itself, so the result can be read there. The cell before
    // shows that only one move was undone.
    ASSERT_TRUE(continuedBoard.Undo());
    EXPECT_EQ(loaded->Cells[cell], 0);
    EXPECT_EQ(loaded->Cells[cell - 1], 5);
  }
  EXPECT_FALSE(continuedBoard.Undo());
}

TEST(LevelProgress, SavesNothingForOtherVariants) {
  for (const GameMode mode : {GameMode::Jigsaw, GameMode::MoreLess, GameMode::EvenOdd}) {
    // Saving still returns bytes here, or value() would throw. It is loading that refuses them.
    EXPECT_FALSE(TryDeserializeLevelConfig(SerializeLevelConfig(CreateSampleLevel(mode)).value()));
    EXPECT_FALSE(TryDeserializeLevelData(SerializeLevelData(LevelData(mode)).value()));
  }
}

TEST(LevelProgress, RefusesInvalidBytes) {
  EXPECT_FALSE(TryDeserializeLevelData({}));

  constexpr std::uint8_t KillerVariant = 1;
  Bytes classicStateInKillerEnvelope = SerializeLevelData(LevelData(GameMode::Classic)).value();
  // Changes the variant from 0 to 1 while the state inside remains a classic one. Loading requires
  // the two to agree.
  classicStateInKillerEnvelope[VariantOffset] = KillerVariant;
  EXPECT_FALSE(TryDeserializeLevelData(classicStateInKillerEnvelope));

  LevelConfig levelWithMissingCell = CreateSampleLevel(GameMode::Classic);
  levelWithMissingCell.CellsData.pop_back();
  EXPECT_FALSE(TryDeserializeLevelConfig(SerializeLevelConfig(levelWithMissingCell).value()));
}

// Saves and loads a level after `change` has changed its state. The level contains a given digit, a digit
// placed by a hint, and a wrong digit.
std::optional<LevelProgress> SaveAndLoad(void (*change)(LevelData&)) {
  Board board(CreateSampleLevel(GameMode::Classic, {0}));
  board->Cells().SetCell(1, 2, PlacedBy::Hint);
  board->Cells().SetCell(2, 9);
  change(board->Data());
  // The state passes through bytes twice, first alone and then as part of the progress. The result
  // doesn't tell which of the two steps refused it.
  const LevelProgress progress{.Id = 7,
                               .Data = TryDeserializeLevelData(SerializeLevelData(board->Data()).value()),
                               .Level = board->Config(),
                               .Version = "1.2"};
  return TryDeserializeLevelProgress(SerializeLevelProgress(progress).value());
}

void AddUndoStep(LevelData& data, std::size_t cellCount, CellPosition selectedCell) {
  data.History.Push(std::vector<int>(cellCount), std::vector<int>(81), selectedCell);
}

TEST(LevelProgress, RefusesAnInvalidState) {
  struct Case {
    const char* change;
    void (*apply)(LevelData&);
    bool isValid = false;
  };
  constexpr bool IsValid = true;
  // Digits placed by a hint are stored with 9 added, so 18 is the largest valid value and 19 is
  // just too large. Coordinates range from 0 to 8, but an undo step may contain {-1, -1} if no
  // cell was selected.
  const Case cases[] = {
      {"none", [](LevelData&) {}, IsValid},
      {"missing rewarded cell", [](LevelData& data) { data.RewardedCells.pop_back(); }},
      {"missing cell", [](LevelData& data) { data.Cells.pop_back(); }},
      {"notes of an additional cell", [](LevelData& data) { data.Edits.push_back(0); }},
      {"digit too large", [](LevelData& data) { data.Cells[3] = 19; }},
      {"digit too small", [](LevelData& data) { data.Cells[3] = -1; }},
      {"selected cell outside the board", [](LevelData& data) { data.SelectedCellPosition.x = 9; }},
      {"play time isn't a number",
       [](LevelData& data) { data.Statistics.TimePlayed = std::numeric_limits<float>::quiet_NaN(); }},
      {"undo step without a selected cell",
       [](LevelData& data) {
         AddUndoStep(data, 81, {-1, -1});
       },
       IsValid},
      {"undo step with an invalid selected cell",
       [](LevelData& data) {
         AddUndoStep(data, 81, {0, 9});
       }},
      {"undo step with a missing cell", [](LevelData& data) { AddUndoStep(data, 80, {}); }},
  };
  for (const auto& [change, apply, isValid] : cases)
    EXPECT_EQ(SaveAndLoad(apply).has_value(), isValid) << change;
}

TEST(LevelProgress, MarksCorrectCellsAsRewardedIfAnOldGameDidNotSaveThat) {
  // An empty list is accepted and filled in, unlike a list that lacks a single cell.
  const auto loaded = SaveAndLoad([](LevelData& data) { data.RewardedCells.clear(); });
  ASSERT_TRUE(loaded);
  const std::vector<bool> firstCells(loaded->Data->RewardedCells.begin(),
                                     loaded->Data->RewardedCells.begin() + 4);
  // The given digit and the hint's digit are correct, the 9 in cell 2 is wrong, and cell 3 is
  // empty. The additional parentheses keep the macro from splitting the list at its commas.
  EXPECT_EQ(firstCells, (std::vector{true, true, false, false}));
  EXPECT_EQ(loaded->Version, "1.2");
}

TEST(LevelProgress, SavesWhetherTheLevelLimitsMistakes) {
  constexpr auto DailyChallenge = LocalSettingsType::Dc, LiveEvent = LocalSettingsType::LiveOps;
  struct Case {
    const char* name;
    LocalSettingsType type;
    bool levelHasLimit, playerWantsLimit;
    bool isLimited;
  };
  // In the first four cases the limit applies only if both the level and the player want it. In a
  // live event it applies although neither does.
  const Case cases[] = {
      {"both", LocalSettingsType::Default, true, true, true},
      {"not wanted by the player", LocalSettingsType::Default, true, false, false},
      {"challenge without a limit", DailyChallenge, false, true, false},
      {"challenge with a limit", DailyChallenge, true, true, true},
      {"live events are always limited", LiveEvent, false, false, true},
  };
  for (const auto& [name, type, levelHasLimit, playerWantsLimit, isLimited] : cases) {
    SCOPED_TRACE(name);
    // The saved state knows only the type and the level's own limit. The player's wish comes from
    // the settings that are connected after loading.
    const LevelData saved(GameMode::Classic, type, levelHasLimit);
    const auto loaded = TryDeserializeLevelData(SerializeLevelData(saved).value());
    ASSERT_TRUE(loaded);
    PlayersSettings playerSettings;
    playerSettings.values[Item::MistakesLimit] = playerWantsLimit;
    const Rules rules;
    loaded->LocalSettings.ConnectToPlayerSettings(playerSettings, rules);
    EXPECT_EQ(loaded->LocalSettings.Type(), type);
    EXPECT_EQ(loaded->LocalSettings.GetValue(Item::MistakesLimit), isLimited);
  }
}

}  // namespace
}  // namespace game::tests
