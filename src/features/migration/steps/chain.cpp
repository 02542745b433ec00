/*
 * Wraps each link as a step of the queue, and skips the remaining steps once a link passes an
 * error, throws or asks to stop. A link's callback stores its result in `_error` and `_mustStop`
 * before it calls onDone, because the handlers set up in Start read them afterwards.
 */
#include "features/migration/steps/chain.h"

#include "features/migration/steps/exceptions.h"

namespace migration {

void Chain::Add(std::string name, const Link& link, bool newThread) {
  if (IsRunning()) throw ChainException("already running");
  const auto step = [this, link](const Action& onDone) {
    link([this, onDone](const std::exception_ptr& error, bool mustStopChain) {
      _error = error;
      _mustStop = mustStopChain;
      onDone();
    });
  };
  _queue.Add(std::move(name), step, newThread);
}

void Chain::Start(const LinkCallback& onLinkStart, const LinkCallback& onLinkSuccess,
                  const EndCallback& onChainEnd) {
  if (IsRunning()) throw ChainException("already running");
  _error = nullptr;
  const auto onStart = [this, onLinkStart](int index, const std::string& name) {
    _linkIndex = index;
    _linkName = name;
    if (onLinkStart) onLinkStart(index, name);
  };
  const auto onFinish = [this, onLinkSuccess](int index, const std::string& name) {
    // The queue sees a link that passed an error as finished, so the error is checked here. A link
    // that only asks to stop still counts as a success.
    if (!_error && onLinkSuccess) onLinkSuccess(index, name);
    if (_error || _mustStop) _queue.SkipRemainingSteps();
  };
  const auto onFail = [this](int, const std::string&, const std::exception&) {
    _error = std::current_exception();
    _queue.SkipRemainingSteps();
  };
  const auto onEnd = [this, onChainEnd] {
    if (onChainEnd) onChainEnd(_linkIndex, _linkName, _error);
  };
  _queue.Start({.OnStartStep = onStart, .OnFinishStep = onFinish, .OnStepFail = onFail, .OnResult = onEnd});
}

}  // namespace migration
