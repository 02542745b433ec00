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
  if (IsInterrupted) return;
  if (_steps.empty()) {
    _isRunning = false;
    const Action onResult = std::exchange(_callbacks.OnResult, {});
    if (onResult) onResult();
    return;
  }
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
  return (static_cast<float>(_stepIndex + 1) + _stepProgress) / static_cast<float>(_stepsCount);
}

// --- the chain

void Chain::Add(std::string name, Link link, bool newThread) {
  if (_isRunning) throw ChainException(AlreadyRunning);
  _links.push_back({std::move(name), std::move(link), newThread});
}

void Chain::CreateQueueOfLinks() {
  _queue = _startedQueues.emplace_back(std::make_unique<MigrationQueue>(_engine)).get();
  for (LinkData& link : std::exchange(_links, {})) {
    const bool isOnWorker = link.newThread;
    const auto step = [this, isOnWorker, runLink = std::move(link.link)](const Action& onStepDone) {
      RunLink(runLink, isOnWorker, onStepDone);
    };
    _queue->Add(std::move(link.name), step, isOnWorker);
  }
}

void Chain::RunLink(const Link& runLink, bool isOnWorker, const Action& onStepDone) {
  const auto onResult = [this, isOnWorker, onStepDone](const std::exception_ptr& error, bool mustEndChain) {
    _mustEndAfterStep = mustEndChain;
    EndLink(error, isOnWorker, onStepDone);
  };
  runLink(onResult);
}

// If the step has failed, rethrows its error where the queue can catch it: immediately on a worker thread,
// but in the next frame on the main thread.
void Chain::EndLink(const std::exception_ptr& error, bool isOnWorker, const Action& onDone) {
  if (!error) return onDone();
  if (isOnWorker) std::rethrow_exception(error);
  _queue->ContinueInNextFrame([error] { std::rethrow_exception(error); });
}

void Chain::Start(StepCallback onLinkStart, StepCallback onLinkSuccess, Result onChainEnd) {
  if (_isRunning) throw ChainException(AlreadyRunning);
  CreateQueueOfLinks();
  _onChainEnd = std::move(onChainEnd);
  _isRunning = true;
  IsInterrupted = false;
  const auto onStepStarted = [this, onLinkStart](int index, const std::string& name) {
    _linkIndex = index;
    _linkName = name;
    if (onLinkStart) onLinkStart(index, name);
  };
  const auto onStepSucceeded = [this, onLinkSuccess](int index, const std::string& name) {
    if (onLinkSuccess) onLinkSuccess(index, name);
    _queue->IsInterrupted = IsInterrupted;
    if (_mustEndAfterStep) End(NoError);
  };
  const auto onStepFailed = [this](int, const std::string&, const std::exception& error) { End(&error); };
  _queue->Start({.OnStartStep = onStepStarted,
                 .OnFinishStep = onStepSucceeded,
                 .OnStepFail = onStepFailed,
                 .OnResult = [this] { End(NoError); }});
}

void Chain::End(const std::exception* error) {
  _queue->IsInterrupted = true;
  _isRunning = false;
  const Result onChainEnd = std::exchange(_onChainEnd, {});
  if (onChainEnd) onChainEnd(_linkIndex, _linkName, error);
}

// --- data shared by threads

void MainThreadActions::Add(Action action) {
  const std::lock_guard guard(_lock);
  _actions.push_back(std::move(action));
}

void MainThreadActions::Invoke() {
  const std::lock_guard guard(_lock);
  for (const Action& action : std::exchange(_actions, {})) action();
}

void MDebug::Append(LogMessage message) {
  const std::lock_guard guard(_lock);
  _messages.push_back(std::move(message));
}

std::vector<MDebug::LogMessage> MDebug::PrintLogs() {
  const std::lock_guard guard(_lock);
  return std::exchange(_messages, {});
}

}  // namespace migration
