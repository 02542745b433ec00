// Chooses between several servers (CDNs) that have the same files. FailOver tries one after the other for
// each download. CdnList uses one server for all downloads until it fails.
//
//   _failOver.Start(cdns, [this](const auto& cdn, auto done) { return Download(cdn, done); },
//                   [this](bool isSuccess) { isSuccess ? Use() : RetryIn(GetRetryDelay(_failures++)); });
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/signal.h"

namespace content {

std::string JoinAddress(std::string_view cdn, std::string_view path);  // puts exactly one slash between them
// Returns the delay before the next attempt in seconds: 30 after the first failure, then 60 and 120, and
// always 300 after that.
float GetRetryDelay(int previousFailures);

class FailOver {
 public:
  using OnDone = std::function<void(bool isSuccess)>;
  // Starts to download a file from one CDN. After the file has arrived and has been checked, this function
  // calls `done`, possibly before it returns. Only the first call of `done` counts. The function returns a
  // subscription that cancels the transfer when it is destroyed. FailOver destroys it after `done` or Abort()
  // has been called, so that a stalled transfer doesn't continue.
  using StartDownload = std::function<base::Subscription(const std::string& cdn, OnDone done)>;

  FailOver() = default;
  FailOver(const FailOver&) = delete;
  ~FailOver() { Abort(); }

  // Tries the CDNs in order. If another run is still in progress, it is aborted. `whenDone` is called after
  // the first success or after the last CDN has failed, possibly before this function returns. Both callbacks
  // may call Abort() or Start(), or destroy this object.
  void Start(std::vector<std::string> cdns, StartDownload startDownload, OnDone whenDone);
  void Abort();  // doesn't call `whenDone`
  bool IsRunning() const;

 private:
  struct DownloadSequence;
  static void TryNextCdn(const std::shared_ptr<DownloadSequence>& sequence);

  std::shared_ptr<DownloadSequence> _sequence;
};

struct CdnList {
  std::string CdnHash;  // identifies this version of the list to the server
  std::vector<std::string> Cdn;
  int CdnIndex = 0;

  std::optional<std::string> Current() const;  // std::nullopt if there are no CDNs
  void SelectNextCdn();                        // to the next CDN, or from the last one back to the first
  // Replaces the list. If a CDN other than the first is in use and the new list also contains it, it stays in
  // use. Otherwise, the first CDN of the new list is used.
  void Replace(std::vector<std::string> cdns, std::string hash);
};

}  // namespace content
