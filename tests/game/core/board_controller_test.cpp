#include "game/core/board/board_controller.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/game/core/game_fixture.h"

namespace game::tests {
namespace {

using base::SoundType;
using testing::ElementsAre;
using Item = SettingsItemType;

// Each case enters digits one after another. Cell 0 contains a given digit, 1. The solution of cell 1 is 2.
TEST(BoardController, TurnsDigitsIntoMovesOrRefusesThem) {
  struct Case {
    std::string name;
    bool checked;
    int cell;
    std::vector<int> digits;
    bool notes;
    int value, mask;
    bool changed;  // whether the last digit changed the board
    std::optional<std::pair<bool, ReasonType>> message;
    std::optional<SoundType> sound;
  };
  const auto Refused = [](bool isConst, ReasonType reason) {
    return std::optional(std::pair(isConst, reason));
  };
  for (
      const Case& c : {
          Case{"right", true, 1, {2}, false, 2, 0, true, {}, SoundType::EditValue},
          Case{
              "right again", true, 1, {2, 2}, false, 2, 0, false, Refused(false, ReasonType::Same_digit), {}},
          Case{"right again, unchecked", false, 1, {2, 2}, false, 0, 0, true, {}, SoundType::EditValue},
          Case{
              "over right", true, 1, {2, 5}, false, 2, 0, false, Refused(false, ReasonType::Wrong_digit), {}},
          Case{"over right, unchecked", false, 1, {2, 5}, false, 5, 0, true, {}, SoundType::EditValue},
          Case{"wrong", true, 1, {5}, false, 5, 0, true, {}, SoundType::Error},
          Case{"wrong again", true, 1, {5, 5}, false, 0, 0, true, {}, SoundType::EditValue},
          Case{"two notes", true, 1, {2, 7}, true, 0, 1 << 2 | 1 << 7, true, {}, SoundType::EditNote},
          Case{"one note twice", true, 1, {7, 7}, true, 0, 0, true, {}, SoundType::EditNote},
          Case{"given",
               true,
               0,
               {5},
               false,
               1,
               0,
               false,
               Refused(true, ReasonType::Preinst_digit),
               SoundType::Error},
          Case{"given, unchecked", false, 0, {5}, false, 1, 0, false, {}, {}},
      }) {
    SCOPED_TRACE(c.name);
    Game game;
    game.settings.values[Item::AutoCheckMistakes] = c.checked;
    game.Start(MakeConfig(GameMode::Classic, {0}));
    bool changed = false;
    for (const int digit : c.digits) {
      game.sounds.clear();
      changed = game.board->TrySetValue({c.cell, 0}, digit, c.notes);
    }
    EXPECT_EQ(changed, c.changed);
    EXPECT_EQ(game.Model().Cells().GetCell(c.cell), c.value);
    EXPECT_EQ(game.Model().Edits().GetBits(c.cell), c.mask);
    EXPECT_EQ(game.window.message, c.message);
    EXPECT_EQ(game.sounds, c.sound ? std::vector{*c.sound} : std::vector<SoundType>());
  }
}

TEST(BoardController, PlacesTheChosenDigitWithEachTap) {
  Game game;
  std::vector<bool> changes;
  const auto clicks = game.signals.CellClicked.Subscribe(
      [&](const base::CellClickedData& data) { changes.push_back(data.Changed); });
  game.Start(MakeConfig(GameMode::Classic));
  game.Tap(4);
  game.input.number = 5;
  game.Tap(13);
  EXPECT_THAT(changes, ElementsAre(false, false, true));  // the first click is the selection at the start
  EXPECT_EQ(game.Model().Cells().GetCell(13), 5);
  EXPECT_EQ(game.Model().Data().SelectedCellPosition, (CellPosition{4, 1}));
}

// The number pad may choose the digit of the selected cell before the player touches anything. This must not
// enter the digit again.
TEST(BoardController, ContinuesAGameWithoutPlayingAMove) {
  Game game;
  game.input.number = 3;
  const LevelConfig config = MakeConfig(GameMode::Classic);
  const auto data = CreateLevelData(config, nullptr, game.settings, game.rules);
  data->Cells[2] = 3;
  data->SelectedCellPosition = {2, 0};
  game.Continue(config, data);
  EXPECT_EQ(data->Cells[2], 3);
  EXPECT_EQ(data->SelectedCellPosition, (CellPosition{2, 0}));
}

TEST(BoardController, OffersOnlyDigitsThatAreLeft) {
  Game game{Item::DisableUsedNumbers};
  game.Start(MakeConfig(GameMode::Classic));
  for (int i = 0; i < 9; ++i) game.Set(i, 4);
  EXPECT_EQ(game.input.Offered(), "12356789");
  game.Model().Data().EditEnabled = true;
  game.board->UpdateNumberInput();
  EXPECT_EQ(game.input.Offered(), "123456789");
}

TEST(BoardController, LetsAFullBoardBePutRight) {
  Game game{Item::DisableUsedNumbers};
  game.Start(MakeConfig(GameMode::Classic));
  Solve(game.Model(), {0, 1});
  game.Set(0, 2);
  EXPECT_EQ(game.input.Offered(), "1");
  for (const auto& [cell, digit] : {std::pair{1, 1}, {0, 1}}) {
    game.Set(cell, digit);
    EXPECT_EQ(game.input.Offered(), "123456789");
  }
  game.Set(1, 2);
  EXPECT_EQ(game.input.Offered(), "") << "it is won";
}

TEST(BoardController, KeepsEvenAndOddApart) {
  Game game;
  game.Start(MakeConfig(GameMode::EvenOdd));
  game.Tap(1);
  EXPECT_EQ(game.input.Offered(), "2468");
  game.Tap(2);
  EXPECT_EQ(game.input.Offered(), "13579");
  game.Model().Data().FastMode = true;
  game.board->UpdateNumberInput();
  EXPECT_EQ(game.input.Offered(), "123456789") << "the digit is chosen before its cell";
}

TEST(BoardController, IgnoresTapsOnClues) {
  Game game;
  game.screenWidth = 640;
  game.Start(MakeKakuro());
  game.Tap(12 + 1);
  EXPECT_EQ(game.Model().Data().SelectedCellPosition, (CellPosition{1, 1}));
  EXPECT_TRUE(game.settings.hidden[Item::KakuroCombinations]) << "no room on a small screen";
}

TEST(BoardController, MagnifiesAnEmptyCellForNotesOnLargeBoardsOfPhones) {
  LevelConfig large;
  large.Width = large.Height = large.MaxNumber = 16;
  large.NonetWidth = large.NonetHeight = 4;
  for (int i = 0; i < 256; ++i) large.CellsData.push_back((i + i / 16 * 4 + i / 64) % 16 + 1);
  large.CellsVisibilityData.resize(256);
  for (const bool isTablet : {false, true}) {
    Game game{Item::AutoRemoveNotes};
    game.isTablet = isTablet;
    game.Start(large);
    game.Model().Data().EditEnabled = true;
    game.Tap(20);
    EXPECT_EQ(game.view.zoomed, !isTablet);
    game.board->Pause();
    EXPECT_FALSE(game.view.zoomed);
    game.board->Resume();
    EXPECT_EQ(game.view.zoomed, !isTablet);
    game.Model().Edits().ToggleEdit({5, 1}, 3);
    game.Set(20, 3);
    EXPECT_FALSE(game.view.zoomed) << "nor the cell beside it, which loses a note";
  }
}

TEST(BoardController, StaysQuietForASecondAfterTheStart) {
  Game game;
  game.Start(MakeConfig(GameMode::Classic));
  game.input.NumberFirstInputChanged.Invoke(5);
  EXPECT_THAT(game.sounds, ElementsAre());
  game.Pass(1);
  game.input.NumberFirstInputChanged.Invoke(5);
  EXPECT_THAT(game.sounds, ElementsAre(SoundType::EditValue));
  EXPECT_EQ(game.view.number, 5);
}

class AutocompletePlaybackTest : public testing::Test {
 protected:
  // Enters a digit that leaves only the cells 8 and 80 empty. Autocomplete then fills both of them.
  void PlayUntilTheEndIsClear() {
    game.Start(MakeConfig(GameMode::Classic));
    Solve(game.Model(), {0, 8, 80});
    game.log.clear();
    game.Set(0, 1);
    ASSERT_TRUE(game.view.playing);
    EXPECT_EQ(game.view.playing->Count(), 2);
    EXPECT_EQ(game.around.autocomplete, AutocompleteType::Final);
    EXPECT_FALSE(game.board->IsInteractive());
    EXPECT_THAT(game.input.locked, ElementsAre(InactivityReason::Autocomplete));
    EXPECT_EQ(game.input.Offered(), "") << "the skip button takes the digits' place";
  }
  void ExpectEnd() {
    EXPECT_TRUE(game.Model().IsResolved());
    EXPECT_FALSE(game.board->IsInteractive()) << "what is won stays so";
    EXPECT_THAT(game.input.locked, ElementsAre(InactivityReason::Won));
    EXPECT_FALSE(game.input.canSkip);
    EXPECT_EQ(game.Model().BoardState(), BoardState::None);
    EXPECT_EQ(std::ranges::count(game.log, "wave"), 1);
  }
  Game game{Item::Autocomplete};
};

TEST_F(AutocompletePlaybackTest, ShowsTheStreakAtTheEnd) {
  PlayUntilTheEndIsClear();
  game.view.Place(*game.view.playing);
  game.view.onComplete();
  EXPECT_EQ(game.window.streak, 2);
  ExpectEnd();
}

TEST_F(AutocompletePlaybackTest, CanBeSkipped) {
  PlayUntilTheEndIsClear();
  const auto skip = game.buttons.onSkip;
  skip();
  EXPECT_EQ(game.window.streak, 0);
  ExpectEnd();
  skip();
  game.view.onComplete();
  ExpectEnd();
}

// Autocomplete fills two cells and shows its message. Meanwhile, the player enters a digit, and autocomplete
// fills the last cell of the board.
TEST_F(AutocompletePlaybackTest, ARunUnderTheMessageOfAnotherPlaysToItsOwnEnd) {
  game.window.isStreakSlow = true;
  game.Start(MakeConfig(GameMode::Classic));
  Solve(game.Model(), {0, 8, 80, 40, 41});
  game.Set(0, 1);
  game.view.Place(game.view.playing.value());
  game.view.onComplete();
  EXPECT_TRUE(game.board->IsInteractive());
  const auto endFirstMessage = game.window.endStreak;

  game.Set(40, game.Model().Cells().GetCellAnswer(40));
  endFirstMessage();
  EXPECT_EQ(game.Model().BoardState(), BoardState::AutocompleteAnimation);
  game.view.Place(*game.view.playing);
  game.view.onComplete();
  ExpectEnd();
}

TEST_F(AutocompletePlaybackTest, ACellMayBeSelectedMeanwhileButNothingWritten) {
  game.Start(MakeConfig(GameMode::Classic));
  Solve(game.Model(), {0, 8, 40, 41});
  game.Set(0, 1);
  game.Tap(40);
  EXPECT_EQ(game.Model().Data().SelectedCellPosition, (CellPosition{4, 4}));
  game.input.number = 1;
  game.Tap(41);
  EXPECT_EQ(game.Model().Cells().GetCell(41), 0);
  game.view.Place(game.view.playing.value());
  game.view.onComplete();
  game.Tap(41);
  EXPECT_EQ(game.Model().Cells().GetCell(41), 1);
}

TEST_F(AutocompletePlaybackTest, EndsWhenTheFocusIsLost) {
  PlayUntilTheEndIsClear();
  game.level->OnApplicationFocus(false);
  EXPECT_TRUE(game.Model().IsResolved());
  EXPECT_EQ(game.Model().BoardState(), BoardState::AutocompleteAnimation);
  game.level->OnApplicationFocus(true);
  ExpectEnd();
}

TEST_F(AutocompletePlaybackTest, IsForgottenWithItsGame) {
  PlayUntilTheEndIsClear();
  const auto complete = game.view.onComplete;
  game.level->Close();
  game.board->UnInitialize();
  complete();
  EXPECT_EQ(game.window.streak, 0);
  EXPECT_THAT(game.input.locked, ElementsAre());
}

TEST(Autocomplete, IsLeftOutWhereItIsNotOffered) {
  struct Case {
    bool enabled;
    base::LevelDifficulty difficulty;
    std::optional<std::string> savedBy;
    bool plays;
  };
  using enum base::LevelDifficulty;
  for (const Case& c : {Case{true, Easy, {}, true}, Case{false, Easy, {}, false}, Case{true, Fast, {}, false},
                        Case{true, Giant, {}, false}, Case{true, Easy, "5.7.9", false},
                        Case{true, Easy, "", false}, Case{true, Easy, "5.10", true}}) {
    Game game{Item::Autocomplete};
    game.rules.autocomplete = c.enabled;
    if (c.savedBy) {
      game.around.saved.emplace();
      game.around.saved->Version = *c.savedBy;
    }
    LevelConfig config = MakeConfig(GameMode::Classic);
    config.Difficulty = c.difficulty;
    game.Start(config);
    Solve(game.Model(), {0, 8});
    game.Set(0, 1);
    EXPECT_EQ(game.view.playing.has_value(), c.plays) << c.savedBy.value_or("new");
  }
}

}  // namespace
}  // namespace game::tests
