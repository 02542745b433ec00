// Asks the server which events there are, at the start and with every new session, and keeps its last good
// answer on the disk.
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
  // With whether it is from the cache, and whether it has changed.
  base::Signal<const MasterConfig&, bool, bool> MasterConfigReceived;

  void ReplayCachedMasterConfig();
  void RemoveCachedMasterConfig() const;
  void RequestMasterConfig();  // in the place of a request under way; none while no module is enabled

 private:
  engine::Headers RequestHeaders() const;
  void OnAnswer(const content::ENetworkRequestSucceedResult& answer);
  void Store(std::span<const std::uint8_t> list);

  EventsController& _framework;
  const base::Path _file;
  std::optional<MasterConfig> _current;
  bool _isStored = true;  // false: it could not be written, and is tried again with the next answer
  content::ENetwork::Id _request = 0;
  base::Scope _scope;
};

}  // namespace events
