// The base class of the Android and iOS imports. Decides what to import, shows a progress window, and applies
// the imported data to the running game.
#pragma once

#include "features/migration/saves/db_data_provider.h"
#include "features/migration/steps/import_steps.h"
#include "features/migration/steps/services.h"

namespace daily {
class DailyChallengeController;
}

namespace migration {

class MigrationManager {
 public:
  static constexpr std::string_view MainMigrationState = "MainMigrationState";
  // Set if an iOS import found no old data, so that another import can be tried later.
  static constexpr std::string_view FoundNothingState = "MainMigrationFoundNothing";

  using FinishedCallback = std::function<void(const std::optional<std::string>& failure)>;

  MigrationManager(ImportServices services, ImportSteps::GetErrorText getErrorText);
  virtual ~MigrationManager() = default;
  // Returns true if there is an old database. Otherwise, stores and reports that no import is needed.
  virtual bool IsMigrationNeeded() = 0;
  void Migrate(FinishedCallback onFinished);
  bool IsStarted() const { return _isStarted; }

 protected:
  // Adds the steps that read the old data. The last ones are those of AddLastSteps().
  virtual void AddSteps() = 0;
  virtual void CloseOldDatabase() = 0;
  virtual void ReportFailure() {}

  struct LastStages {
    int Calendar, Closing;  // see ImportSteps::Add
  };
  // Adds the steps that start the awards and the calendar, import their data, and mark the import as done.
  // `importDays` passes the days to the calendar.
  void AddLastSteps(LastStages stages, std::function<void(daily::DailyChallengeController&)> importDays);

  base::Path OldDatabasePath() const;
  void ShowWindowIfManyLevels(int completedGames, std::function<float()> getProgress);
  void ReportSkipped(const std::string& message);  // can be called on any thread

  // Changes to the running game wait until the imported data is in the save database. ApplyChanges() makes
  // them all at once.
  void RunAfterCommit(Action change) { _afterCommit.Add(std::move(change)); }
  void ApplyChanges();
  // Returns true if this or an earlier import has changed the settings and the calendar.
  bool HasAppliedImportedData() const;

  ImportServices _services;
  DbDataProvider _dbDataProvider;
  std::vector<SeasonMedalNewDTO> _medals;
  ImportSteps _steps;

 private:
  void AddNeededSteps();
  void AddStepsForRepeatedImport();
  void StartCalendar(const std::function<void(daily::DailyChallengeController&)>& importDays);
  void MarkAsDone() const;
  void CloseDatabases();
  void Finish(const std::optional<std::string>& failure);

  FinishedCallback _onFinished;
  MainThreadActions _afterCommit;
  bool _isStarted = false;
  core::Tasks _tasks;
};

}  // namespace migration
