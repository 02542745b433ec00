/*
 * Passes each step to the queue and records its stage and whether it is optional in `_steps`. The
 * queue reports steps by index, so both lists must grow together and in the same order. Stage
 * events are sent where the stage differs from that of the neighboring step, and a failure either
 * lets the queue go on or interrupts it.
 */
#include "features/migration/steps/import_steps.h"

#include "features/migration/steps/exceptions.h"

namespace migration {

void ImportSteps::Add(int stage, std::string name, Thread thread, Action runStep, bool isOptional) {
  _steps.push_back({stage, isOptional});
  // After a step on the main thread, wait a frame before starting the next step.
  const auto step = [this, thread, runStep = std::move(runStep)](const Action& onDone) {
    runStep();
    if (thread == Thread::Main)
      _queue->ContinueInNextFrame(onDone);
    else
      onDone();
  };
  const bool needsOwnThread = thread == Thread::Worker;
  _queue->Add(std::move(name), step, needsOwnThread);
}

void ImportSteps::AddBatches(int stage, std::string name, const std::function<bool()>& runBatch) {
  constexpr bool isOptional = false, needsOwnThread = false;
  _steps.push_back({stage, isOptional});
  const auto step = [this, runBatch](const Action& onDone) { RunBatches(runBatch, onDone); };
  _queue->Add(std::move(name), step, needsOwnThread);
}

void ImportSteps::RunBatches(const std::function<bool()>& runBatch, const Action& onDone) {
  const bool hasMore = runBatch();
  if (!hasMore) return onDone();
  // Captures copies of both functions, because the call happens after this one has returned. If
  // `runBatch` returns true, true and then false, the step takes three frames and calls `onDone`
  // once, in the third.
  _queue->ContinueInNextFrame([this, runBatch, onDone] { RunBatches(runBatch, onDone); });
}

void ImportSteps::Start(Action onFinished, std::function<void(const std::exception&)> onFailed) {
  _onFailed = std::move(onFailed);
  _queue->Start({.OnStartStep = [this](int index, const std::string&) { OnStartStep(index); },
                 .OnFinishStep = [this](int index, const std::string&) { OnFinishStep(index); },
                 .OnStepFail = [this](int index, const std::string&,
                                      const std::exception& failure) { OnStepFail(index, failure); },
                 .OnResult = std::move(onFinished)});
}

// An index outside the list gives NoStage, so the first and last steps can be compared with a
// neighbor that doesn't exist.
int ImportSteps::GetStage(int index) const {
  return index < 0 || index >= std::ssize(_steps) ? NoStage : _steps[static_cast<std::size_t>(index)].stage;
}

void ImportSteps::OnStartStep(int index) {
  const int stage = GetStage(index);
  // For steps with stages 5, 5 and 6, start events are sent at indexes 0 and 2, and end events at
  // 1 and 2.
  const bool isFirstStepOfStage = stage != GetStage(index - 1);
  if (stage != NoStage && isFirstStepOfStage) _analytics.SendMigrationStartEvent(stage);
}

void ImportSteps::OnFinishStep(int index) {
  const int stage = GetStage(index);
  const bool isLastStepOfStage = stage != GetStage(index + 1);
  constexpr bool hasSucceeded = true;
  if (stage != NoStage && isLastStepOfStage) _analytics.SendMigrationEndEvent(stage, hasSucceeded);
  _actionsAfterStep.Invoke();
}

void ImportSteps::OnStepFail(int index, const std::exception& failure) {
  const StepInfo step = _steps[static_cast<std::size_t>(index)];
  constexpr bool hasSucceeded = false;
  if (step.stage != NoStage)
    _analytics.SendMigrationEndEvent(step.stage, hasSucceeded, _getErrorText(failure));
  const bool isDatabaseError = dynamic_cast<const MigrationDbException*>(&failure) != nullptr;
  // A database error stops the import even in an optional step. Other failures of an optional step
  // return here, before the queue is interrupted.
  if (step.isOptional && !isDatabaseError) return;
  _queue->IsInterrupted = true;
  _onFailed(failure);
}

}  // namespace migration
