// Tests what happens if the import of an earlier app's data fails, is interrupted or finds nothing. Also
// tests the analytics events of the import.
#include "app/sudoku_project_context.h"
#include "base/text.h"
#include "core/settings/profiles.h"
#include "features/awards/awards_manager.h"
#include "features/daily/daily_challenge_controller.h"
#include "features/migration/feature.h"
#include "tests/core/full_disk.h"
#include "tests/features/migration/old_files.h"
#include "ui/themes/game_theme_manager.h"
#include "ui/windows/additional_windows_manager.h"
#include "ui/windows/windows_manager.h"

namespace test {
namespace {

using core::FullDisk;
using migration::OldApplication;
using testing::HasSubstr;

// `Import()` returns when the import is over, while `StartImport()` returns with the import still
// running, so that a test can kill the game or limit the disk in between. The callbacks of
// `StartImport()` set `_hasStarted`, `_hasEnded` and `_failure`, and `WaitForImport()` waits for
// `_hasEnded`.
class ImportSafety : public ImportScenario {
 protected:
  // Starts the game and returns as soon as the import begins. A test can then simulate a full disk with
  // `_fullDisk`, which is reset when the import ends.
  void StartImport(OldApplication application) {
    Launch();
    // A test can start several imports, so the flags of the previous one must not end the loop
    // below or `WaitForImport()` too early.
    _hasStarted = _hasEnded = false;
    const migration::ImportRequest request{application, _oldFolder.path, [this](const auto& failure) {
                                             _hasEnded = true;
                                             _failure = failure.value_or("");
                                           }};
    // The start of the game stops before `awards` and the import takes over. It continues the
    // start by calling the inner function with the name of the part to stop at next. An empty name
    // lets the start run to its end, and the disk limit is removed first so that the rest can
    // write its files.
    Get<app::SudokuProjectContext>().InterruptStartBefore(
        "awards", [this, request](core::Binding& project, migration::ContinueStart continueStart) {
          _hasStarted = true;
          migration::Import(project, request, [this, continueStart](std::string_view until) {
            if (until.empty()) _fullDisk.reset();
            continueStart(until);
          });
        });
    constexpr int MaxFrames = 1000;
    // The loop gives up after 1000 frames, about 17 seconds, without failing the test. A test that
    // depends on a started import has to check `_hasStarted`.
    for (int frame = 0; frame < MaxFrames && !_hasStarted; ++frame) Wait(1.0 / 60);
  }
  void WaitForImport() {
    WaitUntil("the end of the import", [this] { return _hasEnded; });
  }
  // Writes a database with many won levels, all daily challenges of February and a medal.
  void WriteLongHistory(OldApplication application) {
    // The date expression is evaluated for each number i from 1 to 28, giving 01-02-2026 to
    // 28-02-2026, so the month is complete and earns the cup that `ExpectLongHistory()` expects.
    const std::vector<std::string> androidStatements{
        AndroidGamesTable, AndroidMedalsTable, AndroidWinsSql(ImportedWins),
        AndroidWinsSql(DaysInFebruary, "printf('%02d-02-2026', i)"),
        "INSERT INTO SeasonMedal VALUES ('05.01.2021', 12, 'RIO_GOLD')"};
    WriteOldDatabase(_oldFolder.path, application == OldApplication::Android
                                          ? androidStatements
                                          : CreateIosHistory(ImportedWins));
  }
  static int CountDailyWinsInFebruary() {
    return Get<daily::DailyChallengeController>().GetCompletedDaysForMonth(base::DateTime(2026, 2, 1));
  }
  void ExpectLongHistory() {
    // The counts are exact, so levels that a repeated import stored twice would show up: 1500 + 28
    // = 1528 levels and one cup. The old file must have been renamed, not just left in place.
    EXPECT_EQ(QueryText("COUNT(*)", "started_levels"), std::to_string(ImportedWins + DaysInFebruary));
    EXPECT_EQ(QueryText("COUNT(*)", "cups"), "1");
    EXPECT_EQ(CountDailyWinsInFebruary(), DaysInFebruary);
    Wait(1);
    EXPECT_EQ(Get<awards::AwardsManager>().GetEventsAwards().size(), 1u);
    EXPECT_TRUE(HasOldFile("sudoku_backup.db"));
    EXPECT_FALSE(HasOldFile("sudoku.db"));
  }
  static bool HasBackupOfCurrentDatabase() {
    const base::Path folder = Get<core::DbProvider>().FilePath().parent_path();
    // Only the start of the name is compared, because a number follows it, as in
    // `db_before_import_1.sqlite`.
    for (const auto& file : std::filesystem::directory_iterator(folder))
      if (file.path().filename().string().starts_with("db_before_import")) return true;
    return false;
  }
  // Lists the import stages that were reported to analytics, for example "start 5 success 5 start 6 failure 6
  // (no such table) ".
  std::string TakeReportedStages() {
    std::string stages;
    // Taking the events also removes them, so the next call lists only later ones.
    for (const Event& event : TakeEvents()) {
      const std::string stage = event.parameters.Get("stage").ToText();
      const bool isSuccess = event.parameters.Get("status").AsText() == "success";
      if (event.name == "migration_start")
        stages += "start " + stage + " ";
      else if (event.name == "migration_finish")
        stages += (isSuccess ? "success " : "failure ") + stage + " ";
      else if (event.name.starts_with("migration_"))
        stages += event.name + " ";
      if (const auto issue = event.parameters.Get("issue").AsText()) stages += "(" + *issue + ") ";
    }
    return stages;
  }
  // Returns what TakeReportedStages() lists if these stages succeed one after another.
  static std::string ListSuccessfulStages(int first, int last) {
    std::string stages;
    for (int stage = first; stage <= last; ++stage) stages += base::Format("start {0} success {0} ", stage);
    return stages;
  }

