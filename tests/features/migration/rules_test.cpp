/*
 * Checks the conversion rules of the import in small pieces, from parsing old data to running the
 * steps. The tests of medal names, boards and seasons call the converters directly with hand-made
 * text, bytes or settings. Those of the analytics events use an engine with a simulated clock, and
 * those based on `OldSaves` start the game for its engine and database. In the tests of the queue
 * and the chain, callbacks append to a string, so one comparison checks which of them ran and in
 * what order.
 */
#include "engine/engine.h"
#include "features/migration/android/cell_converters.h"
#include "features/migration/ios/save_files.h"
#include "features/migration/ios/seasons.h"
#include "features/migration/medals/awards_lists.h"
#include "features/migration/saves/saved_game.h"
#include "features/migration/steps/chain.h"
#include "features/migration/steps/exceptions.h"
#include "features/migration/steps/migration_queue.h"
#include "features/migration/steps/migrations_analytics.h"
#include "game/levels/saves/save_managers.h"
#include "game/levels/saves/save_reencoding.h"
#include "game/levels/selection/level_provider.h"
#include "tests/features/migration/old_files.h"
#include "tests/support/platform_test.h"

namespace migration {
namespace {

using testing::ElementsAre;

TEST(OldMedalNames, AreFoundInTheListsOfBothApps) {
  EXPECT_EQ(AwardsListAndroid::Awards().size(), 310u);
  EXPECT_EQ(AwardsListIos::Awards().size(), 348u);
  for (const auto& [name, id] : {std::pair{"GOLD", 2238},
                                 {"KILLER_SILVER", 2257},
                                 {"APRIL_FOOL_BRONZE", 2234},
                                 {"GOODDAY_2022_GOLD", 3364},
                                 {"SUMMERTIME_2023_GOLD", 6560}})
    EXPECT_EQ(AwardsListAndroid::GetItem(name).value().id, id);
  EXPECT_FALSE(AwardsListAndroid::GetItem("TUTORIAL_SILVER"));
  EXPECT_EQ(AwardsListIos::GetItem("halloween2020_1").value().id, 4869);
  EXPECT_EQ(AwardsListIos::GetItem("earthday_2023_3").value().locKey, "liveops_awards_events_eartday");
  EXPECT_FALSE(AwardsListIos::GetItem("_1"));
}

TEST(OldAndroidBoards, CanHaveSeveralSizes) {
  const std::string nineByNine = "530" + std::string(78, '0');
  // Cells are counted row by row, so index 9 with six columns is the fourth cell of the second
  // row, which holds the 3.
  const std::string sixBySix = "120004,000300,000000,000000,000000,000006";
  // Digits above 9 are letters in either case: `G` is 16 and `a` is 10. With 16 rows of 16 cells,
  // the last index is 255.
  std::string giant = "0G" + std::string(14, '0');
  for (int row = 1; row < 16; ++row) giant += "," + std::string(15, '0') + "a";
  struct Case {
    std::string board;
    std::size_t cell;
    int expectedDigit;
  };
  for (const auto& [board, cell, expectedDigit] :
       {Case{nineByNine, 0, 5}, {sixBySix, 9, 3}, {giant, 1, 16}, {giant, 255, 10}})
    EXPECT_EQ(ParseCells(board).Cells.at(cell).Value, expectedDigit) << board;
  EXPECT_FALSE(ParseCells(nineByNine).Cells[0].Editable) << "the digit is a given";
}

TEST(OldAndroidBoards, CanHaveSolutionsWithAndWithoutCommas) {
  EXPECT_EQ(ParseSolution("1,2,3"), ParseSolution("123"));
}

TEST(OldAndroidBoards, CanHaveCages) {
  std::string cells;
  for (int i = 0; i < 81; ++i) cells += "(0|-,-|1|0)";
  EXPECT_THAT(ParseCells(cells + "---cages_delimiter---0,1|80|").Groups,
              ElementsAre(ElementsAre(0, 1), ElementsAre(80)));
  // Valid indices are 0 to 80, so 81 is just outside the board, both as the selected cell in the
  // last brackets and as a cell of a cage. `missingCell` drops one whole entry and leaves 80
  // cells.
  const std::string invalidSelection = cells + "(81)", invalidCage = cells + "---cages_delimiter---81";
  const std::string missingCell = cells.substr(std::string("(0|-,-|1|0)").size());
  for (const std::string& invalidCells : {invalidSelection, invalidCage, missingCell})
    EXPECT_THROW(ParseCells(invalidCells), MigrationException);
}

TEST(OldAndroidBoards, AreRejectedIfTheirSizeOrADigitIsInvalid) {
  // The first two texts don't describe a square board: two cells, and six rows of one cell. The
  // third has a valid size, but a 7 in a board with digits up to 6.
  for (const char* invalidCells : {"12", "1,2,3,4,5,6", "120007,000300,000000,000000,000000,000006"})
    EXPECT_THROW(ParseCells(invalidCells), MigrationException);
}

TEST(OldIosBoards, AreReadColumnByColumn) {
  // A cell takes 11 bytes: the digit, the given flag and nine flags for the notes 1 to 9. The
  // second cell therefore starts at byte 35, with its given flag at 36, the note 2 at 38 and the
  // note 9 at 45.
  constexpr std::size_t HeaderSize = 24, CellSize = 11, SecondCellOfFirstColumn = HeaderSize + CellSize;
  constexpr std::size_t DigitOffset = SecondCellOfFirstColumn, GivenOffset = DigitOffset + 1,
                        NoteOf2Offset = GivenOffset + 2, NoteOf9Offset = GivenOffset + 9;
  base::Bytes file(GameProgressDTO::SizeOf);
  file[DigitOffset] = 5;
  file[GivenOffset] = 1;
  file[NoteOf2Offset] = 1;
  file[NoteOf9Offset] = 7;  // all values except 0 mean true
  const game::LevelConfig level{.CellsVisibilityData = std::vector<int>(81), .MaxNumber = 9};
  const auto state = ToLevelData(GameProgressDTO::FromBytes(file).value(), level);

  // The file's second cell lies below the first one, which is index 9 when counting by row. A
  // given digit is stored as the digit plus `MaxNumber`, so 5 becomes 14. A note sets the bit of
  // its own number, which gives 4 + 512 = 516.
  constexpr int FirstCellOfSecondRow = 9, LockedFive = 5 + 9, Notes2And9 = 1 << 2 | 1 << 9;
  EXPECT_EQ(state.Cells[FirstCellOfSecondRow], LockedFive);
  EXPECT_EQ(state.Edits[FirstCellOfSecondRow], Notes2And9);
}

TEST(OldIosBoards, AreRejectedIfTheirFileIsTooShort) {
  EXPECT_FALSE(GameProgressDTO::FromBytes(base::Bytes(GameProgressDTO::SizeOf - 1)));
}

constexpr const char* FirstSeason = "1";
constexpr const char* LaterSeason = "4";
// The values that the old iOS app stored as the "state" of the current season.
namespace OldSeasonState {
constexpr const char* Running = "2";
constexpr const char* Ending = "3";
constexpr const char* Won = "4";
}  // namespace OldSeasonState

// Reads the seasons of a player who has the silver medal of the first season.
OldSeasons ReadSeasonsWithSilverMedal(const char* currentSeason, const char* state) {
  // The medal belongs to season 1, whatever `currentSeason` is, so `state` describes the medal's
  // season only if `currentSeason` is 1.
  const SettingsDTO settings{{{"season_id", currentSeason}, {"state", state}}};
  const SeasonalAwardDTO silverMedal{.season_id = 1, .theme = "rio", .type = 2, .tl = 0};
  return OldSeasons::Read(settings, {silverMedal}, base::DateTime(2021, 1, 1));
}

TEST(OldSeasonsOfIos, AwardTheirMedalOnlyWhenTheSeasonIsOver) {
  const OldSeasons runningFirstSeason = ReadSeasonsWithSilverMedal(FirstSeason, OldSeasonState::Running);
  EXPECT_TRUE(runningFirstSeason.Awards.empty());
  constexpr int StartEvent = 3005;
  EXPECT_EQ(runningFirstSeason.Common.CurrentEventId, StartEvent);
  EXPECT_EQ(ReadSeasonsWithSilverMedal(LaterSeason, OldSeasonState::Running).Awards.size(), 1u);
}

TEST(OldSeasonsOfIos, AreLostWithASilverMedalUnlessTheirStateIsWon) {
  EXPECT_EQ(ReadSeasonsWithSilverMedal(FirstSeason, OldSeasonState::Won).Common.StartEventState,
            game::LiveOpsEventState::Won);
  // Here the state belongs to season 4, so it says nothing about how the first season ended.
  EXPECT_EQ(ReadSeasonsWithSilverMedal(LaterSeason, OldSeasonState::Running).Common.StartEventState,
            game::LiveOpsEventState::Lost);
}

TEST(OldSeasonsOfIos, AwardTheMissingMedalForTheLastLevel) {
  const std::string lastLevel = "16";
  // No medal is passed in, yet the ending season at level 16 must yield one. `at(0)` throws and
  // fails the test if there is none.
  const SettingsDTO settings{
      {{"season_id", FirstSeason}, {"state", OldSeasonState::Ending}, {"level_id", lastLevel}}};
  EXPECT_EQ(OldSeasons::Read(settings, {}, base::DateTime(2021, 1, 1)).Awards.at(0).theme, "mapuniversstart");
}

using MigrationEventsTest = test::PlatformTest;

TEST_F(MigrationEventsTest, ContainTheDurationOfAStep) {
  MigrationsAnalytics migration;
  migration.SendMigrationStartEvent(3);
  static_cast<base::SimulatedClock&>(*_engine.GetRuntime().clock).Advance(2.6);
  const bool isSuccess = true;
  migration.SendMigrationEndEvent(3, isSuccess);
  EXPECT_THAT(test::TakeEvents(),
              ElementsAre(R"(migration_start {"stage":3})",
                          R"(migration_finish {"stage":3,"time_1s":3,"status":"success"})"));
}

TEST_F(MigrationEventsTest, ContainTheShortenedErrorOfAFailedStep) {
  MigrationsAnalytics migration;
  migration.SendMigrationStartEvent(3);
  // Discards the start event of stage 3, so that the events below are those of the additional
  // step, which takes the next stage number, 4.
  test::TakeEvents();
  // The exception must not leave `AdditionalMigrationStep`. Of the 201 characters of its message,
  // the first 128 stay, so the quote at the end is cut off.
  const auto failingStep = [] { throw std::runtime_error(std::string(200, 'x') + "\""); };
  migration.AdditionalMigrationStep(failingStep);
  const std::string shortenedError = "runtime_error " + std::string(128, 'x') + "...";
  EXPECT_THAT(test::TakeEvents(),
              ElementsAre(R"(migration_start {"stage":4})",
                          R"(migration_finish {"stage":4,"time_1s":0,"status":"fail","issue":")" +
                              shortenedError + "\"}"));
}

using OldSaves = test::ImportScenario;

constexpr bool OnMainThread = false, OnWorkerThread = true;

TEST_F(OldSaves, TheQueueContinuesAfterAFailedStep) {
  Start();
  std::string calls;
  MigrationQueue queue(Engine());
  const auto checkRunningQueue = [&](const Action& onDone) {
    // The first of four steps is half done, so the progress is (1 + 0.5) / 4 = 0.375. Binary
    // floats hold these values exactly, which permits comparing with `EXPECT_EQ`.
    constexpr float StepProgress = 0.5f, TotalSteps = 4, StartedSteps = 1;
    queue.SetStepProgress(StepProgress);
    EXPECT_EQ(queue.Progress(), (StartedSteps + StepProgress) / TotalSteps)
        << "the running step counts as done";
    EXPECT_THROW(queue.Add("too late", {}, OnMainThread), MigrationQueueException);
    onDone();
  };
  const auto finish = [](const Action& onDone) { onDone(); };
  // A step that throws doesn't call `onDone`, so the exception itself has to make the queue go on
  // to the next step.
  const auto fail = [](const Action&) { throw MigrationException("no"); };
  queue.Add("a", checkRunningQueue, OnMainThread);
  queue.Add("b", fail, OnWorkerThread);
  queue.Add("c", finish, OnWorkerThread);
  queue.Add("d", finish, OnWorkerThread);
  queue.Start({.OnFinishStep = [&](int, const std::string& name) { calls += name; },
               .OnStepFail = [&](int, const std::string&, const std::exception&) { calls += '!'; },
               .OnResult = [&] { calls += '.'; }});
  Wait(0.5);
  EXPECT_EQ(calls, "a!cd.");
}

TEST_F(OldSaves, AChainStopsAfterAnInterruption) {
  Start();
  std::string calls;
  Chain chain(Engine());
  for (const std::string name : {"x", "y", "z"}) {
    const bool interrupts = name == "y";
    // `interrupts` is captured by value, because the link runs after this loop iteration has
    // ended.
    const auto finish = [interrupts](auto onResult) { onResult(nullptr, interrupts); };
    chain.Add(name, finish, OnWorkerThread);
  }
  const auto onLinkSuccess = [&](int, const std::string& name) { calls += name; };
  const auto onChainEnd = [&](int, const std::string&, const std::exception_ptr& error) {
    calls += error ? '!' : '.';
  };
  // `y` reports no error, so it still counts as a successful link and the chain ends with a dot,
  // but `z` isn't run.
  chain.Start({}, onLinkSuccess, onChainEnd);
  Wait(0.5);
  EXPECT_EQ(calls, "xy.");
}

TEST_F(OldSaves, AreConvertedOnceOrLeftUnchanged) {
  Start();
  const auto level = Get<game::LevelProviders>().Default.GetLevelData(
      base::GameMode::Classic, base::LevelDifficulty::Easy, base::GameType::Default);
  const auto oldSave = SerializeSavedGame(
      level, {.Cells = level.CellsVisibilityData, .Edits = std::vector<int>(81)}, base::GameType::Default);
  Get<core::DbProvider>().DoCommand([&](core::DbCommand& command) {
    command.Execute("DELETE FROM saved_progress");
    // The text in `level` isn't a readable level, so the level that is loaded at the end can't
    // come from this column.
    command.Execute(
        "INSERT INTO saved_progress (excluded_id, data, level) SELECT MAX(id), @d, CAST('LEGACY' AS BLOB) "
        "FROM excluded_levels",
        {{"@d", oldSave.data}});
    // The serializer is NULL for saves in the old format. 86405 is five seconds into a day and
    // becomes 86400. The row without data gets the new serializer but stays empty. The row that
    // already has serializer 1 must keep its bytes. The date `never` can't be converted, so that
    // row is left out.
    command.Execute(
        "INSERT INTO dc_saved_progress (date, config, data, serializer) VALUES ('86405', @c, @d, NULL), "
        "('172800', @c, NULL, NULL), ('259200', x'01', x'02', 1), ('never', @c, @d, NULL)",
        {{"@c", oldSave.config}, {"@d", oldSave.data}});
    command.Execute(
        "INSERT INTO liveops_saved_progress (event_id, level_id, config, data) VALUES (1, 2, @c, @d)",
        {{"@c", oldSave.config}, {"@d", oldSave.data}});
    // This occupies the name under which the old live ops table would be kept, so that an error
    // occurs there. The saved level must remain loadable all the same.
    command.Execute("CREATE TABLE liveops_saved_progress_old (taken)");
  });
  game::MigrationProgressSerializationController flags(_oldFolder.path / "migration_progress.dat");
  TakeEvents();
  ExpectError("liveops_saved_progress_old");
  ExpectError("a puzzle can't be read");
  game::TryResaveAllSaveProgress(Get<core::DbProvider>(), flags);
  std::string reports;
  for (const test::Event& event : TakeEvents()) reports += event.parameters.ToText();
  EXPECT_THAT(reports, testing::AllOf(testing::HasSubstr("Step 2: "), testing::HasSubstr("Step 0: ")));
  EXPECT_TRUE(flags.Get().IsCoreMigrated);
  EXPECT_TRUE(flags.Get().IsDcMigrated);
  EXPECT_TRUE(flags.Get().IsLoMigrated);
  EXPECT_EQ(QueryText("group_concat(date || ':' || serializer || typeof(data))", "dc_saved_progress"),
            "86400:1blob,172800:1null,259200:1blob");
  EXPECT_EQ(QueryText("hex(config)", "dc_saved_progress WHERE date = '259200'"), "01");
  // The table with the four original rows is kept, including the one that couldn't be converted,
  // while no `_new` table may remain.
  EXPECT_EQ(QueryText("COUNT(*)", "dc_saved_progress_old"), "4");
  EXPECT_EQ(QueryText("COUNT(*)", "sqlite_master WHERE name LIKE '%progress_new'"), "0");
  EXPECT_EQ(Get<game::IDcSaveManager>().LoadDcLevelProgress(base::DateTime(1970, 1, 2)).value().Data->Cells,
            level.CellsVisibilityData);
  EXPECT_TRUE(Get<game::ILiveOpsSaveManager>().LoadLiveOpsLevelProgress(1, "2"));
  EXPECT_EQ(
      Get<game::IProgressSaveManager>().LoadLevelProgress(base::GameMode::Classic).value().Level->CellsData,
      level.CellsData);
}

}  // namespace
}  // namespace migration
