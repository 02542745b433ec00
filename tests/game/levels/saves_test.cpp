/*
 * Writes games in progress, started levels and completed levels to a database, then checks what
 * can be read back, through the save managers or by counting rows with SQL. The managers share the
 * fixture's database, so what one of them records shows up in queries made by the tests of
 * another. Ordinary games are read back through a second provider on the same file, while daily
 * challenges and event levels are read by the manager that wrote them. Damaged, legacy and
 * duplicate rows are prepared with plain SQL, which ties these tests to table and column names.
 * Errors that a test provokes are announced to the log before the call that causes them.
 */
#include "core/legacy/object_graph.h"
#include "game/levels/saves/dc_save_manager.h"
#include "game/levels/saves/legacy_progress.h"
#include "game/levels/saves/live_ops_save_manager.h"
#include "game/levels/saves/played_levels.h"
#include "game/levels/saves/progress_save_manager.h"
#include "tests/game/levels/levels_fixture.h"

namespace game::tests {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

class SavesTest : public LevelsTest {
 protected:
  // Reads the same database with new objects, as after a restart of the game.
  std::optional<LevelProgress> LoadSavedGame(GameMode mode = GameMode::Classic) {
    // Nothing is shared with `_progress` except the file, so a value that a save only kept in its
    // own objects would be missing here.
    core::DbProvider database(_database.FilePath());
    return ProgressSaveManager(database).LoadLevelProgress(mode);
  }
  void ExecuteSql(std::string_view sql, core::DbCommand::Parameters parameters = {}) {
    _database.DoTransactionCommand([&](core::DbCommand& command) { command.Execute(sql, parameters); },
                                   "test");
  }
  // Overwrites one column of the newest saved game, and expects the errors that loading it will log.
  void DamageNewestSavedGame(const std::string& column) {
    // A column name cannot be a bound parameter in SQL, so it is joined into the text, while the
    // bytes are bound. The newest game is the row with the highest excluded_id, whatever the id of
    // its level.
    ExecuteSql("UPDATE saved_progress SET " + column +
                   " = @bytes WHERE excluded_id = (SELECT MAX(excluded_id) FROM saved_progress)",
               {{"@bytes", _damagedBytes}});
    // One damaged column gives three messages: the read error and one for each of the two columns,
    // because the whole row is moved out even if only one part of it is damaged.
    for (const char* error : {"ends too early", ".data", ".level"}) _log.Expect(error);
  }
  static std::string Timestamp(base::DateTime utc) { return std::to_string(base::ConvertToTimestamp(utc)); }