  // Makes the settings too large to be saved on a nearly full disk.
  static void AddLargeSetting() {
    // 2,000,000 characters exceed the 1,000,000 bytes per file that the tests with this setting
    // allow, while the database with the levels still fits.
    Get<core::IDataProvider>().SetValue("ballast", std::string(2'000'000, 'x'));
  }

  static constexpr int ImportedWins = 1500, DaysInFebruary = 28;
  bool _hasStarted = false, _hasEnded = false;
  std::string _failure;
  std::optional<FullDisk> _fullDisk;
};

// The 402 wins are readable, but the missing medal table fails the import, so none of them may be
// stored. The old file keeps its name, which allows another attempt.
TEST_F(ImportSafety, FailedImportsChangeNothing) {
  Start();
  PlayAndWin();
  Quit();
  const std::vector<std::string> withoutMedalTable{AndroidGamesTable, AndroidWinsSql(402)};
  WriteOldDatabase(_oldFolder.path, withoutMedalTable);
  EXPECT_THAT(Import("android"), HasSubstr("SeasonMedal"));
  ToMenu();
  EXPECT_EQ(QueryText("COUNT(*)", "completed_levels"), "1");
  EXPECT_TRUE(HasOldFile("sudoku.db"));
}

TEST_F(ImportSafety, AnImportIsRefusedAfterTheGameHasStarted) {
  Start();
  EXPECT_THAT(TryCommand("migrate android x"), HasSubstr("first command"));
}

TEST_F(ImportSafety, ADamagedDatabaseIsReported) {
  base::WriteFileSafely(_oldFolder.path / "sudoku.db", std::string(5000, 'x'));
  EXPECT_THAT(Import("ios"), HasSubstr("not a database"));
}

TEST_F(ImportSafety, ASuccessfulImportKeepsABackupEvenAfterAFailedOne) {
  Start();
  PlayAndWin();
  Quit();
  const std::vector<std::string> withoutMedalTable{AndroidGamesTable, AndroidWinsSql(402)};
  WriteOldDatabase(_oldFolder.path, withoutMedalTable);
  EXPECT_THAT(Import("android"), HasSubstr("SeasonMedal"));
  Quit();

  WriteOldDatabase(_oldFolder.path, {AndroidGamesTable, AndroidMedalsTable, AndroidWinsSql(402)});
  EXPECT_EQ(Import("android"), NoError);
  // The imported wins replace the player's one win instead of being added to it, and the backup
  // still has that win.
  EXPECT_EQ(QueryText("COUNT(*)", "completed_levels"), "402");
  migration::DbConnection backup;
  backup.Open(Get<core::DbProvider>().FilePath().parent_path() / "db_before_import_1.sqlite");
  EXPECT_EQ(backup.SelectNumber("SELECT COUNT(*) FROM completed_levels"), 1);
}

TEST_F(ImportSafety, ASuccessfulImportIsNotRepeatedIfItCouldNotRenameTheOldFile) {
  WriteOldDatabase(_oldFolder.path, {AndroidGamesTable, AndroidMedalsTable, AndroidWinsSql(402)});
  EXPECT_EQ(Import("android"), NoError);
  Quit();

  // Pretend that the previous import couldn't rename the old file.
  WriteOldDatabase(_oldFolder.path, {AndroidGamesTable, AndroidMedalsTable, AndroidWinsSql(5)});
  // The new file has only 5 wins, so a repeated import would change the count of 402. The levels
  // are skipped, but the file is still renamed.
  EXPECT_EQ(Import("android"), NoError);
  EXPECT_EQ(QueryText("COUNT(*)", "completed_levels"), "402");
  EXPECT_FALSE(HasOldFile("sudoku.db"));
}

TEST_F(ImportSafety, FailedWritesAreRolledBack) {
  Start();
  Get<core::DbProvider>().DoCommand([](core::DbCommand& command) {
    command.Execute("INSERT INTO completed_levels (id) VALUES (900)");
    // The trigger makes SQLite reject the cup, which fails the import. Its changes have to be
    // undone, the color theme as well as the levels, while level 900 from before the import stays.
    command.Execute("CREATE TRIGGER no_room BEFORE INSERT ON cups BEGIN SELECT RAISE(ABORT, 'no room'); END");
  });
  Quit();
  WriteOldDatabase(_oldFolder.path, {"CREATE TABLE settings (name, value)",
                                     "INSERT INTO settings VALUES ('active_color_theme', 2)",
                                     "CREATE TABLE dc_months (year, month, days, data)",
                                     "INSERT INTO dc_months VALUES (2025, 12, 31, '')"});
  EXPECT_THAT(Import("ios"), HasSubstr("no room"));
  ToMenu();
  EXPECT_EQ(QueryText("group_concat(id)", "completed_levels"), "900");
  EXPECT_EQ(Get<ui::GameThemeManager>().CurrentTheme(), ui::ThemeState::White);
  EXPECT_EQ(Get<core::IDataProvider>().GetValue("MainMigrationState", 0), 0);
  EXPECT_TRUE(HasOldFile("sudoku.db"));
}

TEST_F(ImportSafety, CurrentLevelsRemainIfThereIsNoOldDatabase) {
  Start();
  PlayAndWin();
  const std::string nothingFoundOnAndroid = "start 5 failure 5 (migration not needed) ";
  const std::string nothingFoundOnIos = "migration_skipped ", noSecondReport;
  // Finding nothing isn't an error for the caller, though Android reports it as a failed stage.
  // iOS reports the skipped import once, and not again the next time.
  const std::pair<std::string, std::string> imports[]{
      {"android", nothingFoundOnAndroid}, {"ios", nothingFoundOnIos}, {"ios", noSecondReport}};
  for (const auto& [application, expectedReport] : imports) {
    Quit();
    EXPECT_EQ(Import(application), NoError);
    EXPECT_EQ(TakeReportedStages(), expectedReport);
    ToMenu();
    EXPECT_EQ(QueryText("COUNT(*)", "completed_levels"), "1");
  }
  constexpr int NothingLeftToImport = 1;
  EXPECT_EQ(Get<core::IDataProvider>().GetValue("Liveops_MigrationState", 0), NothingLeftToImport);
  // Looking for the old database must not create an empty file either.
  EXPECT_TRUE(std::filesystem::is_empty(_oldFolder.path));
}

TEST_F(ImportSafety, AnImportIsRefusedIfALevelWasWonAfterOneThatFoundNothing) {
  EXPECT_EQ(Import("ios"), NoError);
  PlayAndWin();
  Quit();
  WriteOldDatabase(_oldFolder.path, CreateIosHistory(5));
  EXPECT_THAT(Import("ios"), HasSubstr("games have been played"));
  ToMenu();
  EXPECT_EQ(QueryText("COUNT(*)", "completed_levels"), "1");
  EXPECT_TRUE(HasOldFile("sudoku.db"));
}

TEST_F(ImportSafety, AnImportIsPossibleAfterOneThatFoundNothing) {
  EXPECT_EQ(Import("ios"), NoError) << "there is no old database yet";
  ToMenu();
  AddLargeSetting();
  Quit();
  WriteOldDatabase(_oldFolder.path, CreateIosHistory(5));
  // There is enough space for the imported levels, but not for the settings. The stored settings therefore
  // still say that the last import found nothing.
  ExpectError("Preferences.Flush");
  constexpr rlim_t MaxFileSize = 1'000'000;
  _fullDisk.emplace(MaxFileSize);
  StartImport(OldApplication::Ios);
  WaitForImport();
  EXPECT_THAT(_failure, HasSubstr("settings can't be saved"));
  // The kill discards the settings in memory, so the next attempt sees the stored state. Its 5
  // levels must not be added to the 5 that are already in the database.
  Kill();

  EXPECT_EQ(Import("ios"), NoError);
  EXPECT_EQ(QueryText("COUNT(*)", "completed_levels"), "5");
  EXPECT_EQ(Get<core::IDataProvider>().GetValue("MainMigrationState", 0), 1);
  Quit();

  // Pretend that the previous import couldn't rename the old file.
  WriteOldDatabase(_oldFolder.path, CreateIosHistory(9));
  EXPECT_EQ(Import("ios"), NoError);
  EXPECT_EQ(QueryText("COUNT(*)", "completed_levels"), "5");
}

TEST_F(ImportSafety, AndroidReportsItsStages) {
  constexpr int FirstStage = 5, MedalStage = 10, LastStageInOrder = 12;
  WriteOldDatabase(_oldFolder.path, {AndroidGamesTable});
  Import("android");
  // A failed stage 10 ends the Android import. The next one begins again at stage 5 and, after
  // stage 12, reports 15, 14 and 13 in this order.
  EXPECT_EQ(TakeReportedStages(),
            ListSuccessfulStages(FirstStage, MedalStage - 1) +
                "start 10 failure 10 (SELECT date, seasonId, medal from SeasonMedal;) migration_fail ");
  Quit();
  WriteOldDatabase(_oldFolder.path, {AndroidGamesTable, AndroidMedalsTable});
  Import("android");
  const std::string otherStagesInTheirOrder =
      "start 15 success 15 (liveops migration not needed) start 14 success 14 start 13 success 13 ";
  EXPECT_EQ(TakeReportedStages(),
            ListSuccessfulStages(FirstStage, LastStageInOrder) + otherStagesInTheirOrder);
}

// The settings name a level being played, but no difficulty for it is stored. On iOS, stage 10
// then fails alone: the stages 11 to 22 still run and the import succeeds as a whole.
TEST_F(ImportSafety, IosReportsItsStagesAndContinuesWithoutTheSavedLevel) {
  WriteOldDatabase(_oldFolder.path, {"CREATE TABLE settings (name, value)",
                                     "INSERT INTO settings VALUES ('playing_level', 5)"});
  EXPECT_EQ(Import("ios"), NoError);
  constexpr int FirstStage = 5, SavedLevelStage = 10, LastStage = 22;
  EXPECT_EQ(TakeReportedStages(),
            ListSuccessfulStages(FirstStage, SavedLevelStage - 1) +
                "start 10 failure 10 (MigrationException no saved Classic difficulty) " +
                ListSuccessfulStages(SavedLevelStage + 1, LastStage));
}

class ImportFromBothApps : public ImportSafety, public testing::WithParamInterface<OldApplication> {
  void SetUp() override {
    setup.features = {{"me", "statistics", "awards", "daily"}};
    WriteLongHistory(GetParam());
  }

