// Runs the steps of an import one after another, and reports them to analytics.
//
//   steps.Add(5, "OpenDatabase", ImportSteps::Thread::Worker, [this] { _database.Open(file); });
//   steps.Start(onFinished, onFailed);
#pragma once

#include <optional>

#include "features/migration/steps/migration_queue.h"
#include "features/migration/steps/migrations_analytics.h"

namespace migration {

class ImportSteps {
 public:
  enum class Thread { Main, Worker };
  static constexpr int NoStage = 0;                 // for steps that aren't reported
  static constexpr std::size_t GamesPerBatch = 30;  // how many saved games to convert per frame

  // Analytics events about a failure contain the result of `getErrorText`.
  using GetErrorText = std::function<std::string(const std::exception&)>;
  ImportSteps(engine::Engine& engine, GetErrorText getErrorText)
      : _getErrorText(std::move(getErrorText)), _queue(std::in_place, engine) {}

  // Adds a step. Successive steps with the same stage are reported as one. If an optional step fails, the
  // next one still runs, unless there was a database error.
  void Add(int stage, std::string name, Thread thread, Action runStep, bool isOptional = false);
  // Adds a step that calls `runBatch` once per frame until it returns false.
  void AddBatches(int stage, std::string name, const std::function<bool()>& runBatch);

  void Start(Action onFinished, std::function<void(const std::exception&)> onFailed);
  // Waits for a step that is still running on a worker thread. Call this before destroying objects that the
  // steps use. No other function may be called afterwards.
  void Stop() { _queue.reset(); }

  // Runs `action` on the main thread after the current step. Can be called on any thread.
  void RunAfterStep(Action action) { _actionsAfterStep.Add(std::move(action)); }
  float Progress() const { return _queue->Progress(); }
  void AddProgress(float fractionOfStep) { _queue->SetStepProgress(_queue->StepProgress() + fractionOfStep); }
  MigrationsAnalytics& Analytics() { return _analytics; }

 private:
  struct StepInfo {
    int stage;
    bool isOptional;
  };
  void RunBatches(const std::function<bool()>& runBatch, const Action& onDone);
  int GetStage(int index) const;
  void OnStartStep(int index);
  void OnFinishStep(int index);
  void OnStepFail(int index, const std::exception& failure);

  GetErrorText _getErrorText;
  std::function<void(const std::exception&)> _onFailed;
  std::vector<StepInfo> _steps;
  MigrationsAnalytics _analytics;
  MainThreadActions _actionsAfterStep;
  std::optional<MigrationQueue> _queue;
};

}  // namespace migration
