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
  const bool hasOldDatabase = base::FileExists(OldDatabasePath());
  if (!hasOldDatabase) return OnNothingToImport();
  const bool wasNothingFound = _services.Store.GetValue(FoundNothingState, 0) == 1;
  if (wasNothingFound) return AddStepsForRepeatedImport();
  const bool isOnlyBackupMissing = _services.Store.GetValue(MainMigrationState, 0) == 1;
  if (isOnlyBackupMissing)
    return _steps.Add(ImportSteps::NoStage, "BackupDb", ImportSteps::Thread::Worker, [this] { BackupDb(); });
  AddSteps();
}

// Called if an earlier iOS import found nothing. Doesn't import anything if the player has started levels
// since then, because they would be deleted.
void MigrationManager::AddStepsForRepeatedImport() {
  if (WouldImportDeleteGames()) {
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

bool MigrationManager::WouldImportDeleteGames() const {
  return _services.Database.DoCommand([](core::DbCommand& command) {
    constexpr std::string_view AnyGameQuery =
        "SELECT EXISTS (SELECT 1 FROM started_levels) OR EXISTS (SELECT 1 FROM saved_progress) OR "
        "EXISTS (SELECT 1 FROM dc_saved_progress) OR EXISTS (SELECT 1 FROM liveops_saved_progress) AS found";
    const bool isDatabaseAlreadyImported =
        command.Select("PRAGMA application_id").at(0).Integer("application_id") != 0;
    if (isDatabaseAlreadyImported) return false;
    return command.Select(AnyGameQuery).at(0).Integer("found") != 0;
  });
}

// --- steps

void MigrationManager::AddCalendarAndMedalSteps(
    int stage, std::function<void(daily::DailyChallengeController&)> importDays) {
  const auto startFeaturesAndImportDays = [this, importDays = std::move(importDays)] {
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
  };
  _steps.Add(stage, "HandOverCalendar", ImportSteps::Thread::Main, startFeaturesAndImportDays);
  _steps.Add(ImportSteps::NoStage, "GrantMedals", ImportSteps::Thread::Main, [this] { GrantMedals(); });
}

void MigrationManager::AddClosingSteps(int stage) {
  _steps.Add(stage, "MarkAsDone", ImportSteps::Thread::Main, [this] { MarkAsDone(); });
  _steps.Add(stage, "BackupDb", ImportSteps::Thread::Worker, [this] {
    _dbDataProvider.Destroy();
    CloseOldDatabase();
    BackupDb();
  });
}

void MigrationManager::GrantMedals() const {
  awards::AwardsManager* manager = awards::AwardsManager::Instance();
  if (!manager) throw MigrationException("Can't import the medals, because the awards are not available");
  constexpr bool savesAwards = true;
  manager->ClaimAwards(MakeAwardClaims(_medals), savesAwards);
  if (!manager->DataManager().Save()) throw MigrationException("The medals can't be saved");
}

// Marks the import as done. Throws if this can't be saved, so that the old database isn't renamed.
void MigrationManager::MarkAsDone() const {
  _services.Store.SetValue(MainMigrationState, 1);
  if (_services.Engine.GetPreferences().Flush()) return;
  _services.Store.Delete(MainMigrationState);
  throw MigrationException("The settings can't be saved");
}

void MigrationManager::BackupDb() const {
  const base::Path backupFile = _services.OldFolder / base::DbConstants::BackupDbName;
  if (!base::MoveFileOver(OldDatabasePath(), backupFile))
    throw MigrationException("The old database can't be renamed");
  // The most recent levels may still be in SQLite's log files, so rename those, too.
  for (const char* ending : {"-wal", "-shm"}) {
    const base::Path source = OldDatabasePath() += ending, target = base::Path(backupFile) += ending;
    if (base::FileExists(source))
      base::MoveFileOver(source, target);
    else
      base::DeleteFile(target);
  }
}

void MigrationManager::Finish(const std::optional<std::string>& failure) {
  _dbDataProvider.Destroy();
  CloseOldDatabase();
  if (_window) {
    _window = nullptr;
    constexpr bool opensPreviousWindow = true;
    _services.Windows.Close<ui::DataTransferWindowController>(opensPreviousWindow);
  }
  _isStarted = false;
  _onFinished(failure);
}

// --- functions for the steps

void MigrationManager::ShowWindowIfManyLevels(int completedGames) {
  if (completedGames < CompletedLevelsThreshold) return;
  _window = _services.Windows.Open<ui::DataTransferWindowController>();
  _tasks.Start(ShowProgress());
}

engine::Routine MigrationManager::ShowProgress() {
  while (_window && _services.Windows.IsOpened<ui::DataTransferWindowController>()) {
    _window->UpdateValue(Progress());
    co_await engine::NextFrame();
  }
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
