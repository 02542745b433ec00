/*
 * Plays sample levels through the Game fixture and checks how the level controller wins, loses,
 * continues and saves them. The tests enter digits and let time pass with PassTime, then look at
 * the signals, the board and what the fake services have recorded. Order matters: a move is
 * normally saved in the next frame, so tests that expect a saved level call PassTime first.
 * Recorded calls are cleared before the step that is being measured.
 */
#include "game/core/play/level_controller.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/game/core/game_fixture.h"

namespace game::tests {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Item = SettingsItemType;

struct DailyLevelInfo final : ILevelMetaInfo {
  base::GameType GameType() const override { return base::GameType::DailyChallenge; }
  std::optional<base::DateTime> Date() const override { return base::DateTime(2026, 1, 31); }
};

// A level that is lost on the third mistake.
class MistakesLimitTest : public testing::Test {
 protected:
  MistakesLimitTest() {
    game.Start(CreateSampleLevel(GameMode::Classic));
    subscription = game.level->Failed.Subscribe([&](FailReason reason) { failures.push_back(reason); });
  }
  // A 9 is wrong in both cells, and the last mistake uses an 8 instead. A test can therefore
  // choose which mistake removes a note by the digit of that note.
  void MakeTwoMistakes() {
    game.EnterDigit(0, 9);
    game.EnterDigit(1, 9);
  }
  void MakeLastMistake() { game.EnterDigit(2, 8); }
  void Lose() {
    MakeTwoMistakes();
    MakeLastMistake();
  }

