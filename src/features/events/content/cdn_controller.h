// Asks for the list of CDNs until it has one, and keeps that for the rest of the run.
#pragma once

#include "base/scope.h"
#include "content/network/network.h"

namespace events {

class EventsController;

class CdnController {
 public:
  explicit CdnController(const EventsController& framework) : _framework(framework) {}

  void RequestCdn();  // unless it has the list or is asking for it; offline, CdnFailed comes inside
  const std::vector<std::string>& GetApi() const { return _api; }
  bool IsCdnCorrect() const { return !_api.empty(); }

  base::Signal<> CdnReceived;
  base::Signal<> CdnFailed;

 private:
  void ReadAnswer(const content::ENetworkRequestSucceedResult& answer);
  void End();

  const EventsController& _framework;
  std::vector<std::string> _api;
  bool _isAsking = false;
  base::Scope _scope;
};

}  // namespace events
