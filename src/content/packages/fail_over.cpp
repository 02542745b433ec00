/*
 * Runs a download against one CDN after another until one succeeds, and remembers which CDN of a
 * list is in use. The state of a FailOver run is in a shared DownloadSequence, so it survives if a
 * callback restarts or destroys the FailOver. Abort() marks the sequence as ended, and results
 * that arrive later are ignored.
 */
#include "content/packages/fail_over.h"

#include <algorithm>
#include <array>

#include "base/text.h"

namespace content {

std::string JoinAddress(std::string_view cdn, std::string_view path) {
  if (cdn.ends_with('/')) cdn.remove_suffix(1);
  if (path.starts_with('/')) path.remove_prefix(1);
  return std::string(cdn) + "/" + std::string(path);
}

float GetRetryDelay(int previousFailures) {
  // Values outside the table are clamped: −1 gives 30 seconds, and 7 gives 300.
  constexpr std::array Delays{30.0f, 60.0f, 120.0f, 300.0f};
  return Delays[std::min(static_cast<std::size_t>(std::max(previousFailures, 0)), Delays.size() - 1)];
}

// --- FailOver

struct FailOver::DownloadSequence {
  std::vector<std::string> cdns;
  StartDownload startDownload;
  OnDone whenDone;
  // Also serves as the number of the current attempt, starting at 1.
  std::size_t triedCdns = 0;
  bool hasEnded = false;
  base::Subscription transfer;

  bool IsAttemptRunning(std::size_t attemptNumber) const { return !hasEnded && triedCdns == attemptNumber; }
  void End(bool isSuccess) {
    // Set this first, so that IsRunning() is already false in the callback.
    hasEnded = true;
    whenDone(isSuccess);
  }
};

void FailOver::Start(std::vector<std::string> cdns, StartDownload startDownload, OnDone whenDone) {
  Abort();
  const auto sequence = std::make_shared<DownloadSequence>(
      DownloadSequence{std::move(cdns), std::move(startDownload), std::move(whenDone)});
  _sequence = sequence;
  TryNextCdn(sequence);
}

void FailOver::TryNextCdn(const std::shared_ptr<DownloadSequence>& sequence) {
  const bool haveAllFailed = sequence->triedCdns == sequence->cdns.size();
  // An empty list also ends here, so `whenDone` is called with false before Start() returns.
  if (haveAllFailed) return sequence->End(false);
  const std::string& cdn = sequence->cdns[sequence->triedCdns];
  const std::size_t attemptNumber = ++sequence->triedCdns;
  // A strong pointer could form a cycle, because the sequence owns the transfer, which may own
  // this callback. The attempt number filters out repeated or late results of earlier CDNs.
  const auto onDownloadEnded = [weakSequence = std::weak_ptr(sequence), attemptNumber](bool isSuccess) {
    const std::shared_ptr<DownloadSequence> downloads = weakSequence.lock();
    if (downloads && downloads->IsAttemptRunning(attemptNumber)) EndAttempt(downloads, isSuccess);
  };
  base::Subscription transfer = sequence->startDownload(cdn, onDownloadEnded);
  // The download may have ended inside startDownload(). If the first of two CDNs fails there,
  // triedCdns is already 2, and storing the transfer of attempt 1 would overwrite that of attempt
  // 2.
  if (sequence->IsAttemptRunning(attemptNumber)) sequence->transfer = std::move(transfer);
}

void FailOver::EndAttempt(const std::shared_ptr<DownloadSequence>& sequence, bool isSuccess) {
  // End this transfer before the next one starts, because both may write to the same file. This line may also
  // destroy the callback that is currently running.
  sequence->transfer = {};
  if (isSuccess)
    sequence->End(isSuccess);
  else
    TryNextCdn(sequence);
}

void FailOver::Abort() {
  if (const std::shared_ptr<DownloadSequence> sequence = std::exchange(_sequence, nullptr)) {
    // Must come before the transfer is cancelled, so that a result reported during the
    // cancellation doesn't start the next CDN.
    sequence->hasEnded = true;
    sequence->transfer = {};
  }
}

bool FailOver::IsRunning() const {
  return _sequence && !_sequence->hasEnded;
}

// --- CdnList

// CdnIndex was read from a file, so it may have any value.
std::optional<std::string> CdnList::Current() const {
  if (Cdn.empty()) return std::nullopt;
  // The modulo keeps the index in range: 5 selects index 2 of three CDNs.
  return Cdn[static_cast<std::size_t>(CdnIndex) % Cdn.size()];
}

void CdnList::SelectNextCdn() {
  if (!Cdn.empty()) CdnIndex = static_cast<int>((static_cast<std::size_t>(CdnIndex) + 1) % Cdn.size());
}

void CdnList::Replace(std::vector<std::string> cdns, std::string hash) {
  // Current() needs the old list, so search before replacing it. If "b" is selected in {"a", "b"},
  // the new list {"c", "a", "b"} gives index 2.
  const auto sameCdn = CdnIndex == 0 ? cdns.end() : std::ranges::find(cdns, Current().value_or(""));
  CdnIndex = sameCdn == cdns.end() ? 0 : static_cast<int>(sameCdn - cdns.begin());
  Cdn = std::move(cdns);
  CdnHash = std::move(hash);
}

core::ServerFallbackData MakeMissingCdnListFailure(std::span<const std::string> errors, int seconds) {
  constexpr int WrongResponseData = 1001;  // not an HTTP status
  return core::ServerFallbackData({}, WrongResponseData,
                                  errors.empty() ? "result is null" : base::Join(errors, "\n"), seconds);
}

}  // namespace content