  Game game{Item::MistakesLimit, Item::AutoCheckMistakes, Item::AutoRemoveNotes};
  std::vector<FailReason> failures;
  // Declared after the game and the list, so it is destroyed before both of them.
  base::Subscription subscription;
};

TEST_F(MistakesLimitTest, ThirdMistakeEndsTheLevel) {
  const CellPosition noteRemovedByFirstMistake{8, 0};
  // {8, 0} is in the top row, like cell 0, so AutoRemoveNotes deletes this note when a 9 is
  // entered there.
  game.Model().Edits().ToggleEdit(noteRemovedByFirstMistake, 9);
  MakeTwoMistakes();
  // Runs a frame without letting time pass, since entering a digit doesn't save the level by
  // itself.
  game.PassTime(0);
  EXPECT_TRUE(game.fakeServices.hasSavedLevel);
  EXPECT_EQ(game.Model().Data().Statistics.Mistakes, 2) << "the removed note isn't a mistake";
  EXPECT_THAT(failures, IsEmpty());
  MakeLastMistake();
  EXPECT_THAT(failures, ElementsAre(FailReason::Mistakes));
  EXPECT_FALSE(game.board->IsInteractive());
  EXPECT_EQ(game.fakeServices.startedLevels, 1);
}

TEST_F(MistakesLimitTest, LostLevelIsNeverSavedAgain) {
  const CellPosition noteRemovedByLastMistake{7, 0};  // after the level is lost
  game.Model().Edits().ToggleEdit(noteRemovedByLastMistake, 8);
  MakeTwoMistakes();
  game.PassTime(0);
  // Without a saved level at this point, the last check for one would prove nothing about the
  // loss.
  ASSERT_TRUE(game.fakeServices.hasSavedLevel);
  MakeLastMistake();
  // Changes after the loss, followed by frames, whole seconds and a pause, are the occasions on
  // which a running level would be saved.
  game.Model().Data().Analytics.Add(&LevelAnalyticsData::HintClicks);
  game.Model().Cells().SetCell(CentreCell, 9, PlacedBy::Hint);  // a hint that was still being shown
  game.PassTime(5);
  game.level->OnApplicationPause(true);
  game.level->OnApplicationPause(false);
  EXPECT_FALSE(game.fakeServices.hasSavedLevel);
  EXPECT_THAT(failures, ElementsAre(FailReason::Mistakes)) << "it is only lost once";
}

TEST_F(MistakesLimitTest, SecondChanceAllowsOneMoreMistake) {
  Lose();
  // Takes back one of the three counted mistakes, while AllMistakes keeps the full number. No
  // frame passes before the checks, so the level must be saved at once.
  game.level->SecondChance();
  EXPECT_TRUE(game.fakeServices.hasSavedLevel);
  EXPECT_TRUE(game.board->IsInteractive());
  EXPECT_EQ(game.fakeServices.startedLevels, 0);
  EXPECT_EQ(game.Model().Data().Statistics.Mistakes, 2);
  EXPECT_EQ(game.Model().Data().Statistics.AllMistakes, 3);
  constexpr int WrongDigit = 8;
  game.EnterDigit(3, WrongDigit);
  EXPECT_THAT(failures, ElementsAre(FailReason::Mistakes, FailReason::Mistakes));
}

TEST(LevelController, DoesNotFailForMistakesThatAreNotChecked) {
  Game game{Item::MistakesLimit};  // AutoCheckMistakes is off
  game.Start(CreateSampleLevel(GameMode::Classic));
  bool isReportedAsWrong = false;
  const auto subscription =
      game.level->WrongSolution.Subscribe([&](const CellChangedMeta*) { isReportedAsWrong = true; });
  for (int cell = 0; cell < 81; ++cell) game.EnterDigit(cell, 9);
  EXPECT_EQ(game.Model().Data().Statistics.AllMistakes, 0);
  EXPECT_TRUE(game.board->IsInteractive());
  // The full board is wrong, but MistakesLimit alone is enough to suppress this report, even
  // though no mistake is counted.
  EXPECT_FALSE(isReportedAsWrong);
}

TEST(LevelController, FailsWhenTheTimeIsOverAndASecondChanceExtendsIt) {
  constexpr int TimeLimit = 600, ExtraSeconds = 60;
  Game game;
  LevelConfig level = CreateSampleLevel(GameMode::Classic);
  level.SetTimeLimit(TimeLimit, TimeLimit);
  game.Start(level);
  std::vector<FailReason> failures;
  const auto subscription =
      game.level->Failed.Subscribe([&](FailReason reason) { failures.push_back(reason); });
  // The limit is inclusive: the level goes on after 599 seconds and is lost at 600. The ten
  // seconds after that must not report a second loss.
  game.PassTime(TimeLimit - 1);
  EXPECT_THAT(failures, IsEmpty());
  game.PassTime(1);
  game.PassTime(10);
  EXPECT_THAT(failures, ElementsAre(FailReason::Time));

  game.level->SecondChance();
  EXPECT_EQ(game.Model().Config().TimeLimit, TimeLimit + ExtraSeconds);
  EXPECT_EQ(game.Model().Data().Analytics->SecondChanceTimeUsed, 1);
}

// Continues a level in which only `emptyCells` are left.
void ContinueWithEmptyCells(Game& game, const LevelConfig& level, std::initializer_list<int> emptyCells) {
  const auto savedState = CreateLevelData(level, nullptr, game.settings, game.rules);
  // CellsData holds the solution, so the board is full until the loop empties the listed cells.
  savedState->Cells = level.CellsData;
  for (const int cell : emptyCells) savedState->Cells[cell] = 0;
  game.Continue(level, savedState);
  game.level->StartTimer();
}

// Fills the cell at the top left, which starts the autocomplete. Lets the time run out during its animation.
// Returns how the level ends.
Log ExceedTimeLimitDuringAutocomplete(std::initializer_list<int> emptyCells) {
  constexpr int TimeLimit = 60;
  Game game{Item::Autocomplete};
  LevelConfig level = CreateSampleLevel(GameMode::Classic);
  level.SetTimeLimit(TimeLimit, TimeLimit);
  ContinueWithEmptyCells(game, level, emptyCells);
  Log results;
  const auto onWin = game.level->Resolved.Subscribe([&] { results.push_back("won"); });
  const auto onLoss = game.level->Failed.Subscribe([&](FailReason) { results.push_back("lost"); });

  SolveCell(game.Model(), TopLeft);
  // 61 seconds exceed the limit of 60 while the animation is still running. The last PassTime
  // gives the controller a frame in which to notice this once the animation is over.
  game.PassTime(TimeLimit + 1);
  game.view.FinishAutocompleteAnimation();
  game.PassTime(1);
  EXPECT_FALSE(game.board->IsInteractive());
  return results;
}

// The autocomplete fills the top right cell, and the full board wins although the time is over.
// The centre cell shares no row, column or box with the corners and stays empty, so the second
// level is lost.
TEST(LevelController, ChecksTheTimeLimitOnlyAfterTheAutocompleteAnimation) {
  EXPECT_THAT(ExceedTimeLimitDuringAutocomplete({TopLeft, TopRight}), ElementsAre("won"));
  EXPECT_THAT(ExceedTimeLimitDuringAutocomplete({TopLeft, TopRight, CentreCell}), ElementsAre("lost"));
}

TEST(LevelController, ReportsNoDailyWinToTheTrendsForAnOrdinaryLevel) {
  Game game;
  game.Start(CreateSampleLevel(GameMode::Killer));
  Solve(game.Model());
  using enum TrendDataType;
  EXPECT_THAT(game.fakeServices.trends, ElementsAre(StartGame, Win, ScorePoints, Mistakes, GameTime));
}

class DailyWinTest : public testing::Test {
 protected:
  // Wins a level after two seconds.
  void PlayAndWin() {
    game.Start(CreateSampleLevel(GameMode::Classic), std::make_shared<DailyLevelInfo>());
    // One cell stays open, so that the two seconds pass before the win and become the reported
    // time.
    SolveExcept(game.Model(), {CentreCell});
    game.PassTime(2);
    SubscribeToWin();
    game.calls.clear();
    SolveCell(game.Model(), CentreCell);
    // Neither more time nor closing the level may save it again or notify anyone twice.
    game.PassTime(2);
    game.level->Close();
  }

