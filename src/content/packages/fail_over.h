// Several servers (CDNs) have the same files. A download can try one after the other (FailOver), or all
// downloads can use one server until it fails (CdnList).
//
//   _failOver.Start(cdns, [this](const auto& cdn, auto done) { return Download(cdn, done); },
//                   [this](bool isSuccess) { isSuccess ? Use() : RetryIn(RetryPause(_failures++)); });
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/signal.h"

namespace content {

std::string JoinAddress(std::string_view cdn, std::string_view path);  // with one slash between them
// Returns how many seconds to wait before the next attempt: 30 after the first failure, then 60, 120, and
// from then on 300.
float RetryPause(int failuresBefore);

class FailOver {
 public:
  using Done = std::function<void(bool isSuccess)>;
  // Downloads a file from one CDN, checks it, and calls `done`, possibly before it returns. Only the first
  // call of `done` counts. The returned subscription is ended after that, or when Abort() is called. It
  // should then cancel the transfer, because a stalled one would otherwise continue.
  using Attempt = std::function<base::Subscription(const std::string& cdn, Done done)>;

  FailOver() = default;
  FailOver(const FailOver&) = delete;
  ~FailOver() { Abort(); }

  // Begins with the first CDN, and replaces a run that is in progress. `whenDone` is called after the first
  // success or the last failure, possibly before this function returns. Both callbacks may call Abort() or
  // Start(), or destroy this object.
  void Start(std::vector<std::string> cdns, Attempt attempt, Done whenDone);
  void Abort();  // doesn't call `whenDone`
  bool IsRunning() const;

 private:
  struct Run;
  static void TryNext(const std::shared_ptr<Run>& run);

  std::shared_ptr<Run> _run;
};

struct CdnList {
  std::string CdnHash;  // a tag by which the server recognises this list
  std::vector<std::string> Cdn;
  int CdnIndex = 0;

  std::optional<std::string> Current() const;  // std::nullopt if the list is empty
  void MoveOn();                               // after the last one, continues with the first one
  // If a CDN other than the first one is in use, and the new list contains it, it stays in use. Otherwise,
  // the first CDN of the new list is used.
  void Replace(std::vector<std::string> cdns, std::string hash);
};

}  // namespace content
