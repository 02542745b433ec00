/*
 * Checks what fast mode sends while cells are tapped, filled and undone, and what its helper keeps
 * between starts. The fixture collects the updates of a running game, and TakeUpdates empties the
 * list, so each assertion covers just the action before it. The last two tests create their own
 * helper, with callbacks that decide whether the mode is available and that show the popup.
 */
#include "game/flow/play/fast_mode.h"

#include <gmock/gmock.h>

#include "tests/game/core/game_fixture.h"

namespace game::tests {
namespace {

using testing::ElementsAre;

// The arguments of FastModeController::BoardUpdated.
struct Update {
  int digit, solution;
  BoardUpdateType type;
  friend bool operator==(const Update&, const Update&) = default;
};

// Records the updates that the number pad receives in fast mode. Uses a killer board, which also redraws the
// other cells of a cage. This must not cause additional updates.
class FastModeTest : public testing::Test {
 protected:
  static constexpr int GivenCell = 1, EmptyCell = 2;  // their solutions are 2 and 3

  FastModeTest() {
    game.Start(CreateSampleLevel(GameMode::Killer, {GivenCell}));
    // Column 1 of row 0 is the given cell with the digit 2. It is selected before fast mode
    // subscribes, so the update at the start has the digit 2 and the solution 2.
    game.Model().Data().SelectedCellPosition = {GivenCell, 0};
    // This handler must be in place before fastMode.Subscribe below, or the update at the start
    // would be missed.
    subscription = fastMode.BoardUpdated.Subscribe([&](int digit, int solution, BoardUpdateType type) {
      updates.push_back({digit, solution, type});
    });
    fastMode.Subscribe(*game.level, base::GameType::Default);
  }
  // Returns the updates since the last call.
  std::vector<Update> TakeUpdates() { return std::exchange(updates, {}); }

  // The order of these members matters: the store uses the preferences, the helper uses the store,
  // and the controller uses the helper and the game's signals. The subscription comes last and so
  // ends first, while the list that its handler writes to still exists.
  core::MemoryPreferences preferences;
  core::KeyValueDataProvider store{preferences};
  FastModeHelper helper{store, [] { return true; }, [] {}};
  Game game;
  FastModeController fastMode{helper, game.signals};
  std::vector<Update> updates;
  base::Subscription subscription;
};

TEST_F(FastModeTest, EachActionOfThePlayerCausesOneUpdate) {
  using enum BoardUpdateType;
  EXPECT_THAT(TakeUpdates(), ElementsAre(Update{.digit = 2, .solution = 2, .type = None})) << "at the start";
  game.TapCell(GivenCell);
  EXPECT_THAT(TakeUpdates(), ElementsAre(Update{.digit = 2, .solution = 2, .type = Select}));
  // With 3 chosen, the tap fills the cell with its solution. This must arrive as a single
  // SetValue, without a Select beside it.
  game.input.chosenDigit = 3;
  game.TapCell(EmptyCell);
  EXPECT_THAT(TakeUpdates(), ElementsAre(Update{.digit = 3, .solution = 3, .type = SetValue}));
  game.Model().Undo();
  // The digit 0 means that the cell is empty again. Its solution is still 3.
  EXPECT_THAT(TakeUpdates(), ElementsAre(Update{.digit = 0, .solution = 3, .type = Undo}));
}

TEST_F(FastModeTest, HintsAndAutocompleteDoNotChangeTheChosenDigit) {
  constexpr int CellWithNote = 5;
  game.TapCell(EmptyCell);
  game.settings.values[SettingsItemType::AutoRemoveNotes] = true;
  for (const PlacedBy placedBy : {PlacedBy::Hint, PlacedBy::Autocomplete}) {
    // Cell 5 shares row 0 with the cell that receives the 3, so its note 3 has to go. The second
    // pass sets the note again after the first one removed it.
    game.Model().Edits().ToggleEdit({CellWithNote, 0}, 3);
    // Discards what setting the note may have sent, so that the check below sees only the placed
    // digit.
    TakeUpdates();
    game.Model().Cells().SetCell(EmptyCell, 3, placedBy);
    EXPECT_EQ(game.Model().Edits().GetBits(CellWithNote), 0) << "the note is removed automatically";
    EXPECT_THAT(TakeUpdates(), ElementsAre());
  }
}

TEST_F(FastModeTest, SelectsACellWithTheSavedDigit) {
  game.EnterDigit(CentreCell, 7);
  helper.SaveSelectedCell(7);
  EXPECT_EQ(game.Model().Data().SelectedCellPosition, (CellPosition{4, 4}));
}

TEST_F(FastModeTest, SendsNoUpdatesAfterItsLevelWasClosed) {
  TakeUpdates();
  fastMode.Unsubscribe();
  game.TapCell(GivenCell);
  EXPECT_THAT(TakeUpdates(), ElementsAre());
  // The answer is 0 although a cell with the solution 2 was just tapped.
  EXPECT_EQ(helper.SelectedCellAnswer(), 0);
}

TEST(FastMode, PopupIsShownOnlyOnceEvenAfterARestart) {
  core::MemoryPreferences preferences;
  core::KeyValueDataProvider store(preferences);
  int shownPopups = 0;
  const auto isAvailable = [] { return true; };
  const auto showPopup = [&] { ++shownPopups; };
  for (int start = 0; start < 2; ++start) {
    // A new helper on the same store acts as a restart. Of the four calls in both passes only the
    // very first may show the popup, so the fact has to be kept in the store as well.
    FastModeHelper helper(store, isAvailable, showPopup);
    helper.ShowPopupIfNeed();
    helper.ShowPopupIfNeed();
  }
  EXPECT_EQ(shownPopups, 1);
}

TEST(FastMode, SendsNoUpdatesIfItIsNotAvailable) {
  core::MemoryPreferences preferences;
  core::KeyValueDataProvider store(preferences);
  const auto isAvailable = [] { return false; };
  FastModeHelper helper(store, isAvailable, [] {});
  Game game;
  game.Start(CreateSampleLevel(GameMode::Classic));
  FastModeController fastMode(helper, game.signals);
  // Fails on the spot for any update, including one sent while fast mode subscribes below.
  const auto subscription = fastMode.BoardUpdated.Subscribe(
      [](int, int, BoardUpdateType) { ADD_FAILURE() << "fast mode isn't available"; });
  fastMode.Subscribe(*game.level, base::GameType::Default);
  game.TapCell(3);
}

}  // namespace
}  // namespace game::tests
