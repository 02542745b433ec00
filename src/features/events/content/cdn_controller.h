// Requests the list of CDNs, the servers from which the packages of live events are downloaded. Once
// received, the list is kept until the game exits.
#pragma once

#include "base/scope.h"
#include "content/network/network.h"

namespace events {

class EventsController;

class CdnController {
 public:
  explicit CdnController(const EventsController& framework) : _framework(framework) {}

  // Does nothing if the list of CDNs has already arrived or is being requested. If the device is offline,
  // CdnFailed is raised before this function returns.
  void RequestCdn();
  const std::vector<std::string>& GetApi() const { return _cdnAddresses; }
  bool IsCdnCorrect() const { return !_cdnAddresses.empty(); }

  base::Signal<> CdnReceived;
  base::Signal<> CdnFailed;

 private:
  void ReadResponse(const content::ENetworkRequestSucceedResult& response);
  void FinishRequest();

  const EventsController& _framework;
  std::vector<std::string> _cdnAddresses;
  bool _isRequesting = false;
  base::Scope _scope;
};

}  // namespace events
