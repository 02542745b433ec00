// The base class of the Android and iOS imports. Decides what to import, shows a progress window, and applies
// the imported data to the running game.
#pragma once

#include "features/migration/saves/db_data_provider.h"
#include "features/migration/steps/import_steps.h"
#include "features/migration/steps/services.h"

namespace daily {
class DailyChallengeController;
}
namespace ui {
class DataTransferWindowController;
}

namespace migration {

class MigrationManager {
 public:
  static constexpr std::string_view MainMigrationState = "MainMigrationState";
  // Set if an iOS import found no old data, so that another import can be tried later.
  static constexpr std::string_view FoundNothingState = "MainMigrationFoundNothing";
  // Set once the imported data has been applied to the settings and the calendar, which must happen only
  // once.
  static constexpr std::string_view ImportedDataAppliedState = "MainMigrationHandedOver";
  // Players with at least this many wins see a progress window, because their import takes longer.
  static constexpr int CompletedLevelsThreshold = 1500;

  using FinishedCallback = std::function<void(const std::optional<std::string>& failure)>;

  MigrationManager(ImportServices services, ImportSteps::GetErrorText getErrorText);
  virtual ~MigrationManager() = default;
  void Migrate(FinishedCallback onFinished);
  bool IsStarted() const { return _isStarted; }

 protected:
  static constexpr std::size_t GamesPerFrame = 30;  // how many saved levels are converted per frame

  virtual void AddSteps() = 0;
  virtual void OnNothingToImport() = 0;
  virtual void CloseOldDatabase() = 0;
  virtual float Progress() const { return _steps.Progress(); }
  virtual void ReportFailure() {}

  // Adds the steps that start the awards and the calendar and import their data. `importDays` passes the days
  // to the calendar.
  void AddCalendarAndMedalSteps(int stage, std::function<void(daily::DailyChallengeController&)> importDays);
  void AddClosingSteps(int stage);

  base::Path OldDatabasePath() const;
  void ShowWindowIfManyLevels(int completedGames);
  void RunAfterCommit(Action change) { _afterCommit.Add(std::move(change)); }
  void ApplyChanges();
  // Returns true if this or an earlier import has changed the settings and the calendar.
  bool HasAppliedImportedData() const;
  void ReportSkipped(const std::string& message);  // can be called on any thread

  ImportServices _services;
  DbDataProvider _dbDataProvider;
  std::vector<SeasonMedalNewDTO> _medals;
  ImportSteps _steps;

 private:
  void AddNeededSteps();
  void AddStepsForRepeatedImport();
  bool WouldImportDeleteGames() const;  // false if the save database was already imported
  void GrantMedals() const;
  void MarkAsDone() const;
  void BackupDb() const;
  void Finish(const std::optional<std::string>& failure);
  engine::Routine ShowProgress();

  FinishedCallback _onFinished;
  MainThreadActions _afterCommit;
  ui::DataTransferWindowController* _window = nullptr;
  bool _isStarted = false;
  core::Tasks _tasks;
};

}  // namespace migration
