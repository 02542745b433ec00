/*
 * Takes steps from the front of a deque one at a time, runs them on the calling thread or in the
 * background, and reports their starts, ends and failures through callbacks. RunNext() starts a
 * step, and EndStep() reports how it ended and calls RunNext() again, until the deque is empty and
 * OnResult is called. Exceptions travel as exception_ptr values, so both kinds of step end in the
 * same place. A separate class collects actions under a lock and runs them later in one batch.
 */
#include "features/migration/steps/migration_queue.h"

#include <utility>

#include "features/migration/steps/exceptions.h"

namespace migration {

namespace {
constexpr const char* AlreadyRunning = "already running";

engine::Routine RunInNextFrame(Action action) {
  co_await engine::NextFrame();
  action();
}

std::exception_ptr RunAndCatch(const Action& action) {
  try {
    action();
    return nullptr;
  } catch (const std::exception&) {
    return std::current_exception();
  }
}
}  // namespace

void MigrationQueue::Add(std::string name, Step step, bool newThread) {
  if (_isRunning) throw MigrationQueueException(AlreadyRunning);
  _steps.push_back({std::move(name), std::move(step), newThread});
}

void MigrationQueue::Start(Callbacks callbacks) {
  if (_isRunning) throw MigrationQueueException(AlreadyRunning);
  _callbacks = std::move(callbacks);
  _stepsCount = static_cast<int>(_steps.size());
  _stepIndex = -1;
  IsInterrupted = false;
  _isRunning = true;
  RunNext();
}

void MigrationQueue::RunNext() {
  // _isRunning stays true here, so Add() and Start() keep throwing after an interruption.
  if (IsInterrupted) return;
  if (_steps.empty()) {
    // The queue is marked as idle and the callback is moved out first, so that OnResult can add
    // steps and call Start() again.
    _isRunning = false;
    const Action onResult = std::exchange(_callbacks.OnResult, {});
    if (onResult) onResult();
    return;
  }
  // Taken out of the deque first, because the running step may call SkipRemainingSteps(), which
  // clears it.
  const StepData nextStep = std::move(_steps.front());
  _steps.pop_front();
  ++_stepIndex;
  _stepName = nextStep.name;
  _stepProgress = 0;
  if (_callbacks.OnStartStep) _callbacks.OnStartStep(_stepIndex, _stepName);
  if (nextStep.newThread)
    RunOnWorkerThread(nextStep.step);
  else
    RunPartOfStep([&] { nextStep.step([this] { EndStep(nullptr); }); });
}

// A step on a worker thread ends when it returns, so its `onDone` does nothing.
void MigrationQueue::RunOnWorkerThread(Step step) {
  const auto runStep = [step = std::move(step)] {
    const Action onDone = [] {};
    return RunAndCatch([&] { step(onDone); });
  };
  _tasks.RunInBackground(runStep, [this](const std::exception_ptr& failure) { EndStep(failure); });
}

// Without an exception, the step stays open until its `onDone` is called, perhaps many frames
// later.
void MigrationQueue::RunPartOfStep(const Action& continuation) {
  if (const auto failure = RunAndCatch(continuation)) EndStep(failure);
}

void MigrationQueue::ContinueInNextFrame(Action continuation) {
  _tasks.Start(
      RunInNextFrame([this, continuation = std::move(continuation)] { RunPartOfStep(continuation); }));
}

void MigrationQueue::EndStep(const std::exception_ptr& failure) {
  if (!failure) {
    if (_callbacks.OnFinishStep) _callbacks.OnFinishStep(_stepIndex, _stepName);
  } else if (_callbacks.OnStepFail) {
    try {
      std::rethrow_exception(failure);
    } catch (const std::exception& exception) {
      _callbacks.OnStepFail(_stepIndex, _stepName, exception);
    }
  }
  RunNext();
}

void MigrationQueue::SetStepProgress(float progress) {
  const bool hasChanged = _stepProgress.exchange(progress) != progress;
  if (hasChanged && OnProgressChanged) OnProgressChanged(Progress());
}

float MigrationQueue::Progress() const {
  if (_stepsCount == 0) return 1;
  // In step 2 of 4 at half progress, _stepIndex is 1 and the result is (2 + 0.5) / 4 = 0.625.
  return (static_cast<float>(_stepIndex + 1) + _stepProgress) / static_cast<float>(_stepsCount);
}

// --- actions for the main thread

void MainThreadActions::Add(Action action) {
  const std::lock_guard guard(_lock);
  _actions.push_back(std::move(action));
}

void MainThreadActions::Invoke() {
  std::vector<Action> actions;
  {
    const std::lock_guard guard(_lock);
    // Actions added while this batch runs land in the emptied list and wait for the next Invoke().
    actions = std::exchange(_actions, {});
  }
  // Run the actions without the lock, because they may call Add().
  for (const Action& action : actions) action();
}

}  // namespace migration
