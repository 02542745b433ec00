// Chooses between several servers (CDNs) that have the same files. FailOver tries them in order for each
// download. CdnList stays with one until it fails.
//
//   _failOver.Start(cdns, [this](const auto& cdn, auto done) { return Download(cdn, done); },
//                   [this](bool isSuccess) { isSuccess ? Use() : RetryIn(GetRetryDelay(_failures++)); });
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "base/signal.h"
#include "core/reports/fallback_data.h"

namespace content {

std::string JoinAddress(std::string_view cdn, std::string_view path);  // puts exactly one slash between them
// Returns the delay before the next attempt in seconds: 30 after the first failure, then 60 and 120, and
// always 300 after that.
float GetRetryDelay(int previousFailures);

class FailOver {
 public:
  using OnDone = std::function<void(bool isSuccess)>;
  // Downloads a file from one CDN, checks it, and calls `done` once. Returns a subscription that cancels the
  // transfer when it is destroyed.
  using StartDownload = std::function<base::Subscription(const std::string& cdn, OnDone done)>;

  FailOver() = default;
  FailOver(const FailOver&) = delete;
  ~FailOver() { Abort(); }

  // Tries the CDNs in order, and calls `whenDone` after the first success or the last failure. Aborts a
  // previous call that is still running. Both callbacks may call Abort() or Start(), or destroy this object.
  void Start(std::vector<std::string> cdns, StartDownload startDownload, OnDone whenDone);
  void Abort();  // doesn't call `whenDone`
  bool IsRunning() const;

 private:
  struct DownloadSequence;
  static void TryNextCdn(const std::shared_ptr<DownloadSequence>& sequence);
  static void EndAttempt(const std::shared_ptr<DownloadSequence>& sequence, bool isSuccess);

  std::shared_ptr<DownloadSequence> _sequence;
};

struct CdnList {
  std::string CdnHash;  // identifies this version of the list to the server
  std::vector<std::string> Cdn;
  int CdnIndex = 0;

  std::optional<std::string> Current() const;  // std::nullopt if there are no CDNs
  void SelectNextCdn();                        // to the next CDN, or from the last one back to the first
  // Replaces the list and selects its first CDN. However, if SelectNextCdn() has moved on to another CDN, and
  // the new list contains it, it stays selected.
  void Replace(std::vector<std::string> cdns, std::string hash);
};

// Describes a response that doesn't contain the requested list of CDNs. `errors` are the server's messages,
// and `seconds` is the duration of the request.
core::ServerFallbackData MakeMissingCdnListFailure(std::span<const std::string> errors, int seconds);

}  // namespace content
