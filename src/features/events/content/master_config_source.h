// Requests the list of live events from the server, at startup and at the beginning of each session. Caches
// the last valid response on disk.
#pragma once

#include "base/scope.h"
#include "content/network/network.h"
#include "features/events/wire/master_config.h"

namespace events {

class EventsController;

class MasterConfigSource {
 public:
  explicit MasterConfigSource(EventsController& framework);

  const MasterConfig* CurrentMasterConfig() const { return _current ? &*_current : nullptr; }
  // The first flag is true if the list comes from the cache, the second if the list has changed.
  base::Signal<const MasterConfig&, bool, bool> MasterConfigReceived;

  void LoadCachedMasterConfig();
  void RemoveCachedMasterConfig() const;
  // Sends a new request, and aborts the previous one if it is still running. Does nothing if no module is
  // enabled.
  void RequestMasterConfig();

 private:
  engine::Headers RequestHeaders() const;
  void OnResponse(const content::ENetworkRequestSucceedResult& response);
  void SaveToCache(std::span<const std::uint8_t> response);

  EventsController& _framework;
  const base::Path _file;
  std::optional<MasterConfig> _current;
  bool _isCached = true;  // if false, saving failed and is tried again after the next response
  content::ENetwork::Id _request = 0;
  base::Scope _scope;
};

}  // namespace events
