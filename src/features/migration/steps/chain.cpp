#include "features/migration/steps/chain.h"

#include <utility>

#include "features/migration/steps/exceptions.h"

namespace migration {

void Chain::Add(std::string name, Link link, bool newThread) {
  if (_isRunning) throw ChainException("already running");
  _links.push_back({std::move(name), std::move(link), newThread});
}

void Chain::Start(LinkCallback onLinkStart, LinkCallback onLinkSuccess, EndCallback onChainEnd) {
  if (_isRunning) throw ChainException("already running");
  _onLinkStart = std::move(onLinkStart);
  _onLinkSuccess = std::move(onLinkSuccess);
  _onChainEnd = std::move(onChainEnd);
  _linksCount = static_cast<int>(_links.size());
  _linkIndex = -1;
  IsInterrupted = false;
  _isRunning = true;
  RunNext();
}

void Chain::RunNext() {
  if (IsInterrupted) return;
  if (_links.empty()) return End(nullptr);
  const LinkData next = std::move(_links.front());
  _links.pop_front();
  ++_linkIndex;
  _linkName = next.name;
  if (_onLinkStart) _onLinkStart(_linkIndex, _linkName);
  if (next.newThread) return RunOnWorkerThread(next.link);
  try {
    next.link([this](const auto& error, bool mustStopChain) { EndLink(error, mustStopChain); });
  } catch (const std::exception&) {
    End(std::current_exception());
  }
}

void Chain::RunOnWorkerThread(const Link& link) {
  using LinkResult = std::pair<std::exception_ptr, bool>;
  const auto runLink = [link] {
    LinkResult result;
    try {
      link([&result](const auto& error, bool mustStopChain) { result = {error, mustStopChain}; });
    } catch (const std::exception&) {
      result.first = std::current_exception();
    }
    return result;
  };
  _tasks.RunInBackground(runLink, [this](const LinkResult& result) { EndLink(result.first, result.second); });
}

void Chain::EndLink(const std::exception_ptr& error, bool mustStopChain) {
  if (error) return End(error);
  if (_onLinkSuccess) _onLinkSuccess(_linkIndex, _linkName);
  if (mustStopChain)
    End(nullptr);
  else
    RunNext();
}

void Chain::End(const std::exception_ptr& error) {
  _links.clear();
  _isRunning = false;
  const EndCallback onChainEnd = std::exchange(_onChainEnd, {});
  if (onChainEnd) onChainEnd(_linkIndex, _linkName, error);
}

float Chain::Progress() const {
  return _linksCount == 0 ? 1 : static_cast<float>(_linkIndex + 1) / static_cast<float>(_linksCount);
}

}  // namespace migration
