#include "content/packages/fail_over.h"

#include <algorithm>
#include <array>

namespace content {

std::string JoinAddress(std::string_view cdn, std::string_view path) {
  if (cdn.ends_with('/')) cdn.remove_suffix(1);
  if (path.starts_with('/')) path.remove_prefix(1);
  return std::string(cdn) + "/" + std::string(path);
}

float RetryPause(int failuresBefore) {
  constexpr std::array Pauses{30.0f, 60.0f, 120.0f, 300.0f};
  return Pauses[std::min(static_cast<std::size_t>(std::max(failuresBefore, 0)), Pauses.size() - 1)];
}

// --- FailOver

struct FailOver::Run {
  std::vector<std::string> cdns;
  Attempt attempt;
  Done whenDone;
  std::size_t tried = 0;
  bool isOver = false;
  base::Subscription transfer;

  void End(bool isSuccess) {
    isOver = true;
    whenDone(isSuccess);
  }
};

void FailOver::Start(std::vector<std::string> cdns, Attempt attempt, Done whenDone) {
  Abort();
  const auto run = std::make_shared<Run>(Run{std::move(cdns), std::move(attempt), std::move(whenDone)});
  _run = run;
  TryNext(run);
}

void FailOver::TryNext(const std::shared_ptr<Run>& run) {
  if (run->tried == run->cdns.size()) return run->End(false);
  const std::size_t number = ++run->tried;
  const auto isCurrent = [number](const Run& each) { return !each.isOver && each.tried == number; };
  base::Subscription transfer =
      run->attempt(run->cdns[number - 1], [weak = std::weak_ptr(run), isCurrent](bool isSuccess) {
        const std::shared_ptr<Run> same = weak.lock();
        if (!same || !isCurrent(*same)) return;
        // End this transfer before the next one starts, because both may write to the same file. This may
        // also destroy the callback that is currently running.
        same->transfer = {};
        isSuccess ? same->End(true) : TryNext(same);
      });
  if (isCurrent(*run)) run->transfer = std::move(transfer);
}

void FailOver::Abort() {
  if (const std::shared_ptr<Run> run = std::exchange(_run, nullptr)) {
    run->isOver = true;
    run->transfer = {};
  }
}

bool FailOver::IsRunning() const {
  return _run && !_run->isOver;
}

// --- CdnList

// CdnIndex was read from a file, so it may have any value.
std::optional<std::string> CdnList::Current() const {
  if (Cdn.empty()) return std::nullopt;
  return Cdn[static_cast<std::size_t>(CdnIndex) % Cdn.size()];
}

void CdnList::MoveOn() {
  if (!Cdn.empty()) CdnIndex = static_cast<int>((static_cast<std::size_t>(CdnIndex) + 1) % Cdn.size());
}

void CdnList::Replace(std::vector<std::string> cdns, std::string hash) {
  const auto kept = CdnIndex == 0 ? cdns.end() : std::ranges::find(cdns, Current().value_or(""));
  CdnIndex = kept == cdns.end() ? 0 : static_cast<int>(kept - cdns.begin());
  Cdn = std::move(cdns);
  CdnHash = std::move(hash);
}

}  // namespace content
