// The base class of the Android and iOS imports. Runs their steps, reports them to analytics and shows a
// progress window.
#pragma once

#include "features/migration/saves/db_data_provider.h"
#include "features/migration/steps/migration_queue.h"
#include "features/migration/steps/migrations_analytics.h"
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

  explicit MigrationManager(ImportServices services);
  virtual ~MigrationManager() = default;
  void Migrate(FinishedCallback onFinished);
  bool IsStarted() const { return _isStarted; }

 protected:
  enum class Thread { Main, Worker };
  static constexpr int NoStage = 0;
  static constexpr std::size_t GamesPerFrame = 30;  // how many saved levels are converted per frame

  virtual void AddSteps() = 0;
  virtual void OnNothingToImport() = 0;
  virtual void CloseOldDatabase() = 0;
  virtual float Progress() const = 0;
  virtual std::string GetErrorText(const std::exception& failure) const = 0;
  virtual void ReportFailure() {}

  // Adds a step. Successive steps with the same stage are reported to analytics as one. If an optional step
  // fails, the import continues, unless there was a database error.
  void AddStep(int stage, std::string name, Thread thread, Action runStep, bool isOptional = false);
  // Calls `runBatch` once per frame until it returns false.
  void AddBatchStep(int stage, std::string name, const std::function<bool()>& runBatch);
  // Adds the steps that start the awards and the calendar and import their data. `importDays` passes the days
  // to the calendar.
  void AddCalendarAndMedalSteps(int stage, std::function<void(daily::DailyChallengeController&)> importDays);
  void AddClosingSteps(int stage);
  // Stops the import, and waits for a step that is still running on a worker thread. Call this before
  // destroying objects that the steps use.
  void StopSteps() { _queue.reset(); }

  MigrationQueue& Queue() { return *_queue; }
  float QueueProgress() const { return _queue->Progress(); }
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
  MigrationsAnalytics _analytics;
  MainThreadActions _mainThreadActions;  // these run when the current step has ended

 private:
  struct StepInfo {
    int stage;
    bool isOptional;
  };
  void AddNeededSteps();
  void AddStepsForRepeatedImport();
  bool WouldImportDeleteGames() const;  // false if the save database was already imported
  void RunBatches(const std::function<bool()>& runBatch, const Action& onDone);
  int GetStage(int index) const;
  void OnStartStep(int index);
  void OnFinishStep(int index);
  void OnStepFail(int index, const std::exception& failure);
  void GrantMedals() const;
  void MarkAsDone() const;
  void BackupDb() const;
  void Finish(const std::optional<std::string>& failure);
  engine::Routine ShowProgress();

  FinishedCallback _onFinished;
  std::vector<StepInfo> _steps;
  MainThreadActions _afterCommit;
  ui::DataTransferWindowController* _window = nullptr;
  bool _isStarted = false;
  std::optional<MigrationQueue> _queue;
  core::Tasks _tasks;
};

}  // namespace migration