  // Two bytes are too few for the reader, which then reports that the content ends too early.
  const base::Bytes _damagedBytes{1, 2};
  ProgressSaveManager _progress{_database};
  CommonSaveManager _playedLevels{_database};
  DcSaveManager _dailyLevels{_database};
  LiveOpsSaveManager _eventLevels{_database};
};

TEST_F(SavesTest, SavedGameIsTheSameAfterARestart) {
  for (const GameMode mode : {GameMode::Classic, GameMode::Killer}) {
    Board board(CreatePlayedLevel(7, mode), {SettingsItemType::MistakesLimit});
    // Saving after each digit makes later saves meet the row of the earlier ones, so the last
    // state has to win.
    for (int cell = 0; cell < 5; ++cell) {
      SolveCell(*board, cell);
      _progress.SaveLevelProgress(*board);
    }
    // These last changes are only in the final save. The fraction in 61.5 would be lost if the
    // time were stored in whole seconds.
    board->Edits().ToggleEdit({8, 8}, 3);
    board->Data().Statistics.TimePlayed = 61.5f;
    _progress.SaveLevelProgress(*board);

    const auto loaded = LoadSavedGame(mode);
    ASSERT_TRUE(loaded);
    using namespace LevelProgressSerializer;
    // Comparing the serialized bytes covers every field that the serializer writes, but cannot
    // notice one that it leaves out.
    EXPECT_EQ(SerializeLevelConfig(*loaded->Level), SerializeLevelConfig(board->Config()));
    EXPECT_EQ(SerializeLevelData(*loaded->Data), SerializeLevelData(board->Data()));
    EXPECT_EQ(loaded->Version, "6.0.0");
  }
}

TEST_F(SavesTest, EachModeHasItsOwnSavedGame) {
  for (const GameMode mode : {GameMode::Classic, GameMode::Killer}) {
    Board board(CreatePlayedLevel(7, mode));
    // Both modes use level id 7 and save twice, so four saves must end as two rows that differ by
    // mode.
    for (int times = 0; times < 2; ++times) _progress.SaveLevelProgress(*board);
  }
  EXPECT_EQ(CountRows("saved_progress"), 2);
  _progress.ClearSavedProgress(GameMode::Classic);
  EXPECT_FALSE(LoadSavedGame(GameMode::Classic));
  EXPECT_TRUE(LoadSavedGame(GameMode::Killer));
}

TEST_F(SavesTest, OrdinaryLevelCanBeSavedEvenIfItWasAlsoADailyChallenge) {
  Board board(CreatePlayedLevel(7, GameMode::Classic, GameType::DailyChallenge));
  // The second save meets the row that the first one left. The final count of 1 shows that it
  // replaced this row instead of adding another.
  for (const char* save : {"first", "second"}) {
    _progress.SaveLevelProgress(*board);
    EXPECT_TRUE(LoadSavedGame()) << save;
  }
  EXPECT_EQ(CountRows("saved_progress"), 1);
}

// Some earlier versions could store an ordinary game under the id of a daily challenge or event that had the
// same level.
TEST_F(SavesTest, SavedGameOfADailyChallengeIsNotContinuedAsAnOrdinaryLevel) {
  _progress.SaveLevelProgress(*Board(CreatePlayedLevel(7)));
  // There is no WHERE clause, so the record behind the game just saved changes its type too, while
  // the row in saved_progress stays as it was.
  ExecuteSql("UPDATE excluded_levels SET game_type = @type", {{"@type", GameType::DailyChallenge}});
  EXPECT_FALSE(LoadSavedGame());
}

TEST_F(SavesTest, LevelThatIsNotInTheDatabaseCanBeSaved) {
  LevelConfig unknownLevel = CreateSampleLevel(GameMode::Classic);
  // Only the id differs from a usable level, and nothing in this test stores level 99 before the
  // save.
  unknownLevel.LevelId = 99;
  _progress.SaveLevelProgress(*Board(unknownLevel));
  ASSERT_TRUE(LoadSavedGame());
  // This second load also shows that loading leaves the saved game in place.
  EXPECT_EQ(LoadSavedGame()->Id, 99);
}

TEST_F(SavesTest, SavedLevelStaysExcludedWhenPlayedLevelsAreReset) {
  constexpr int PlayedLevel = 1, SavedLevel = 2;
  CreatePlayedLevel(PlayedLevel);
  _progress.SaveLevelProgress(*Board(CreatePlayedLevel(SavedLevel)));
  // Both levels are excluded at this point. The reset must drop level 1 but keep level 2, because
  // the saved game refers to its exclusion through excluded_id.
  _excluded.ResetExcludedLevels(GameMode::Classic, LevelDifficulty::Hard, GameType::Default);
  EXPECT_THAT(_excluded.GetExcludedLevels(GameMode::Classic, LevelDifficulty::Hard, GameType::Default),
              ElementsAre(SavedLevel));
  EXPECT_TRUE(LoadSavedGame());
}

TEST_F(SavesTest, DifficultyOfTheSavedGameIsKnown) {
  _progress.SaveLevelProgress(*Board(CreatePlayedLevel(2)));
  EXPECT_EQ(_playedLevels.TryGetLastSavedDifficulty(GameMode::Classic), LevelDifficulty::Hard);
  // A mode without a saved game gives an empty result, not a default difficulty.
  EXPECT_FALSE(_playedLevels.TryGetLastSavedDifficulty(GameMode::Killer));
}

TEST_F(SavesTest, DamagedSavedGameIsReplacedByAnOlderOne) {
  // The newer game has the lower level id, so choosing the game by level id instead of by the
  // order of saving would leave the damaged row behind and fail the count below.
  constexpr int OlderLevel = 2, DamagedLevel = 1;
  for (const std::string column : {"data", "level"}) {
    // The older game of the previous pass is still stored, because loading removes only the
    // damaged row.
    _progress.ClearSavedProgress(GameMode::Classic);
    _progress.SaveLevelProgress(*Board(CreatePlayedLevel(OlderLevel)));
    _progress.SaveLevelProgress(*Board(CreatePlayedLevel(DamagedLevel)));
    DamageNewestSavedGame(column);
    const auto loaded = LoadSavedGame();
    ASSERT_TRUE(loaded) << column;
    EXPECT_EQ(loaded->Id, OlderLevel);
    // Two games were saved, so a count of 1 means that loading has removed the damaged one and
    // will not meet it again.
    EXPECT_EQ(CountRows("saved_progress"), 1);
  }
}

TEST_F(SavesTest, DamagedSavedGameIsMovedToFiles) {
  Board board(CreatePlayedLevel(1));
  _progress.SaveLevelProgress(*board);
  DamageNewestSavedGame("level");
  EXPECT_FALSE(LoadSavedGame());
  // Only the level was damaged, yet both columns get a file. Each holds exactly the bytes of its
  // column, so the intact state is still complete in the second file.
  EXPECT_EQ(base::ReadFile(_folder.path / "saved_progress_1.level.broken"), _damagedBytes);
  EXPECT_EQ(base::ReadFile(_folder.path / "saved_progress_1.data.broken"),
            LevelProgressSerializer::SerializeLevelData(board->Data()));
}

TEST_F(SavesTest, InvalidSavedGameIsReportedAndMovedToFiles) {
  Board board(CreatePlayedLevel(1));
  // Positions on a 9x9 board run from 0 to 8, so 9 is just past the edge. The state can still be
  // serialized and saved; it is loading that checks the position and rejects it.
  board->Data().SelectedCellPosition = {9, 0};
  _progress.SaveLevelProgress(*board);
  // The same reason is expected for both columns, although only the data is wrong.
  for (const std::string file : {"saved_progress_1.data", "saved_progress_1.level"})
    _log.Expect(file + ": unreadable file: the selected cell is outside the board");
  EXPECT_FALSE(LoadSavedGame());
  EXPECT_EQ(base::ReadFile(_folder.path / "saved_progress_1.data.broken"),
            LevelProgressSerializer::SerializeLevelData(board->Data()));
}

TEST(LegacyProgress, IsRefusedIfItContainsAnUnknownClass) {
  const std::pair<const char*, bool> classes[] = {{"Sudoku.Game.Data.LevelStatistics", true},
                                                  {"Other.Command", false}};
  for (const auto& [className, isKnown] : classes) {
    // The class under test sits one level below a root of a known class, so a check of the root
    // alone would let the unknown one through.
    const core::Json::Object statistics{{"$class", className}};
    const base::Bytes savedGame = core::WriteObjectGraph(
        core::Json::Object{{"$class", "Sudoku.Game.ClassicLevelData"}, {"Statistics", statistics}});
    EXPECT_EQ(ReadLegacyData(GameMode::Classic, savedGame) != nullptr, isKnown) << className;
  }
}

// Early versions stored levels as object graphs that contain class names.
class LegacySavesTest : public SavesTest {
 protected:
  using Json = core::Json;

