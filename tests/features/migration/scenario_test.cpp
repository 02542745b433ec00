/*
 * Runs the import of progress from the earlier Android and iOS apps from end to end. A test first
 * writes files in the old format into `_oldFolder`: a database built from SQL statements, plus
 * preference XML or binary save files where needed. It then calls `Import` and checks the outcome
 * through SQL queries on the new database, through the app's own managers and often through the
 * menus and a continued game. The old files and the expected errors must be in place before
 * `Import`. Tests that need existing progress or level data start the app first and quit it before
 * importing.
 */
#include "base/little_endian.h"
#include "base/terms/settings.h"
#include "base/text.h"
#include "features/awards/awards_manager.h"
#include "features/daily/daily_challenge_controller.h"
#include "features/daily/host/level_locker.h"
#include "features/seasons/rules/progress_collection.h"
#include "features/unlock/rules/unlock_difficulty_controller.h"
#include "game/levels/saves/save_managers.h"
#include "game/levels/selection/level_provider.h"
#include "tests/features/migration/old_files.h"
#include "ui/themes/game_theme_manager.h"

namespace test {
namespace {

using base::DateTime;

// Covers wins, a full daily month, saved levels, medals, settings, theme and a postcard event in a
// single import. Two kinds of bad rows are mixed in to show that they are skipped without stopping
// the rest.
TEST_F(ImportScenario, AndroidImportRestoresEverything) {
  WriteOldDatabase(_oldFolder.path,
                   {AndroidGamesTable, AndroidMedalsTable, AndroidWinsSql(1500),
                    AndroidWinsSql(28, "printf('%02d-02-2026', i)"), AndroidSavedLevelSql(NotDaily, "10"),
                    AndroidSavedLevelSql(NotDaily), AndroidSavedLevelSql("'03-03-2026'"),
                    "INSERT INTO SeasonMedal VALUES ('05.01.2021', 1000000, 'GOLD'), ('', 2, 'SILVER'), "
                    "('soon', 3, 'BRONZE')"});
  // The folder has to exist before the two XML files can be written into it.
  base::MakeFolder(_oldFolder.path / "shared_prefs");
  // The number in EVENT_STARTED is also the suffix of the key that holds the event's levels, so 77
  // must be the same in both places. The levels are JSON inside an XML string, as an array of
  // arrays.
  base::WriteFileSafely(_oldFolder.path / "shared_prefs/com.vardimont.sudoku_preferences.xml",
                        R"(<map><boolean name="sound" value="false"/><int name="EVENT_STARTED" value="77"/>
         <string name="EVENT_STARTED_TYPE">POSTCARD</string>
         <string name="POSTCARD_LEVEL_GRID_77">[[{"id":4,"complexity":"EASY","progress":100}]]</string></map>)");
  base::WriteFileSafely(_oldFolder.path / "shared_prefs/com.vardimont.sudoku_game_data.xml",
                        R"(<map><string name="color_theme">DARK</string></map>)");
  // The offset decides which Unix time a calendar day gets, so the timestamps expected below only
  // hold for +05:30.
  setup.options = "--zone +05:30";
  setup.features = {{"me", "statistics", "awards", "daily"}};
  // Rows are numbered in the order of insertion: 1500 normal wins and 28 daily wins come first, so
  // the first saved level, the one created with "10", is game 1529.
  ExpectError("Skipped game 1529");
  ExpectError("its date is invalid");
  // An assertion that stops the test, since the checks below mean nothing after a failed import.
  ASSERT_EQ(Import("android"), NoError);
  // After a successful import the old database is found only under its backup name.
  EXPECT_TRUE(HasOldFile("sudoku_backup.db"));
  EXPECT_FALSE(HasOldFile("sudoku.db"));
  // The restart makes the following checks depend on what the import has stored, not on what it
  // left in memory.
  KillAndStart();

  // The 28 daily wins are not counted here. The total of 18000 seconds over 1500 wins makes 12
  // seconds for each.
  EXPECT_EQ(QueryText("COUNT(*) || ' ' || SUM(time_played)", "statistics"), "1500 18000.0");
  // 1769884200 is 31 January 2026 18:30 UTC, which is midnight on 1 February at +05:30. A date
  // converted as UTC would be five and a half hours later.
  EXPECT_EQ(QueryText("MIN(date_unix) || ' ' || MIN(time_unix)", "dc_completed_levels"),
            "1769884200 1770000000");
  // February 2026 has 28 days and all of them were won, so there is exactly one cup. Its receipt
  // time is the start of that month in local time.
  EXPECT_EQ(QueryText("group_concat(receipt_time_unix)", "cups"), "1769884200");
  // The medals dated '' and 'soon' are dropped, which leaves the one with a real date.
  EXPECT_EQ(QueryText("group_concat(medal)", "season_medal"), "GOLD");
  auto& days = Get<daily::DailyChallengeController>();
  EXPECT_EQ(days.GetCompletedDaysForMonth(DateTime(2026, 2, 1)), 28);
  // This day was only started: 79 of the 81 cells count as filled, so it has progress without
  // being among the completed days.
  EXPECT_FLOAT_EQ(days.GetProgressForDay(DateTime(2026, 3, 3)), 79.0f / 81);
  EXPECT_TRUE(Get<game::IDcSaveManager>().LoadDcLevelProgress(DateTime(2026, 3, 3)));
  EXPECT_FALSE(Get<base::ISettings>().GetValue(base::SettingsItemType::Sound));
  EXPECT_EQ(Get<ui::GameThemeManager>().CurrentTheme(), ui::ThemeState::Black);
  const seasons::SudokuLiveOpsProgressCollection events(Get<core::IDataProvider>());
  EXPECT_TRUE(
      events.GetProgress<seasons::LiveOpsPostcardLevelsProgress>(77).value().Levels.at(0).IsComplete());

  // The skipped game 1529 was also a saved level, so this has to be the valid one inserted after
  // it.
  const auto savedLevel = Get<game::IProgressSaveManager>().LoadLevelProgress(base::GameMode::Classic);
  ASSERT_TRUE(savedLevel);
  EXPECT_EQ(savedLevel->Data->Cells[0], 1);
  // Zero means that the cell isn't a given. Together with the check above, it shows that the 1 was
  // entered by the player.
  EXPECT_EQ(savedLevel->Level->CellsVisibilityData[0], 0);
  // Notes are a bit mask in which bit n stands for the digit n, so 2 and 9 give 4 + 512 = 516.
  constexpr int Notes2And9 = 1 << 2 | 1 << 9;
  EXPECT_EQ(savedLevel->Data->Edits[1], Notes2And9);
  EXPECT_EQ(savedLevel->Data->SelectedCellPosition, (game::CellPosition{2, 1}));
  EXPECT_EQ(savedLevel->Data->Statistics.Mistakes, 1);
  EXPECT_EQ(Get<awards::AwardsManager>().GetEventsAwards().size(), 1u);
  ToMenu();
  Tap("tab_me");
  Tap("me_statistics");
  EXPECT_THAT(Texts("games_won/figures"), testing::Contains("1500"));
  SaveScreenshot("android_statistics");
  Back();
  Tap("me_awards", 2);
  SaveScreenshot("android_cups");
  Tap("awards_tab_events", 2);
  SaveScreenshot("android_medals");
  ToMenu();
  Tap("continue");
  GetTo("st_game");
  SaveScreenshot("android_continued");
}

// Returns SQL that turns all levels into killer puzzles in which each cage has three cells.
std::string ConvertToKillerSql() {
  // The cages follow the delimiter as cell numbers, with a comma inside a cage and a bar after it:
  // 0,1,2|3,4,5| and so on up to 78,79,80|. The last cage ends with a bar too.
  std::string cages = "---cages_delimiter---";
  for (int cell = 0; cell < 81; ++cell) {
    const bool isLastInCage = cell % 3 == 2;
    cages += std::to_string(cell) + (isLastInCage ? "|" : ",");
  }
  // There is no WHERE clause, so this changes every game in the table at that moment. It must come
  // after the statements that insert the levels. The cages are appended to the existing cell text,
  // which keeps digits and notes.
  return "UPDATE SudokuGame SET type = 'killer', cells = cells || '" + cages + "'";
}

TEST_F(ImportScenario, AndroidKillerLevelsKeepTheirCagesAndNotes) {
  WriteOldDatabase(_oldFolder.path, {AndroidGamesTable, AndroidMedalsTable, AndroidSavedLevelSql(NotDaily),
                                     ConvertToKillerSql()});
  ASSERT_EQ(Import("android"), NoError);
  const auto savedLevel = Get<game::IProgressSaveManager>().LoadLevelProgress(base::GameMode::Killer).value();
  // 81 cells in cages of three make 27 cages, so the last index is 26 and its cells are 78 to 80.
  constexpr std::size_t LastCage = 26;
  EXPECT_THAT(savedLevel.Level->Groups.at(LastCage), testing::ElementsAre(78, 79, 80));
  constexpr int Notes2And9 = 1 << 2 | 1 << 9;
  EXPECT_EQ(savedLevel.Data->Edits[1], Notes2And9);
  ToMenu();
  EXPECT_FALSE(CanTap("continue")) << "the menu only continues classic levels";
}

TEST_F(ImportScenario, AndroidDailyKillerLevelCanBeContinuedAndWon) {
  // Has to be the day that the test clock shows, because the daily banner opens the level of the
  // current day.
  const std::string today = "'10-03-2026'";
  WriteOldDatabase(_oldFolder.path, {AndroidGamesTable, AndroidMedalsTable, AndroidSavedLevelSql(today),
                                     ConvertToKillerSql()});
  ASSERT_EQ(Import("android"), NoError);
  ToMenu();
  Tap("banner_daily");
  GetTo("st_game");
  // Only the start of the time is compared, because the clock keeps running: anything from 01:00
  // to 01:09 matches.
  EXPECT_THAT(Texts(), testing::Contains(testing::StartsWith("01:0"))) << "the playing time continues";
  SaveScreenshot("android_killer_day");
  Win();
  // No wins were imported, so the single row comes from the game that was just won.
  EXPECT_EQ(QueryText("COUNT(*)", "dc_completed_levels"), "1");
}

TEST_F(ImportScenario, AndroidImportContinuesTheLatestSavedLevel) {
  // The wins take ids 1 to 6 and the two saved levels 7 and 8. Copying the id into levelId below
  // makes the otherwise equal saved levels distinguishable.
  constexpr int Wins = 6, LatestSavedLevel = Wins + 2;
  WriteOldDatabase(_oldFolder.path, {AndroidGamesTable, AndroidMedalsTable, AndroidWinsSql(Wins),
                                     AndroidSavedLevelSql(NotDaily), AndroidSavedLevelSql(NotDaily),
                                     "UPDATE SudokuGame SET levelId = id"});
  ASSERT_EQ(Import("android"), NoError);
  const auto savedLevel =
      Get<game::IProgressSaveManager>().LoadLevelProgress(base::GameMode::Classic).value();
  EXPECT_EQ(savedLevel.Level->LevelId, LatestSavedLevel);
}

TEST_F(ImportScenario, AndroidExpertWinsUnlockDifficultiesButGiantWinsDoNot) {
  const std::string configWithLockedDifficulties = "holiday";
  setup.config = configWithLockedDifficulties;
  // Ids 1 to 3 become expert wins and 4 to 6 giant wins, so both kinds occur equally often and
  // only their difficulty can explain the result.
  const std::string makeThreeExpertAndThreeGiantWins =
      "UPDATE SudokuGame SET complexity = iif(id <= 3, 'EXPERT', 'GIANT')";
  WriteOldDatabase(_oldFolder.path, {AndroidGamesTable, AndroidMedalsTable, AndroidWinsSql(6),
                                     makeThreeExpertAndThreeGiantWins});
  ASSERT_EQ(Import("android"), NoError);
  const auto& locks = Get<unlock::UnlockDifficultyController>();
  using enum base::LevelDifficulty;
  // Only the first element spells out std::pair. That fixes the type of the list, and the others
  // can then be plain braces.
  for (const auto& [difficulty, isOpen] : {std::pair{Medium, true},
                                           {Hard, true},
                                           {Expert, true},
                                           {Evil, true},
                                           {Extreme, false},
                                           {Legend, false}})
    EXPECT_EQ(locks.IsDifficultyUnlocked(difficulty), isOpen) << base::NameOf(difficulty);
  // The imported wins open the difficulty without leaving an unlock popup to be shown for it.
  EXPECT_FALSE(locks.NeedShowUnlockPopup(Expert));
}

// Creates progress in the current app first, then imports. The import has to merge with this
// progress instead of replacing it.
TEST_F(ImportScenario, MapEventAndDailyLevelsAreAddedToCurrentProgress) {
  using Locker = daily::SudokuDcLevelLocker;
  // Reads the stored value anew on each call, so the same lambda serves before and after the
  // import.
  const auto getCommonProgress = [] {
    return Get<core::IDataProvider>().GetValue<seasons::LiveOpsCommonProgress>("LiveOps.CommonProgress");
  };
  Start();
  ToMenu();
  // Opening the daily level leaves an entry for the current day, 10 March 2026, which the last
  // check expects to survive.
  Tap("banner_daily");
  GetTo("st_game");
  ToMenu();
  const int currentEventId = getCommonProgress().CurrentEventId;
  ASSERT_GT(currentEventId, 0);
  Quit();
  WriteOldDatabase(_oldFolder.path, {AndroidGamesTable, AndroidMedalsTable, AndroidWinsSql(1, "'01-02-2026'"),
                                     "INSERT INTO SeasonMedal VALUES ('05.01.2021', 12, 'RIO_GOLD')"});
  base::MakeFolder(_oldFolder.path / "shared_prefs");
  // The quotes of the first level are escaped twice: reading the XML turns them into &quot;, which
  // needs a second decoding before the JSON can be parsed. The other two levels have plain quotes,
  // so both forms occur in one string.
  base::WriteFileSafely(_oldFolder.path / "shared_prefs/com.vardimont.sudoku_preferences.xml",
                        R"(<map><int name="EVENT_STARTED" value="77"/><int name="CURRENT_LEVEL_77" value="2"/>
         <string name="MAP_LEVELS_77">[{&amp;quot;id&amp;quot;:1},{"id":2},{"id":3}]</string></map>)");
  ASSERT_EQ(Import("android"), NoError);
  KillAndStart();

  using enum seasons::LiveOpsLevelState;
  const seasons::SudokuLiveOpsProgressCollection events(Get<core::IDataProvider>());
  const auto map = events.GetProgress<seasons::MapProgress>(77).value();
  std::vector<seasons::LiveOpsLevelState> states;
  for (const auto& level : map.Levels) states.push_back(level.State);
  // CURRENT_LEVEL_77 is 2, so level 1 is behind the player, level 2 is open and level 3 is still
  // locked.
  EXPECT_THAT(states, testing::ElementsAre(Complete, Unlocked, Locked));
  // The medal's date has the day first: 05.01.2021 is 5 January, stored as the number
  // 20210105000000.
  EXPECT_THAT(getCommonProgress().FinishedEvents, testing::ElementsAre(seasons::LiveOpsFinishedEvent{
                                                      12, 20210105000000, game::LiveOpsEventState::Won}));
  EXPECT_EQ(getCommonProgress().CurrentEventId, currentEventId);
  // 1 February comes from the imported win and 10 March from the level opened before the import.
  EXPECT_THAT(Get<core::IDataProvider>().GetValue<Locker::LockedLevels>(Locker::SaveKey),
              testing::ElementsAre(testing::Key(DateTime(2026, 2, 1)), testing::Key(DateTime(2026, 3, 10))));
}

TEST_F(ImportScenario, CalendarAndCupsStartWithTheFirstImportedMonth) {
  // The win from 1970 imitates a device whose clock was reset. It must not pull the start of the
  // calendar back by decades.
  const std::string eachDayOfMay2021 = "printf('%02d-05-2021', i)", dayOfResetClock = "'01-01-1970'";
  std::vector<std::string> statements{AndroidGamesTable, AndroidMedalsTable,
                                      AndroidWinsSql(31, eachDayOfMay2021),
                                      AndroidWinsSql(1, dayOfResetClock)};
  for (int day = 1; day <= 31; ++day)
    statements.push_back(AndroidSavedLevelSql(base::Format("'{0:00}-07-2022'", day)));
  WriteOldDatabase(_oldFolder.path, statements);
  ASSERT_EQ(Import("android"), NoError);
  EXPECT_EQ(QueryText("COUNT(*)", "dc_saved_progress"), "31");
  // The earliest believable date is in May 2021. Neither the 1970 win nor the later saved levels
  // of July 2022 determine the first month.
  EXPECT_EQ(Get<daily::DailyChallengeContext>().Progress.FirstMonthData(), DateTime(2021, 5, 1));

  ToMenu();
  Tap("tab_me");
  Tap("me_awards", 2);
  Do("reveal award_202105");
  Wait(1);
  EXPECT_THAT(Texts("award_202105"), testing::ElementsAre("May", "Completed"));
  SaveScreenshot("android_old_cups");
}

// Where the earlier iOS app stored a cell in its files for saved levels, column by column. The first byte is
// the digit, and the second one is 1 if the player can't change it.
std::size_t GetIosCellOffset(std::size_t cell) {
  const std::size_t row = cell / 9, column = cell % 9;
  // Each cell takes 11 bytes after a header of 24. Cell 1 is in row 0 and column 1, so it starts
  // at 24 + 11 * 9 = 123, while cell 9, one row down, starts at 35.
  return 24 + 11 * (row + 9 * column);
}

// The header of 24 bytes plus 81 cells of 11 bytes. The record of cell 80 starts at 904 and ends
// exactly here.
constexpr std::size_t IosSaveFileSize = 915;

// Creates a saved level of the earlier iOS app. It contains the givens and one digit that a hint has entered
// in the cell `hintedCell`.
base::Bytes CreateIosSaveFile(const game::LevelConfig& level, std::optional<std::size_t> hintedCell = {}) {
  constexpr std::size_t PlayingTimeOffset = 4;
  constexpr std::int64_t PlayingTime = 123456;  // in units of 1/10000 s
  base::Bytes bytes(IosSaveFileSize);
  base::StoreNumber(&bytes[PlayingTimeOffset], PlayingTime);
  for (std::size_t cell = 0; cell < 81; ++cell) {
    const bool isGiven = level.CellsVisibilityData[cell] != 0;
    // An empty optional is unequal to every cell number, so without a hint all cells except the
    // givens are skipped.
    if (!isGiven && cell != hintedCell) continue;
    const std::size_t digitOffset = GetIosCellOffset(cell), isLockedOffset = digitOffset + 1;
    bytes[digitOffset] = static_cast<std::uint8_t>(level.CellsData[cell]);
    // A digit from a hint is marked like a given, because the player can't change it either.
    bytes[isLockedOffset] = 1;
  }
  return bytes;
}

TEST_F(ImportScenario, IosImportRestoresTheOldestDatabaseFormat) {
  // The app runs briefly only to look up real levels. Their data is kept in local variables, and
  // the app is closed again before the old files are imported.
  Start();
  const auto getFirstLevel = [](game::ILevelProvider& levels) {
    using enum base::LevelDifficulty;
    return levels.GetLevelData(
        base::GameMode::Classic,
        {.id = levels.GetFirstLevelId(base::GameMode::Classic, Hard), .difficulty = Hard});
  };
  const auto level = getFirstLevel(Get<game::LevelProviders>().Default);
  const auto dailyLevel = getFirstLevel(Get<game::LevelProviders>().DailyChallenge);
  Quit();
  // The index of the first cell that isn't a given, which is where the hint goes.
  const auto emptyCell = static_cast<std::size_t>(std::ranges::find(level.CellsVisibilityData, 0) -
                                                  level.CellsVisibilityData.begin());
  base::WriteFileSafely(_oldFolder.path / "save_st", CreateIosSaveFile(level, emptyCell));
  // Month and day appear in the file names without leading zeros, as in save_dc_2026_1_1.
  for (int day = 1; day <= 31; ++day)
    base::WriteFileSafely(_oldFolder.path / ("save_dc_2026_1_" + std::to_string(day)),
                          CreateIosSaveFile(dailyLevel));
  base::WriteFileSafely(_oldFolder.path / "save_dc_2026_3_1", CreateIosSaveFile(dailyLevel));
  WriteOldDatabase(_oldFolder.path,
                   {"CREATE TABLE settings (name, value)",
                    "INSERT INTO settings VALUES ('playing_level', " + std::to_string(level.LevelId) +
                        "), ('difficulty', 40), ('score', 55), "
                        "('bTimer', 0), ('active_color_theme', 1), ('trends_mistakeless_games', 4)",
                    "CREATE TABLE completed (id INTEGER PRIMARY KEY, tl, difficulty, lid, gametime, "
                    "mistakes, hints_used, statistics, type)",
                    "INSERT INTO completed (tl, difficulty, lid, statistics, type) VALUES (9, 20, 11, 1, 0), "
                    "(9, 20, 12, 1, 0), (9, 20, 13, 1, 0), "
                    "(9, 20, 14, 0, 0), (9, 20, 21, 1, 1), (9, 20, 21, 1, 1), (9, 20, 22, 1, 1)",
                    "CREATE TABLE started (id INTEGER PRIMARY KEY, tl, difficulty, lid, type, statistics)",
                    DefineNumbers(5) + "INSERT INTO started SELECT i, 9, 20, 12 + i, 0, 1 FROM n",
                    "CREATE TABLE dc_levels (year, month, day, lid, difficulty, percentage)",
                    DefineNumbers(31) + "INSERT INTO dc_levels SELECT 2026, 1, i, " +
                        std::to_string(dailyLevel.LevelId) + ", 40, 50 FROM n",
                    "INSERT INTO dc_levels VALUES (2026, 2, 1, 21, 20, 100), (2026, 2, 2, 21, 20, 100), "
                    // This level number only exists in the earlier app.
                    "(2026, 3, 1, 99999999, 20, 5)",
                    "CREATE TABLE dc_months (year, month, days, data)",
                    "INSERT INTO dc_months VALUES (2026, 2, 28, '110'), (2025, 12, 31, '')", IosMedalsTable,
                    "INSERT INTO seasonal_awards VALUES (4, 'japan', 1, 1600000000)"});
  ASSERT_EQ(Import("ios"), NoError);
  EXPECT_TRUE(HasOldFile("sudoku_backup.db"));
  EXPECT_FALSE(HasOldFile("sudoku.db"));

  // Wins come first: 11, 12 and 13, then 21 twice for the two completed days in February. Level 22
  // matches no such day and is left out. The started levels are 13 to 17, of which 13 is already
  // listed as won, and the rest follow in descending order. Level 14 appears only there because
  // its completed row has 0 in the statistics column.
  EXPECT_EQ(QueryText("group_concat(level_id)", "(SELECT * FROM started_levels ORDER BY id)"),
            "11,12,13,21,21,17,16,15,14");
  EXPECT_EQ(QueryText("COUNT(DISTINCT date_unix)", "dc_completed_levels"), "2");
  // 31 days of January plus 1 March, which is kept although its level number is unknown, since the
  // save file itself holds the givens.
  EXPECT_EQ(QueryText("COUNT(*)", "dc_saved_progress"), "32");
  EXPECT_EQ(QueryText("COUNT(*)", "cups"), "1");
  // The medal's name is made of the two columns 'japan' and 1.
  EXPECT_EQ(QueryText("group_concat(medal)", "season_medal"), "japan_1");
  EXPECT_EQ(Get<daily::DailyChallengeController>().GetCompletedDaysForMonth(DateTime(2026, 2, 1)), 2);
  EXPECT_FALSE(Get<base::ISettings>().GetValue(base::SettingsItemType::Timer));
  EXPECT_EQ(Get<ui::GameThemeManager>().CurrentTheme(), ui::ThemeState::Sepia);
  EXPECT_EQ(Get<core::IDataProvider>().GetValue("trends_mistakeless_games", 0), 4);
  const auto savedLevel = Get<game::IProgressSaveManager>().LoadLevelProgress(base::GameMode::Classic);
  ASSERT_TRUE(savedLevel);
  // A digit that can't be changed is stored with 9 added, so a locked 5 becomes 14.
  const int lockedDigit = level.CellsData[emptyCell] + 9;
  EXPECT_EQ(savedLevel->Data->Cells[emptyCell], lockedDigit);
  // The file holds 123456 units of 1/10000 s, which is 12.3456 seconds.
  EXPECT_NEAR(savedLevel->Data->Statistics.TimePlayed, 12.3456, 0.01);
  EXPECT_EQ(savedLevel->Data->Statistics.Score, 55);
  ToMenu();
  Tap("continue");
  GetTo("st_game");
  SaveScreenshot("ios_continued");
}

// The level number in the settings may belong to a different puzzle in the current app. The digits
// in the save file have to win over it.
TEST_F(ImportScenario, IosSavedLevelKeepsItsPuzzleDespiteAReusedId) {
  const std::string givens =
      "806000907700600020031002006014807000007000600000206470100500860060001005308000702";
  const std::string solution =
      "826135947745698123931472586614857239287349651593216478179523864462781395358964712";
  const auto writeSaveFile = [&](const std::string& name, const std::string& fixedDigits) {
    base::Bytes bytes(IosSaveFileSize);
    for (std::size_t cell = 0; cell < 81; ++cell) {
      // Both cells are empty in the givens. They get the digits 2 and 1 from the solution, so the
      // player's entries are correct.
      const bool isEnteredByPlayer = cell == 1 || cell == 3;
      const char digit = isEnteredByPlayer ? solution[cell] : fixedDigits[cell];
      const std::size_t offset = GetIosCellOffset(cell);
      bytes[offset] = static_cast<std::uint8_t>(digit - '0');
      // Only the givens are locked. Empty cells and the two entered digits stay changeable.
      bytes[offset + 1] = !isEnteredByPlayer && digit != '0';
    }
    base::WriteFileSafely(_oldFolder.path / name, bytes);
  };
  writeSaveFile("save_st", givens);
  // This file has no givens at all, just the two entered digits, so it doesn't define a puzzle
  // with a single solution. The import reports it by name and stores nothing for that day.
  writeSaveFile("save_dc_2026_3_9", std::string(81, '0'));
  WriteOldDatabase(_oldFolder.path,
                   {"CREATE TABLE settings (name, value)",
                    "INSERT INTO settings VALUES ('playing_level', 2001), ('difficulty', 20)",
                    "CREATE TABLE dc_levels (year, month, day, lid, difficulty, percentage)",
                    "INSERT INTO dc_levels VALUES (2026, 3, 9, 5, 20, 50)"});
  ExpectError("save_dc_2026_3_9");
  ASSERT_EQ(Import("ios"), NoError);
  EXPECT_EQ(QueryText("COUNT(*)", "dc_saved_progress"), "0");
  const auto savedLevel = Get<game::IProgressSaveManager>().LoadLevelProgress(base::GameMode::Classic);
  ASSERT_TRUE(savedLevel);
  EXPECT_EQ(savedLevel->Data->Statistics.Turns, 1);
  ToMenu();
  Tap("continue");
  GetTo("st_game");
  SaveScreenshot("ios_own_puzzle");
  Win();
  // Finishing without mistakes shows that the game uses the solution of the saved puzzle. With the
  // solution of another one, correct digits would count as wrong.
  EXPECT_EQ(QueryText("mistakes", "statistics"), "0");
}

}  // namespace
}  // namespace test
