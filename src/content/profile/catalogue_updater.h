// Keeps a catalogue current that is downloaded whole, kept in a file, and asked for again with its ETag.
//
// The order is what matters: a catalogue is written only after it was accepted, and its ETag is stored only
// after it was written. So the stored ETag never names a newer catalogue than the file holds; and it is sent
// only when the owner has loaded that file and said so with SetEtag.
#pragma once

#include "base/signal.h"
#include "content/profile/gated_service.h"

namespace content {

class CatalogueUpdater {
 public:
  enum class Verdict {
    Unreadable,  // the update has failed
    Refused,     // it has succeeded, but the catalogue in use stays
    Accepted
  };
  struct Settings {
    // Sends the request, with "If-None-Match" unless the ETag is empty, and calls one of the two.
    std::function<void(const std::string& etag, OnAnswer, OnFailure)> Request;
    std::function<Verdict(const ENetworkRequestSucceedResult&)> Accept;  // puts it to use
    std::function<bool(std::span<const std::uint8_t> body)> Write;
    std::function<void(const std::string& etag)> StoreEtag;
    bool SecondUpdateFails = false;      // one asked for during another reports false; else nothing
    bool ForgetsEtagIfNoneCame = false;  // until the next start
    bool DropsListeners = false;         // after each time that they were told
  };
  explicit CatalogueUpdater(Settings settings) : _settings(std::move(settings)) {}

  void SetEtag(std::string etag) { _etag = std::move(etag); }
  const std::string& Etag() const { return _etag; }

  void Update();
  void Abort();  // a running update fails now, and its answer is not looked at
  bool IsUpdating() const { return _isUpdating; }
  base::Signal<bool> OnUpdated;  // true also for "not modified"

 private:
  bool Take(const ENetworkRequestSucceedResult& answer);
  void End(bool isSuccess);

  Settings _settings;
  std::string _etag;
  bool _isUpdating = false;
  base::Scope _request;
};

}  // namespace content
