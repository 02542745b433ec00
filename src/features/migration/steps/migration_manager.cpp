#include "features/migration/steps/migration_manager.h"

#include "base/runtime.h"
#include "base/terms/constants.h"
#include "base/terms/game_modes.h"
#include "base/terms/keys.h"
#include "base/text.h"
#include "core/saves/data_provider.h"
#include "core/services/project_context.h"
#include "engine/device/preferences.h"
#include "engine/engine.h"
#include "features/awards/awards_manager.h"
#include "features/awards/rules/awards_data_manager.h"
#include "features/daily/daily_challenge_controller.h"
#include "features/migration/medals/claims.h"
#include "features/migration/saves/calendar.h"
#include "features/migration/steps/exceptions.h"
#include "ui/loading/progress_windows.h"
#include "ui/windows/windows_manager.h"

namespace migration {

namespace {
// Set once the imported data has been applied to the settings and the calendar, which must happen only once.
constexpr std::string_view ImportedDataAppliedState = "MainMigrationHandedOver";
// Players with at least this many wins see a progress window, because their import takes longer.
constexpr int CompletedLevelsThreshold = 1500;

// Returns false if the save database contains no levels, or only those of an earlier import.
bool WouldImportDeleteGames(core::DbProvider& database) {
  return database.DoCommand([](core::DbCommand& command) {
    constexpr std::string_view AnyGameQuery =
        "SELECT EXISTS (SELECT 1 FROM started_levels) OR EXISTS (SELECT 1 FROM saved_progress) OR "
        "EXISTS (SELECT 1 FROM dc_saved_progress) OR EXISTS (SELECT 1 FROM liveops_saved_progress) AS found";
    const bool isDatabaseAlreadyImported =
        command.Select("PRAGMA application_id").at(0).Integer("application_id") != 0;
    if (isDatabaseAlreadyImported) return false;
    return command.Select(AnyGameQuery).at(0).Integer("found") != 0;
  });
}

void GrantMedals(const std::vector<SeasonMedalNewDTO>& medals) {
  awards::AwardsManager* manager = awards::AwardsManager::Instance();
  if (!manager) throw MigrationException("Can't import the medals, because the awards are not available");
  constexpr bool savesAwards = true;
  manager->ClaimAwards(MakeAwardClaims(medals), savesAwards);
  if (!manager->DataManager().Save()) throw MigrationException("The medals can't be saved");
}

void BackupDb(const base::Path& oldDatabase) {
  const base::Path backupFile = oldDatabase.parent_path() / base::DbConstants::BackupDbName;
  if (!base::MoveFileOver(oldDatabase, backupFile))
    throw MigrationException("The old database can't be renamed");
  // The most recent levels may still be in SQLite's log files, so rename those, too.
  for (const char* ending : {"-wal", "-shm"}) {
    const base::Path source = base::Path(oldDatabase) += ending, target = base::Path(backupFile) += ending;
    if (base::FileExists(source))
      base::MoveFileOver(source, target);
    else
      base::DeleteFile(target);
  }
}

engine::Routine ShowProgress(ui::WindowsManager& windows, ui::DataTransferWindowController& window,
                             std::function<float()> getProgress) {
  while (windows.IsOpened<ui::DataTransferWindowController>()) {
    window.UpdateValue(getProgress());
    co_await engine::NextFrame();
  }
}
}  // namespace

MigrationManager::MigrationManager(ImportServices services, ImportSteps::GetErrorText getErrorText)
    : _services(std::move(services)),
      _dbDataProvider(_services.Database.FilePath()),
      _steps(_services.Engine, std::move(getErrorText)),
      _tasks(_services.Engine) {}

base::Path MigrationManager::OldDatabasePath() const {
  return _services.OldFolder / base::DbConstants::DbNativeName;
}

void MigrationManager::Migrate(FinishedCallback onFinished) {
  _onFinished = std::move(onFinished);
  _isStarted = true;
  // Write unsaved changes now, so that they don't overwrite the imported data later.
  _services.Database.Flush();
  AddNeededSteps();
  const auto onFailed = [this](const std::exception& failure) {
    ReportFailure();
    Finish(failure.what());
  };
  _steps.Start([this] { Finish(std::nullopt); }, onFailed);
}

void MigrationManager::AddNeededSteps() {
  if (!IsMigrationNeeded()) return;
  const bool wasNothingFound = _services.Store.GetValue(FoundNothingState, 0) == 1;
  if (wasNothingFound) return AddStepsForRepeatedImport();
  const bool isOnlyBackupMissing = _services.Store.GetValue(MainMigrationState, 0) == 1;
  if (isOnlyBackupMissing)
    return _steps.Add(ImportSteps::NoStage, "BackupDb", ImportSteps::Thread::Worker,
                      [this] { BackupDb(OldDatabasePath()); });
  AddSteps();
}

// Called if an earlier iOS import found nothing. Doesn't import anything if the player has started levels
// since then, because they would be deleted.
void MigrationManager::AddStepsForRepeatedImport() {
  if (WouldImportDeleteGames(_services.Database)) {
    const auto failImport = [] {
      throw MigrationException("Can't import again, because games have been played since the first import");
    };
    return _steps.Add(ImportSteps::NoStage, "KeepPresentGames", ImportSteps::Thread::Main, failImport);
  }
  // No levels would be deleted, so run the import as if for the first time.
  _services.Store.Delete(FoundNothingState);
  _services.Store.Delete(MainMigrationState);
  _services.Store.ForceSave();
  AddSteps();
}

// --- steps

void MigrationManager::AddLastSteps(LastStages stages,
                                    std::function<void(daily::DailyChallengeController&)> importDays) {
  using enum ImportSteps::Thread;
  _steps.Add(stages.Calendar, "HandOverCalendar", Main,
             [this, importDays = std::move(importDays)] { StartCalendar(importDays); });
  _steps.Add(ImportSteps::NoStage, "GrantMedals", Main, [this] { GrantMedals(_medals); });
  _steps.Add(stages.Closing, "MarkAsDone", Main, [this] { MarkAsDone(); });
  _steps.Add(stages.Closing, "BackupDb", Worker, [this] {
    CloseDatabases();
    BackupDb(OldDatabasePath());
  });
}

void MigrationManager::StartCalendar(
    const std::function<void(daily::DailyChallengeController&)>& importDays) {
  // Pass the days to the calendar in this frame. In the next one, the calendar uses them to calculate its
  // first month.
  _services.StartAwardsAndCalendar();
  auto* calendar = core::ProjectContext::GetInstance<daily::DailyChallengeController>();
  if (!calendar) throw MigrationException("Can't import the days, because the calendar is not available");
  if (HasAppliedImportedData()) return;
  importDays(*calendar);
  constexpr int Done = 1;
  _services.Store.SetValue(DailyChallengeMigrationState, Done);
  _services.Store.SetValue(ImportedDataAppliedState, Done);
}

// Marks the import as done. Throws if this can't be saved, so that the old database isn't renamed.
void MigrationManager::MarkAsDone() const {
  _services.Store.SetValue(MainMigrationState, 1);
  if (_services.Engine.GetPreferences().Flush()) return;
  _services.Store.Delete(MainMigrationState);
  throw MigrationException("The settings can't be saved");
}

void MigrationManager::CloseDatabases() {
  _dbDataProvider.Destroy();
  CloseOldDatabase();
}

void MigrationManager::Finish(const std::optional<std::string>& failure) {
  CloseDatabases();
  constexpr bool opensPreviousWindow = true;
  if (_services.Windows.IsOpened<ui::DataTransferWindowController>())
    _services.Windows.Close<ui::DataTransferWindowController>(opensPreviousWindow);
  _isStarted = false;
  _onFinished(failure);
}

// --- functions for the steps

void MigrationManager::ShowWindowIfManyLevels(int completedGames, std::function<float()> getProgress) {
  if (completedGames < CompletedLevelsThreshold) return;
  auto* window = _services.Windows.Open<ui::DataTransferWindowController>();
  if (window) _tasks.Start(ShowProgress(_services.Windows, *window, std::move(getProgress)));
}

bool MigrationManager::HasAppliedImportedData() const {
  return _services.Store.GetValue(ImportedDataAppliedState, 0) == 1;
}

void MigrationManager::ApplyChanges() {
  _afterCommit.Invoke();
  // The awards feature searches for old medals only once. Delete its stored state, so that it searches again.
  _services.Store.Delete(base::KeyValueConsts::ReMigrationMedalsState);
  _services.Store.ForceSave();
}

void MigrationManager::ReportSkipped(const std::string& message) {
  _steps.RunAfterStep([message] { base::LogError(base::DebugConstants::MigrationTag, message); });
}

}  // namespace migration