  // Puts the class name in front of the members, where the nested objects below have theirs too.
  // The list is taken by value, so the insertion stays in this copy, which can then be moved into
  // the writer.
  static base::Bytes WriteObject(const char* className, Json::Object members) {
    members.insert(members.begin(), {std::string(core::ClassMember), className});
    return core::WriteObjectGraph(std::move(members));
  }
  base::Bytes WriteOldLevel() const {
    // The id and cells match `_config`, so tests can compare the loaded level with it. Height
    // times Width gives the 81 cells that WriteOldState also uses.
    return WriteObject("Sudoku.Game.ClassicLevelConfig",
                       {{"Mode", 0},
                        {"Difficulty", 2},
                        {"LevelId", 7},
                        {"CellsData", core::ToJsonValue(_config.CellsData)},
                        {"CellsVisibilityData", core::ToJsonValue(_config.CellsVisibilityData)},
                        {"Height", 9},
                        {"Width", 9},
                        {"MaxNumber", 9},
                        {"NonetHeight", 3},
                        {"NonetWidth", 3}});
  }
  // The state of a level with one digit, two mistakes and one undo step.
  base::Bytes WriteOldState() const {
    const Json::List emptyCells(81, 0);
    Json::List cells = emptyCells;
    cells[FilledCell] = _config.CellsData[FilledCell];
    const Json::Object settings{{"$class", "Sudoku.Game.Data.LocalLevelSettings"}, {"_errorsLimit", true}};
    const Json::Object statistics{{"$class", "Sudoku.Game.Data.LevelStatistics"}, {"Mistakes", 2}};
    // The step has no selected cell. Loading must fill that in with a position whose X is -1.
    const Json::Object undoStep{
        {"$class", "Sudoku.Game.Data.BoardSnapshot"}, {"Cells", emptyCells}, {"Edits", emptyCells}};
    return WriteObject("Sudoku.Game.ClassicLevelData", {{"LocalSettings", settings},
                                                        {"Statistics", statistics},
                                                        {"Cells", cells},
                                                        {"Edits", emptyCells},
                                                        {"History", Json::List{undoStep}},
                                                        {"_hintsCount", 5}});
  }
  // The serializer column is left out and gets its default, so a later value of 1 shows that
  // loading has converted the row. The fixed excluded_id relies on `_config` being the first level
  // that the test plays.
  void InsertSavedGame(const base::Bytes& level) {
    ExecuteSql(
        "INSERT INTO saved_progress (excluded_id, data, level, version) VALUES (1, @data, @level, '0.9')",
        {{"@data", WriteOldState()}, {"@level", level}});
  }