 protected:
  // Runs an import that fails after the levels have been stored.
  void ImportWithoutSpaceForTheCalendar() {
    StartImport(GetParam());
    while (!core::ProjectContext::GetInstance<daily::DailyChallengeController>()) Wait(1.0 / 60);
    // By now the levels have been stored, so a limit that is set here hits the settings and not
    // the levels. The large setting has to be there before the import saves the settings.
    AddLargeSetting();
    ExpectError("Preferences.Flush");
    _fullDisk.emplace(1'000'000);
    WaitForImport();
    EXPECT_THAT(_failure, HasSubstr("settings can't be saved"));
  }
};

TEST_P(ImportFromBothApps, KillAtAnyStepDuplicatesNothing) {
  bool hasShownProgress = false;
  // Each attempt lets the import run one frame longer than the last and then kills the game, until
  // one attempt reaches the end. The next attempt has to cope with whatever the killed one had
  // stored. The import must finish in fewer than 40 frames, or the test stops instead of looping
  // forever.
  for (int frames = 1; !_hasEnded; ++frames) {
    StartImport(GetParam());
    ASSERT_TRUE(_hasStarted);
    ASSERT_LT(frames, 40);
    Wait(frames / 60.0);
    const auto& windows = Get<ui::AdditionalWindowsManagerProvider>().WindowsManager;
    if (windows->IsOpened("data_transfer_popup")) hasShownProgress = true;
    Kill();
  }
  Start();
  EXPECT_TRUE(hasShownProgress);
  ExpectLongHistory();
}

TEST_P(ImportFromBothApps, ChangesNothingIfTheDiskIsFullBeforeTheLevelsAreStored) {
  Start();
  PlayAndWin();
  struct Disk {
    rlim_t maxFileSize;
    std::string expectedError;
  };
  // SQLite's VACUUM INTO writes the backup, which fits into 150,000 bytes but not into 40,000.
  // With the larger limit, the import gets as far as the COMMIT of the levels, and the finished
  // backup must be gone afterwards.
  const Disk fullAfterTheBackup{150'000, "COMMIT"}, fullDuringTheBackup{40'000, "VACUUM INTO"};
  for (const Disk& disk : {fullAfterTheBackup, fullDuringTheBackup}) {
    Quit();
    StartImport(GetParam());
    _fullDisk.emplace(disk.maxFileSize);
    WaitForImport();
    EXPECT_THAT(_failure, HasSubstr(disk.expectedError));
    EXPECT_EQ(QueryText("COUNT(*)", "completed_levels"), "1");
    EXPECT_FALSE(HasBackupOfCurrentDatabase());
  }
}

TEST_P(ImportFromBothApps, CanBeCompletedIfTheDiskWasFullAfterTheLevelsWereStored) {
  Start();
  PlayAndWin();
  Quit();
  ImportWithoutSpaceForTheCalendar();
  Kill();

  StartImport(GetParam());
  WaitForImport();
  KillAndStart();
  // The win from before the import isn't among the expected 1528 levels, so the second import must
  // neither bring it back nor store the old levels twice.
  ExpectLongHistory();
}

TEST_P(ImportFromBothApps, RepeatedImportKeepsLevelsWonAfterTheFailure) {
  ImportWithoutSpaceForTheCalendar();
  // This win comes after the old levels were stored, so completing the import must neither drop it
  // nor add the old levels again: 1500 + 1 = 1501. Daily wins aren't counted in
  // `completed_levels`.
  PlayAndWin();
  Quit();

  StartImport(GetParam());
  WaitForImport();
  EXPECT_EQ(_failure, NoError);
  KillAndStart();
  constexpr int AllWins = ImportedWins + 1;
  EXPECT_EQ(QueryText("COUNT(*)", "completed_levels"), std::to_string(AllWins));
  EXPECT_EQ(Get<core::GameProfileManager>().TotalFinishedMainLevels(), AllWins);
  EXPECT_EQ(CountDailyWinsInFebruary(), DaysInFebruary);
  EXPECT_TRUE(HasOldFile("sudoku_backup.db"));
  EXPECT_FALSE(HasOldFile("sudoku.db"));
}

// The test names end in `/0` for Android and `/1` for iOS.
INSTANTIATE_TEST_SUITE_P(Applications, ImportFromBothApps,
                         testing::Values(OldApplication::Android, OldApplication::Ios));

}  // namespace
}  // namespace test