  Game game;
  base::LevelSignalData reportedLevel;

 private:
  // Also records the level's signals in `game.calls`.
  void SubscribeToWin() {
    _subscriptions.Listen(game.signals.PreLevelResolved, [&] { game.calls.push_back("PreLevelResolved"); });
    _subscriptions.Listen(game.signals.LevelResolved, [&](const base::LevelSignalData& level) {
      reportedLevel = level;
      game.calls.push_back("LevelResolved");
    });
    _subscriptions.Listen(game.events.LevelFinished,
                          [&](bool isWin, const ILevelMetaInfo*, const LevelConfig&, const LevelStatistics&) {
                            game.calls.push_back(isWin ? "won" : "lost");
                          });
    _subscriptions.Listen(game.level->Resolved, [&] { game.calls.push_back("Resolved"); });
  }

  base::Scope _subscriptions;
};

// The save is cleared before LevelFinished, LevelResolved and Resolved are sent, so their handlers
// run when the won level is no longer saved. Only PreLevelResolved comes earlier.
TEST_F(DailyWinTest, NotifiesEveryoneOnceAndInOrder) {
  PlayAndWin();
  EXPECT_THAT(game.calls, ElementsAre("PreLevelResolved", "total", "type completed", "clear save",
                                      "add completed", "won", "LevelResolved", "Resolved", "finish report"));
}

TEST_F(DailyWinTest, ReportsTheResults) {
  PlayAndWin();
  EXPECT_EQ(reportedLevel.Id, "7");
  EXPECT_EQ(reportedLevel.Time, 2);
  EXPECT_GT(reportedLevel.Score, 0);
  using enum TrendDataType;
  EXPECT_THAT(game.fakeServices.trends, ElementsAre(StartGame, DcWin, Win, ScorePoints, Mistakes, GameTime));
}

class LevelSavingTest : public testing::Test {
 protected:
  LevelSavingTest() {
    game.Start(CreateSampleLevel(GameMode::Classic, GivenCells{GivenCell}));
    game.calls.clear();
  }
  // Returns how many times the level has been saved since the last call.
  std::ptrdiff_t CountSaves() {
    // Each call also resets the count, so a second call in the same check would return 0.
    const auto count = std::ranges::count(game.calls, "save");
    game.calls.clear();
    return count;
  }
  static constexpr int GivenCell = 0;
  Game game;
};

TEST_F(LevelSavingTest, SavesOncePerFrameWithChangesAndOncePerSecond) {
  constexpr int FilledCells = 9, AllCells = 81;
  // Solves cells 1 to 8. With the given cell 0, nine cells are filled, so the expected progress is
  // 9 / 81, about 0.11. All eight moves share one save.
  for (int cell = GivenCell + 1; cell < FilledCells; ++cell) SolveCell(game.Model(), cell);
  EXPECT_EQ(CountSaves(), 0);
  game.PassTime(0);
  EXPECT_EQ(CountSaves(), 1);
  EXPECT_FLOAT_EQ(game.fakeServices.lastProgress, static_cast<float>(FilledCells) / AllCells);
  game.PassTime(0.5);
  EXPECT_EQ(CountSaves(), 0) << "nothing changed";
  game.PassTime(0.5);
  EXPECT_EQ(CountSaves(), 1) << "a second passed";
}

TEST_F(LevelSavingTest, SavesChangesAtOnceWhenThePlayerLeaves) {
  const std::pair<std::string, std::function<void()>> exits[] = {
      {"pause", [&] { game.level->OnApplicationPause(true); }},
      {"focus loss", [&] { game.level->OnApplicationFocus(false); }},
      {"close", [&] { game.level->Close(); }}};
  for (const auto& [name, leave] : exits) {
    // From the second round on, the cell already contains a 3, so it is cleared to make the digit
    // a new change. No frame passes, so the save can only come from leaving.
    game.Model().Cells().ClearCell(5);
    game.EnterDigit(5, 3);
    leave();
    EXPECT_EQ(CountSaves(), 1) << name;
  }
}

TEST(LevelController, ReportsAWrongFullBoardOnlyIfNoSettingShowsMistakes) {
  // Sound stands for settings that have nothing to do with mistakes. It is the only one of the
  // four with which a report is expected.
  for (const auto enabledSetting :
       {Item::Sound, Item::MistakesLimit, Item::HighlightDuplicates, Item::AutoCheckMistakes}) {
    const bool showsMistakes = enabledSetting != Item::Sound;
    Game game{enabledSetting};
    game.Start(CreateSampleLevel(GameMode::Classic));
    SolveExcept(game.Model(), {CentreCell});
    std::optional<CellPosition> reportedCell;
    const auto subscription = game.level->WrongSolution.Subscribe(
        [&](const CellChangedMeta* change) { reportedCell = change->CellPosition; });
    // The full board isn't judged while this state is set. Removing the state makes up for the
    // check, without another move.
    game.Model().AddBoardState(BoardState::AutocompleteAnimation);
    game.EnterDigit(CentreCell, 1);
    EXPECT_FALSE(reportedCell) << "not during an animation";
    game.Model().RemoveBoardState(BoardState::AutocompleteAnimation);
    EXPECT_EQ(reportedCell.has_value(), !showsMistakes);
  }
}

TEST(LevelController, ReportsALossToTheTrendsWhenTheNextLevelStarts) {
  constexpr auto WinOrLoss = TrendDataType::Win;  // the value of the event says which
  Game game{Item::MistakesLimit, Item::AutoCheckMistakes};
  game.Start(CreateSampleLevel(GameMode::Classic));
  // Three mistakes lose the level, but the trends still contain only its start. The game is kept
  // in lastGame until the next Start, which reports the loss before its own StartGame.
  for (int cell = 0; cell < 3; ++cell) game.EnterDigit(cell, 9);
  EXPECT_THAT(game.fakeServices.trends, ElementsAre(TrendDataType::StartGame));
  EXPECT_TRUE(game.fakeServices.lastGame);
  game.Start(CreateSampleLevel(GameMode::Classic));
  EXPECT_THAT(game.fakeServices.trends,
              ElementsAre(TrendDataType::StartGame, WinOrLoss, TrendDataType::StartGame));
  EXPECT_FALSE(game.fakeServices.lastGame) << "a loss is reported only once";
}

}  // namespace
}  // namespace game::tests
