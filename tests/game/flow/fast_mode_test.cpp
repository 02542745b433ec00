#include "game/flow/play/fast_mode.h"

#include <gmock/gmock.h>

#include "tests/game/core/game_fixture.h"

namespace game::tests {
namespace {

using testing::ElementsAre;

using Update = std::tuple<int, int, BoardUpdateType>;

// Uses a killer board, which also redraws the other cells of a cage. This must not cause additional updates.
TEST(FastMode, TellsThePadOnceOfWhatThePlayerDoes) {
  core::MemoryPreferences preferences;
  core::KeyValueDataProvider store(preferences);
  FastModeHelper helper(
      store, [] { return true; }, [] {});
  Game game;
  game.Start(CreateSampleLevel(GameMode::Killer, {1}));
  FastModeController fastMode(helper, game.signals);
  std::vector<Update> updates;
  const auto listening = fastMode.BoardUpdated.Subscribe(
      [&](int value, int answer, BoardUpdateType type) { updates.emplace_back(value, answer, type); });
  game.Model().Data().SelectedCellPosition = {1, 0};
  fastMode.Subscribe(*game.level, base::GameType::Default);
  EXPECT_THAT(updates, ElementsAre(Update(2, 2, BoardUpdateType::None)));
  updates.clear();

  game.TapCell(1);  // this digit is given, so the tap changes nothing
  EXPECT_THAT(updates, ElementsAre(Update(2, 2, BoardUpdateType::Select)));
  updates.clear();
  game.input.chosenDigit = 3;  // chosen on the number pad
  game.TapCell(2);
  EXPECT_THAT(updates, ElementsAre(Update(3, 3, BoardUpdateType::SetValue)));
  updates.clear();
  game.Model().Undo();
  EXPECT_THAT(updates, ElementsAre(Update(0, 3, BoardUpdateType::Undo)));

  game.settings.values[SettingsItemType::AutoRemoveNotes] = true;
  for (const PlacedBy by : {PlacedBy::Hint, PlacedBy::Autocomplete}) {
    game.Model().Edits().ToggleEdit({5, 0}, 3);
    updates.clear();
    game.Model().Cells().SetCell(2, 3, by);
    EXPECT_EQ(game.Model().Edits().GetBits(5), 0);
    EXPECT_TRUE(updates.empty()) << "the chosen digit stays";
  }

  game.EnterDigit(40, 7);
  helper.SaveSelectedCell(7);
  EXPECT_EQ(game.Model().Data().SelectedCellPosition, (CellPosition{4, 4}));
  updates.clear();
  fastMode.Unsubscribe();
  game.TapCell(1);
  EXPECT_TRUE(updates.empty());
  EXPECT_EQ(helper.SelectedCellAnswer(), 0);
}

TEST(FastMode, IsIntroducedOnceAndOnlyWhereItExists) {
  core::MemoryPreferences preferences;
  core::KeyValueDataProvider store(preferences);
  int popups = 0;
  for (int start = 0; start < 2; ++start) {
    FastModeHelper helper(
        store, [] { return false; }, [&] { ++popups; });
    helper.ShowPopupIfNeed();
    helper.ShowPopupIfNeed();
    Game game;
    game.Start(CreateSampleLevel(GameMode::Classic));
    FastModeController fastMode(helper, game.signals);
    const auto listening = fastMode.BoardUpdated.Subscribe(
        [](int, int, BoardUpdateType) { ADD_FAILURE() << "this player has none"; });
    fastMode.Subscribe(*game.level, base::GameType::Default);
    game.TapCell(3);
  }
  EXPECT_EQ(popups, 1);
}

}  // namespace
}  // namespace game::tests
