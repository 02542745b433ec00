// Keeps a catalogue up to date, such as the list of all avatars. The server only returns it if its ETag has
// changed.
//
// The ETag is only stored after the catalogue has been written, so it never belongs to a newer catalogue than
// the one in the file. Call SetEtag() after loading the file; until then, no ETag is sent.
#pragma once

#include "base/signal.h"
#include "content/profile/service_client.h"

namespace content {

class CatalogueUpdater {
 public:
  enum class Verdict {
    Unreadable,  // the update has failed
    Refused,     // the update has succeeded, but the current catalogue stays in use
    Accepted
  };
  struct Settings {
    // Sends the request, with the header "If-None-Match" unless `etag` is empty, and then calls one of the
    // two callbacks.
    std::function<void(const std::string& etag, OnResponse, OnFailure)> Request;
    // Switches to the new catalogue, or rejects it.
    std::function<Verdict(const ENetworkRequestSucceedResult&)> Accept;
    std::function<bool(std::span<const std::uint8_t> body)> Write;
    std::function<void(const std::string& etag)> StoreEtag;
    // If true, calling Update() during another update reports a failure. If false, such a call is ignored.
    bool FailsIfAlreadyUpdating = false;
    // If true, a response without an ETag clears the current ETag, but not the stored one.
    bool ClearsEtagIfMissing = false;
    bool NotifiesSubscribersOnlyOnce = false;  // unsubscribes everyone from OnUpdated after each update
  };
  explicit CatalogueUpdater(Settings settings) : _settings(std::move(settings)) {}

  void SetEtag(std::string etag) { _etag = std::move(etag); }
  const std::string& Etag() const { return _etag; }

  void Update();
  void Abort();  // reports failure, and ignores the response
  bool IsUpdating() const { return _isUpdating; }
  base::Signal<bool> OnUpdated;  // also true if the catalogue hasn't changed

 private:
  bool ProcessResponse(const ENetworkRequestSucceedResult& response);
  void StoreCatalogue(const ENetworkRequestSucceedResult& response);
  void FinishUpdate(bool isSuccess);

  Settings _settings;
  std::string _etag;
  bool _isUpdating = false;
  base::Scope _request;
};

}  // namespace content
