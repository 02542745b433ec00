// Runs the steps of the import one after another, some of them on a worker thread.
#pragma once

#include <atomic>
#include <deque>
#include <exception>
#include <functional>
#include <mutex>
#include <string>
#include <vector>

#include "core/scene/tasks.h"

namespace migration {

using Action = std::function<void()>;

// Runs steps in the order they were added. If a step fails, the next one still runs.
class MigrationQueue {
 public:
  // A step must call `onDone` once. On a worker thread, it must do so before it returns.
  using Step = std::function<void(Action onDone)>;
  struct Callbacks {
    std::function<void(int index, const std::string&name)> OnStartStep, OnFinishStep;
    std::function<void(int index, const std::string& name, const std::exception&)> OnStepFail;
    Action OnResult;
  };

  explicit MigrationQueue(engine::Engine& engine) : _tasks(engine) {}
  // Add and Start throw MigrationQueueException while the queue is running.
  void Add(std::string name, Step step, bool newThread);
  void Start(Callbacks callbacks);
  // Runs `continuation` in the next frame, as part of the current step. If it throws an exception, the step
  // fails.
  void ContinueInNextFrame(Action continuation);

  void SkipRemainingSteps() { _steps.clear(); }  // OnResult is called after the current step

  float StepProgress() const { return _stepProgress; }
  void SetStepProgress(float progress);
  float Progress() const;  // can exceed 1, because the running step counts as done
  int StepsCount() const { return _stepsCount; }
  bool IsRunning() const { return _isRunning; }

  // If true, no further step starts and OnResult isn't called. The queue then can't be used again.
  bool IsInterrupted = false;
  std::function<void(float)> OnProgressChanged;

 private:
  struct StepData {
    std::string name;
    Step step;
    bool newThread;
  };
  void RunNext();
  void RunOnWorkerThread(Step step);
  void RunPartOfStep(const Action& continuation);
  void EndStep(const std::exception_ptr& failure);

  std::deque<StepData> _steps;
  Callbacks _callbacks;
  std::string _stepName;
  int _stepIndex = -1;
  int _stepsCount = 0;
  std::atomic<float> _stepProgress = 0;
  bool _isRunning = false;
  core::Tasks _tasks;
};

// Collects actions from any thread, and runs them on the main thread.
class MainThreadActions {
 public:
  void Add(Action action);
  void Invoke();  // if an action throws an exception, the remaining ones are dropped

 private:
  std::mutex _lock;
  std::vector<Action> _actions;
};

}  // namespace migration
