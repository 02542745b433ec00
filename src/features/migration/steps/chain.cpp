#include "features/migration/steps/chain.h"

#include <utility>

#include "features/migration/steps/exceptions.h"

namespace migration {

void Chain::Add(std::string name, Link link, bool newThread) {
  if (_isRunning) throw ChainException("already running");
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
  if (_isRunning) throw ChainException("already running");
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

}  // namespace migration