  static constexpr int FilledCell = 4;
  const LevelConfig _config = CreatePlayedLevel(7);
};

TEST_F(LegacySavesTest, SavedGameIsLoadedAndConverted) {
  InsertSavedGame(WriteOldLevel());
  // The first pass reads the old row and the second reads what the first wrote back, since each
  // load opens the file anew. The same checks must hold for both.
  for (const char* format : {"old", "converted"}) {
    const auto loaded = LoadSavedGame();
    ASSERT_TRUE(loaded) << format;
    EXPECT_EQ(loaded->Level->CellsData, _config.CellsData);
    EXPECT_EQ(loaded->Data->Statistics.Mistakes, 2);
    EXPECT_EQ(loaded->Data->HintsCount.Value(), 5);
    ASSERT_EQ(loaded->Data->History.Count(), 1);
    EXPECT_EQ(loaded->Data->History[0].SelectedCellPosition.X, -1) << "it had none";
    // The old state has no list of rewarded cells. The mark has to be derived during conversion
    // from the digit in cell 4, which equals the level's own value there.
    EXPECT_TRUE(loaded->Data->RewardedCells[FilledCell]);
    EXPECT_TRUE(loaded->Data->LocalSettings.ErrorsLimit());
    // Conversion keeps the version that the game was saved with instead of putting in the current
    // one.
    EXPECT_EQ(loaded->Version, "0.9");
    EXPECT_EQ(CountRows("saved_progress", "serializer = 1"), 1);
  }
}

// For a daily challenge, the database may contain a puzzle without any progress.
TEST_F(LegacySavesTest, DailyChallengesAndEventLevelsAreLoadedAndConverted) {
  const base::DateTime day(2026, 1, 31);
  ExecuteSql("INSERT INTO dc_saved_progress (date, config) VALUES (" + Timestamp(day) + ", @level)",
             {{"@level", WriteOldLevel()}});
  ExecuteSql(
      "INSERT INTO liveops_saved_progress (event_id, level_id, config, data) VALUES (5, 17, @level, @data)",
      {{"@data", WriteOldState()}, {"@level", WriteOldLevel()}});
  for (const char* format : {"old", "converted"}) {
    SCOPED_TRACE(format);
    // The puzzle itself must be found, as value() throws on an empty result. Missing progress
    // shows up as null Data, which callers have to check before they use it.
    EXPECT_EQ(_dailyLevels.LoadDcLevelProgress(day).value().Data, nullptr);
    EXPECT_EQ(_eventLevels.LoadLiveOpsLevelProgress(5, "17").value().Data->Statistics.Mistakes, 2);
    for (const std::string table : {"dc_saved_progress", "liveops_saved_progress"})
      EXPECT_EQ(CountRows(table, "serializer = 1"), 1);
  }
}

TEST_F(LegacySavesTest, SavedGameThatOnlyContainsTheIdOfItsLevelIsIgnoredButKept) {
  // These six letters are not an object graph. Unlike for a damaged game, no error is expected and
  // the row is not moved to files.
  InsertSavedGame(base::Bytes{'L', 'E', 'G', 'A', 'C', 'Y'});
  EXPECT_FALSE(LoadSavedGame());
  _progress.SaveLevelProgress(*Board(CreatePlayedLevel(8)));
  EXPECT_EQ(LoadSavedGame()->Id, 8);
  EXPECT_EQ(CountRows("saved_progress"), 2);
}

TEST_F(SavesTest, SecondChanceRemovesTheNewestStartOfTheLevel) {
  constexpr int LevelId = 7;
  const LevelConfig level = CreatePlayedLevel(LevelId);
  // The three starts get the ids 1, 2 and 3. Removing the last ordinary one should take id 3,
  // skipping the daily challenge. Taking the first ordinary start instead would also leave two
  // rows, which is why id 1 is checked separately.
  _playedLevels.AddStartedLevel(level, GameType::Default);
  _playedLevels.AddStartedLevel(level, GameType::DailyChallenge);
  _playedLevels.AddStartedLevel(level, GameType::Default);
  _playedLevels.RemoveLastStartedLevel(LevelId, GameType::Default);
  EXPECT_EQ(CountRows("started_levels"), 2);
  EXPECT_EQ(CountRows("started_levels", "id = 1"), 1) << "the first start is kept";
}

TEST_F(SavesTest, CompletedLevelIsStoredWithItsStatistics) {
  Board board(CreatePlayedLevel(7));
  board->Data().Statistics.Score = 321;
  _playedLevels.AddCompletedLevel(*board);
  // The three tables share one id for a completed level, so a single joined row proves that its
  // start, completion and statistics belong together.
  EXPECT_EQ(CountRows("statistics JOIN completed_levels USING (id) JOIN started_levels USING (id)",
                      "score = 321 AND game_type = 0"),
            1);
}

TEST_F(SavesTest, CompletedLevelIsAlsoCountedAsStarted) {
  const LevelConfig level = CreatePlayedLevel(7);
  _playedLevels.AddStartedLevel(level, GameType::Default);
  _playedLevels.AddCompletedLevel(*Board(level));
  const base::DateTime longAgo(2000, 1, 1);
  // The explicit start counts once and the completion adds a start of its own, which makes 2. The
  // date lies far enough back to include both.
  EXPECT_EQ(_playedLevels.CountStartedLevels(GameMode::Classic, LevelDifficulty::Hard, longAgo), 2);
}

TEST_F(SavesTest, CompletedLevelsAreKeptWhenOtherDataIsCleared) {
  _playedLevels.AddCompletedLevel(*Board(CreatePlayedLevel(7)));
  _playedLevels.ClearAllData();
  // The completed level loses its start here, so a join with started_levels, as in the test above,
  // would no longer find it.
  EXPECT_EQ(CountRows("started_levels"), 0);
  EXPECT_EQ(CountRows("completed_levels"), 1);
}

TEST_F(SavesTest, GameContinuesIfALevelCannotBeSaved) {
  // The trigger makes the database itself refuse the insert, so the failure passes through the
  // real saving code.
  ExecuteSql(
      "CREATE TRIGGER refusal BEFORE INSERT ON saved_progress BEGIN SELECT RAISE(ABORT, 'refused'); END");
  _log.Expect("refused");
  // This call must return normally. The failure shows only in the log and in the one event that is
  // sent.
  _progress.SaveLevelProgress(*Board(CreatePlayedLevel(1)));
  EXPECT_FALSE(LoadSavedGame());
  EXPECT_THAT(_project.events.sent, SizeIs(1));
}

// Tests the saved games of daily challenges. The clock starts at noon on `_day`.
class DailySavesTest : public SavesTest {
 protected:
  // The score serves as a mark that tells saved games apart. The date passed on is `_noon` even if
  // the clock has moved, while lookups use `_day`, so the time within the day must not matter.
  void SaveWithScore(int score, BoardModel& board) {
    board.Data().Statistics.Score = score;
    _dailyLevels.SaveDcLevelProgress(_noon, board);
  }
  // Returns 0 if the day has no saved game.
  int LoadScore(base::DateTime date) {
    const auto savedGame = _dailyLevels.LoadDcLevelProgress(date);
    // A saved score of 0 looks the same as no saved game, so tests that use this need other
    // scores. A row that holds only a puzzle must not be read this way, because its Data is null.
    return savedGame ? savedGame->Data->Statistics.Score : 0;
  }
  std::int64_t CountSavedGamesBegunAt(base::DateTime timeOfFirstMove) {
    return CountRows("dc_saved_progress", "time_unix = " + Timestamp(timeOfFirstMove));
  }
  const base::DateTime _day{2026, 1, 31};
  const base::DateTime _noon{2026, 1, 31, 12};
};

TEST_F(DailySavesTest, EachDayHasOneSavedGameWithTheTimeOfItsFirstMove) {
  Board board(CreatePlayedLevel(7));
  // The first save happens at 12:00 and the second at 12:01. One row must remain, with the newer
  // score but the older time.
  for (const int score : {10, 20}) {
    SaveWithScore(score, *board);
    AdvanceClock(60);
  }
  EXPECT_EQ(LoadScore(_day), 20);
  EXPECT_EQ(LoadScore(_day.AddDays(1)), 0);
  EXPECT_EQ(CountRows("dc_saved_progress", "date = '" + Timestamp(_day) + "'"), 1);
  EXPECT_EQ(CountSavedGamesBegunAt(_noon), 1);
}

TEST_F(DailySavesTest, PuzzleWithoutProgressGetsTheTimeOfItsFirstMove) {
  Board board(CreatePlayedLevel(7));
  SaveWithScore(0, *board);
  ExecuteSql("UPDATE dc_saved_progress SET data = NULL");  // only the puzzle remains
  AdvanceClock(60);
  SaveWithScore(30, *board);
  // SaveWithScore passes `_noon` again, so 12:01 can only come from the clock. The row existed
  // before, but without progress its old time does not count as a first move.
  EXPECT_EQ(CountSavedGamesBegunAt(_noon.AddSeconds(60)), 1);
}

TEST_F(DailySavesTest, SavedGameCanBeDeletedOnce) {
  SaveWithScore(10, *Board(CreatePlayedLevel(7)));
  EXPECT_TRUE(_dailyLevels.ClearDcProgress(_day));
  EXPECT_FALSE(_dailyLevels.ClearDcProgress(_day)) << "it is deleted already";
}

TEST_F(DailySavesTest, CompletedDailyChallengeIsStoredSeparately) {
  Board board(CreatePlayedLevel(7));
  board->Data().Statistics.Score = 20;
  _dailyLevels.AddCompletedDcLevel(*board, _noon);
  // The level was completed with `_noon`, but date_unix holds the midnight that begins the day.
  EXPECT_EQ(CountRows("dc_statistics JOIN dc_completed_levels USING (id) JOIN started_levels USING (id)",
                      "score = 20 AND game_type = 2 AND date_unix = " + Timestamp(_day)),
            1);
  constexpr std::int64_t AllTime = 0;
  EXPECT_THAT(_playedLevels.CountCompletedLevels(AllTime), IsEmpty()) << "these are only ordinary levels";
}

class TimeZoneSavesTest : public DailySavesTest {
 protected:
  // Sets the difference between local time and UTC, as if the player travelled.
  void SetTimeZone(double hours) {
    // The new clock starts at `_noon` again, so any earlier AdvanceClock is undone.
    _runtime.clock = std::make_unique<base::SimulatedClock>(_noon, base::TimeSpan::FromHours(hours));
  }
  // Adds a second saved game for `_day`. Early versions did this after a time zone change.
  void AddAnotherSavedGame(const BoardModel& board) {
    // Saving for `_day` directly would replace the game that is already there. The row is
    // therefore written for the next day and then moved back by 24 hours. Its date follows the
    // time zone set at this moment, so SetTimeZone has to come first.
    _dailyLevels.SaveDcLevelProgress(_day.AddDays(1), board);
    constexpr const char* MoveNewestToPreviousDay =
        "UPDATE dc_saved_progress SET date = date - 24 * 3600 "
        "WHERE id = (SELECT MAX(id) FROM dc_saved_progress)";
    ExecuteSql(MoveNewestToPreviousDay);
  }
};

TEST_F(TimeZoneSavesTest, SavedGameIsFoundReplacedAndDeletedInAnotherTimeZone) {
  Board board(CreatePlayedLevel(7));
  SetTimeZone(2);
  SaveWithScore(10, *board);
  // The game is stored under midnight at UTC+2, which is 22:00 UTC on January 30. Midnight of
  // `_day` in these zones is 2 and 10 hours later and 7 hours earlier, and must still match. The
  // neighbouring days are at least 14 hours away and must not.
  for (const double timeZone : {0.0, -8.0, 9.0}) {
    SetTimeZone(timeZone);
    EXPECT_EQ(LoadScore(_day), 10) << timeZone;
    EXPECT_EQ(LoadScore(_day.AddDays(-1)), 0) << timeZone;
    EXPECT_EQ(LoadScore(_day.AddDays(1)), 0) << timeZone;
  }
  SaveWithScore(20, *board);
  EXPECT_EQ(LoadScore(_day), 20);
  // The second save was made at UTC+9, where midnight is 15:00 UTC. The row must keep 22:00 UTC,
  // the date from the first zone.
  const std::string midnightInFirstZone = Timestamp(_day.AddSeconds(-2 * 3600));
  EXPECT_EQ(CountRows("dc_saved_progress", "date = '" + midnightInFirstZone + "'"), 1);
  SetTimeZone(-5);
  EXPECT_TRUE(_dailyLevels.ClearDcProgress(_day));
  EXPECT_EQ(CountRows("dc_saved_progress"), 0);
}

TEST_F(TimeZoneSavesTest, SavedGameWithMoreDigitsIsPreferred) {
  SetTimeZone(2);
  Board board(CreatePlayedLevel(7));
  SolveCell(*board, 0);
  SaveWithScore(25, *board);
  SetTimeZone(9);
  // Both rows now belong to `_day`: one dated 22:00 UTC from the first zone, the other 15:00 UTC.
  // The newer one has no digits, so preferring the latest game would lose progress.
  AddAnotherSavedGame(*Board(CreatePlayedLevel(7)));
  EXPECT_EQ(LoadScore(_day), 25) << "the other saved game contains no digits";
  SaveWithScore(30, *board);
  EXPECT_EQ(CountRows("dc_saved_progress"), 1) << "both are replaced";
  EXPECT_EQ(LoadScore(_day), 30);
}

TEST_F(SavesTest, EachLevelOfAnEventHasItsOwnSavedGame) {
  constexpr int Event = 1, OtherEvent = 2;
  // The puzzle is the same each time, so only the event id and level id can tell the rows apart.
  const auto save = [&](int eventId, const std::string& levelId, int score) {
    Board board(CreatePlayedLevel(7, GameMode::Killer));
    board->Data().Statistics.Score = score;
    _eventLevels.SaveLiveOpsLevelProgress(eventId, *board, levelId);
  };
  const auto loadScore = [&](int eventId, const std::string& levelId) {
    return _eventLevels.LoadLiveOpsLevelProgress(eventId, levelId).value().Data->Statistics.Score;
  };
  save(Event, "17", 1);
  save(Event, "17", 2);
  save(Event, "18", 3);
  save(Event, "19", 4);
  save(OtherEvent, "17", 5);
  EXPECT_EQ(loadScore(Event, "17"), 2);
  EXPECT_TRUE(_eventLevels.ClearLiveOpsProgress(Event, "18"));
  // Five saves made four rows, because the second one for level 17 replaced the first. Clearing
  // level 18 leaves three.
  EXPECT_EQ(CountRows("liveops_saved_progress"), 3);
  // Without a level id, this clears the remaining levels 17 and 19 of the event, but must not
  // touch level 17 of the other event.
  EXPECT_TRUE(_eventLevels.ClearLiveOpsProgress(Event));
  EXPECT_FALSE(_eventLevels.ClearLiveOpsProgress(Event)) << "it has no saved games left";
  EXPECT_EQ(loadScore(OtherEvent, "17"), 5);
}

TEST_F(SavesTest, DamagedSavedGamesOfDaysAndEventsAreMovedToFiles) {
  const base::DateTime day(2026, 1, 31);
  _dailyLevels.SaveDcLevelProgress(day, *Board(CreatePlayedLevel(1)));
  _eventLevels.SaveLiveOpsLevelProgress(1, *Board(CreatePlayedLevel(2)), "17");
  ExecuteSql("UPDATE dc_saved_progress SET data = @bytes", {{"@bytes", _damagedBytes}});
  ExecuteSql("UPDATE liveops_saved_progress SET config = @bytes", {{"@bytes", _damagedBytes}});
  constexpr int DamagedGames = 2;
  // Each game logs one read error and one message for each moved column. The daily game is damaged
  // in its data and the event game in its config, but both columns are moved in either case.
  for (int i = 0; i < DamagedGames; ++i) {
    _log.Expect("ends too early");
    for (const char* movedColumn : {".data", ".config"}) _log.Expect(movedColumn);
  }
  EXPECT_FALSE(_dailyLevels.LoadDcLevelProgress(day));
  EXPECT_FALSE(_eventLevels.LoadLiveOpsLevelProgress(1, "17"));
  EXPECT_EQ(CountRows("dc_saved_progress") + CountRows("liveops_saved_progress"), 0);
  EXPECT_EQ(base::ReadFile(_folder.path / "dc_saved_progress_1.data.broken"), _damagedBytes);
}

}  // namespace
}  // namespace game::tests
