#include "game/core/level/level_progress.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/game/core/boards.h"

namespace game::tests {
namespace {

using namespace LevelProgressSerializer;
using base::Bytes;
using Item = SettingsItemType;

TEST(LevelProgress, WrapsAGameInAnEnvelopeOfItsKind) {
  const auto config = SerializeLevelConfig(MakeConfig(GameMode::Classic));
  ASSERT_TRUE(config && config->size() > 30);
  const std::uint16_t inner = static_cast<std::uint16_t>(config->size() - 30);
  const auto low = [](std::uint16_t n) { return static_cast<std::uint8_t>(n); };
  const auto high = [](std::uint16_t n) { return static_cast<std::uint8_t>(n >> 8); };
  const std::uint16_t content = inner + 3;
  const Bytes expected = {
      0x01, 0x11, 0x00, 0x01, 0x00,         0x13,          0,          0,          0,    0x07, 0x00,
      0x1A, 0,    0,    0,    low(content), high(content), 0,          0,          0xAA, 0x02, 0x00,
      0xC9, 0x01, 0xD1, 0xC9, 0xAA,         0x00,          low(inner), high(inner)};
  EXPECT_EQ(Bytes(config->begin(), config->begin() + 30), expected);
  EXPECT_EQ((*config)[30], 1) << "the inner container";
  EXPECT_EQ((*config)[31], 15);

  const auto data = SerializeLevelData(LevelData(GameMode::Killer));
  ASSERT_TRUE(data && data->size() > 32);
  EXPECT_EQ((*data)[1], 13);
  EXPECT_EQ((*data)[19], 130);
  EXPECT_EQ((*data)[27], 1);
  EXPECT_EQ((*data)[31], 12);
}

TEST(LevelProgress, ComesBackAsItWas) {
  for (const GameMode mode : {GameMode::Classic, GameMode::Killer}) {
    Board board(MakeConfig(mode, {0, 1}), {Item::MistakesLimit, Item::AutoCheckMistakes});
    board->Config().SetTimeLimit(660, 600);
    LevelData& data = board->Data();
    for (int i = 2; i < 30; ++i) board->Cells().SetCell(i, 5, i % 7 == 0 ? PlacedBy::Hint : PlacedBy::Player);
    board->Edits().ToggleEdit({4, 8}, 3);
    board->Edits().SetEditsBits({5, 8}, 1 << 2 | 1 << 9, PlacedBy::Hint);
    data.EditEnabled = true;
    data.FastMode = true;
    data.HintsCount.Set(4);
    data.RewardedCells[6] = true;
    data.SelectedCellPosition = {5, 8};
    data.Statistics.TimePlayed = 61.5f;
    data.Analytics.AddFastModeFillCell(6);
    if (mode == GameMode::Classic) board->Config().Groups.clear();
    board->Config().SignsInfo.clear();
    board->Config().EvenCells.clear();

    const auto config = TryDeserializeLevelConfig(*SerializeLevelConfig(board->Config()));
    ASSERT_TRUE(config);
    EXPECT_EQ(*config, board->Config());

    const auto read = TryDeserializeLevelData(*SerializeLevelData(data));
    ASSERT_TRUE(read);
    EXPECT_EQ(*SerializeLevelData(*read), *SerializeLevelData(data));
    EXPECT_EQ(read->Mode, mode);
    EXPECT_EQ(read->Cells, data.Cells);
    EXPECT_EQ(read->Edits[77], 1 << 2 | 1 << 9 | 1 << 10);
    EXPECT_EQ(read->FastMode, true);
    EXPECT_EQ(read->HintsCount.Value(), 4);
    EXPECT_EQ(read->SelectedCellPosition, data.SelectedCellPosition);
    EXPECT_EQ(*read->Analytics, *data.Analytics);
    ASSERT_EQ(read->History.Count(), 25);
    for (int age = 0; age < 25; ++age) EXPECT_EQ(read->History[age], data.History[age]);
  }
}

// When a saved level is continued in fast mode, the digit of the selected cell becomes the chosen digit. To
// keep the player's choice, a different cell may be saved as the selected one.
TEST(LevelProgress, SelectsNoDigitThatThePlayerHasNotChosen) {
  constexpr int Given1 = 0, Empty = 1, Hinted3 = 2, Placed4 = 3, Placed9 = 80;
  struct {
    const char* what;
    int selected;
    std::optional<int> chosen;
    int saved;
  } const cases[] = {
      {"the digit of the cell", Placed4, 4, Placed4},
      {"one that stands elsewhere", Placed4, 1, Given1},
      {"one that only a hint has placed", Placed4, 3, Hinted3},
      {"one that stands nowhere", Placed4, 5, Empty},
      {"any, and an empty cell", 40, 4, 40},
      {"none, after a hint", Hinted3, 0, Empty},
      {"none, though there are more of the cell's digit", Placed4, 0, Empty},
      {"none, for the last copy was placed", Placed9, 0, Placed9},
      {"not known, in a game that was only read", Hinted3, {}, Hinted3},
  };
  for (const GameMode mode : {GameMode::Classic, GameMode::Killer}) {
    Board board(MakeConfig(mode, {Given1}));
    board->Cells().SetCell(Hinted3, 3, PlacedBy::Hint);
    board->Cells().SetCell(Placed4, 4);
    for (int row = 0; row < 9; ++row) board->Cells().SetCell(9 * row + 8, 9);
    LevelData& data = board->Data();
    for (const auto& [what, selected, chosen, saved] : cases) {
      data.SelectedCellPosition = board->GetInverseFlattenIndex(selected);
      data.ChosenDigit = chosen;
      for (const bool isFast : {true, false}) {
        data.FastMode = isFast;
        const auto read = TryDeserializeLevelData(*SerializeLevelData(data));
        EXPECT_EQ(board->Cells().IndexOf(read->SelectedCellPosition), isFast ? saved : selected) << what;
      }
    }
  }
}

TEST(LevelProgress, UndoesTheNewestMovesFirstWhenContinued) {
  Board board(MakeConfig(GameMode::Classic));
  for (int cell = 0; cell < 40; ++cell) board->Cells().SetCell(cell, 5);
  const auto data = TryDeserializeLevelData(*SerializeLevelData(board->Data()));
  ASSERT_TRUE(data);
  data->LocalSettings.ConnectToPlayerSettings(board.settings, board.rules);
  BoardModel continued(board->Config(), data, board.rules);
  for (int cell = 39; cell >= 15; --cell) {
    ASSERT_TRUE(continued.Undo());
    EXPECT_EQ(data->Cells[cell], 0);
    EXPECT_EQ(data->Cells[cell - 1], 5);
  }
  EXPECT_FALSE(continued.Undo());
}

TEST(LevelProgress, KeepsNothingOfOtherVariantsOrDamage) {
  for (const GameMode mode : {GameMode::Jigsaw, GameMode::MoreLess, GameMode::EvenOdd}) {
    EXPECT_FALSE(TryDeserializeLevelConfig(*SerializeLevelConfig(MakeConfig(mode))));
    EXPECT_FALSE(TryDeserializeLevelData(*SerializeLevelData(LevelData(mode))));
  }
  Bytes mixed = *SerializeLevelData(LevelData(GameMode::Classic));
  mixed[27] = 1;  // the header now says that this is a killer level
  EXPECT_FALSE(TryDeserializeLevelData(mixed));
  EXPECT_FALSE(TryDeserializeLevelData({}));
  LevelConfig unfit = MakeConfig(GameMode::Classic);
  unfit.CellsData.pop_back();
  EXPECT_FALSE(TryDeserializeLevelConfig(*SerializeLevelConfig(unfit)));
}

TEST(LevelProgress, IsMendedOrRefusedBeforeItIsPlayed) {
  using Damage = void (*)(LevelData&);
  const std::pair<Damage, bool> cases[] = {
      {[](LevelData&) {}, true},
      {[](LevelData& d) { d.RewardedCells.clear(); }, true},
      {[](LevelData& d) { d.RewardedCells.pop_back(); }, false},
      {[](LevelData& d) { d.Cells.pop_back(); }, false},
      {[](LevelData& d) { d.Edits.push_back(0); }, false},
      {[](LevelData& d) { d.Cells[3] = 19; }, false},
      {[](LevelData& d) { d.Cells[3] = -1; }, false},
      {[](LevelData& d) {
         d.SelectedCellPosition = {9, 0};
       },
       false},
      {[](LevelData& d) { d.Statistics.TimePlayed = std::numeric_limits<float>::quiet_NaN(); }, false},
      {[](LevelData& d) {
         d.History.Push(std::vector<int>(81), std::vector<int>(81), {-1, -1});
       },
       true},
      {[](LevelData& d) {
         d.History.Push(std::vector<int>(81), std::vector<int>(81), {0, 9});
       },
       false},
      {[](LevelData& d) { d.History.Push(std::vector<int>(80), std::vector<int>(81), {}); }, false},
  };
  int number = 0;
  for (const auto& [damage, isPlayable] : cases) {
    Board board(MakeConfig(GameMode::Classic, {0}));
    board->Cells().SetCell(1, 2, PlacedBy::Hint);
    board->Cells().SetCell(2, 9);
    damage(board->Data());
    LevelProgress progress{.Id = 7,
                           .Data = std::make_shared<LevelData>(GameMode::Classic),
                           .Level = board->Config(),
                           .Version = "1.2"};
    progress.Data = TryDeserializeLevelData(*SerializeLevelData(board->Data()));
    const auto read = TryDeserializeLevelProgress(*SerializeLevelProgress(progress));
    EXPECT_EQ(read.has_value(), isPlayable) << "case " << number;
    if (number++ != 1) continue;
    const auto& rewarded = read->Data->RewardedCells;
    EXPECT_TRUE(rewarded[0] && rewarded[1] && !rewarded[2] && !rewarded[3]);
    EXPECT_EQ(read->Version, "1.2");
  }
}

TEST(LevelProgress, KnowsTheKindOfSettings) {
  struct Case {
    LocalSettingsType type;
    bool limit, playersLimit, expected;
  };
  using enum LocalSettingsType;
  for (const Case& c :
       {Case{Default, true, true, true}, Case{Default, true, false, false}, Case{Dc, false, true, false},
        Case{Dc, true, true, true}, Case{LiveOps, false, false, true}}) {
    const auto read =
        TryDeserializeLevelData(*SerializeLevelData(LevelData(GameMode::Classic, c.type, c.limit)));
    ASSERT_TRUE(read);
    PlayersSettings settings;
    settings.values[Item::MistakesLimit] = c.playersLimit;
    const Rules rules;
    read->LocalSettings.ConnectToPlayerSettings(settings, rules);
    EXPECT_EQ(read->LocalSettings.Type(), c.type);
    EXPECT_EQ(read->LocalSettings.GetValue(Item::MistakesLimit), c.expected);
  }
}

}  // namespace
}  // namespace game::tests
