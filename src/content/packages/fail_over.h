// Several CDNs have the same files. Either a download tries them one after another (FailOver), or all
// downloads use one until it fails (CdnList).
//
//   _failOver.Start(cdns, [this](const auto& cdn, auto done) { return Download(cdn, done); },
//                   [this](bool isGood) { isGood ? Use() : RetryIn(RetryPause(_failures++)); });
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/signal.h"

namespace content {

std::string JoinAddress(std::string_view cdn, std::string_view path);  // with one slash between them
// Seconds until the next try: 30 when no failure came before, then 60, 120, and 300 from there on.
float RetryPause(int failuresBefore);

class FailOver {
 public:
  using Done = std::function<void(bool isGood)>;
  // Downloads from one CDN and checks what came; answers inside or later, and only its first answer counts.
  // Its subscription is ended afterwards or in an abort, so that a transfer that has stalled doesn't run on.
  using Attempt = std::function<base::Subscription(const std::string& cdn, Done done)>;

  FailOver() = default;
  FailOver(const FailOver&) = delete;
  ~FailOver() { Abort(); }

  // From the first CDN, in place of a run under way. `whenDone` hears of the first success or the last
  // failure, perhaps inside. Attempts and `whenDone` may abort, start anew, or end this object.
  void Start(std::vector<std::string> cdns, Attempt attempt, Done whenDone);
  void Abort();  // nobody hears of it
  bool IsRunning() const;

 private:
  struct Run;
  static void TryNext(const std::shared_ptr<Run>& run);

  std::shared_ptr<Run> _run;
};

struct CdnList {
  std::string CdnHash;  // the server's tag of this list
  std::vector<std::string> Cdn;
  int CdnIndex = 0;

  std::optional<std::string> Current() const;  // none for an empty list
  void MoveOn();                               // after the last, to the first
  // Stays with the CDN that it has moved on to, if that is still listed.
  void Replace(std::vector<std::string> cdns, std::string hash);
};

}  // namespace content
