#include "features/migration/steps/chain.h"

#include <utility>

#include "features/migration/steps/exceptions.h"

namespace migration {

void Chain::Add(std::string name, const Link& link, bool newThread) {
  if (_isRunning) throw ChainException("already running");
  const auto step = [this, link, newThread](const Action& onDone) {
    link([this, newThread, onDone](const std::exception_ptr& error, bool mustEndChain) {
      _mustEndAfterStep = mustEndChain;
      if (!error) return onDone();
      // Rethrow the error where the queue can catch it: immediately on a worker thread, but in the next frame
      // on the main thread.
      if (newThread) std::rethrow_exception(error);
      _runningQueue->ContinueInNextFrame([error] { std::rethrow_exception(error); });
    });
  };
  _queues.back().Add(std::move(name), step, newThread);
}

void Chain::Start(StepCallback onLinkStart, StepCallback onLinkSuccess, Result onChainEnd) {
  if (_isRunning) throw ChainException("already running");
  _runningQueue = &_queues.back();
  _queues.emplace_back(_engine);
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
    _runningQueue->IsInterrupted = IsInterrupted;
    if (_mustEndAfterStep) End(nullptr);
  };
  _runningQueue->Start(
      {.OnStartStep = onStepStarted,
       .OnFinishStep = onStepSucceeded,
       .OnStepFail = [this](int, const std::string&, const std::exception& error) { End(&error); },
       .OnResult = [this] { End(nullptr); }});
}

void Chain::End(const std::exception* error) {
  _runningQueue->IsInterrupted = true;
  _isRunning = false;
  const Result onChainEnd = std::exchange(_onChainEnd, {});
  if (onChainEnd) onChainEnd(_linkIndex, _linkName, error);
}

}  // namespace migration
