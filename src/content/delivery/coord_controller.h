// The CDNs of content delivery: from the cache at once, then from the server, which is asked again after
// growing pauses until it has named some.
#pragma once

#include "content/delivery/cache_controller.h"
#include "content/delivery/vgas_server_link.h"
#include "content/network/web_request_provider.h"

namespace content {

// The limits of a request that fetches something: the list, or a file from a CDN.
WebRequestOptions WatchedOptions(const VGASServerLink& link);

class CoordController {
 public:
  struct Services {
    engine::Engine& engine;
    IWebRequestProvider& web;
    const VGASServerLink& link;
    CacheController& cache;
    const IRequestsHeadersProvider& headers;
  };
  explicit CoordController(Services services);  // asks at once
  ~CoordController() { _services.web.Abort(_request.Id()); }

  const std::vector<std::string>& CDNs() const { return _cdns; }  // in the order to try them
  bool HasCDNs() const { return !_cdns.empty(); }
  base::Signal<> OnCDNsUpdated;  // not for an empty list

  void RequestCoordUntilGot();       // nothing while a request is on its way
  void ResetRequestCoordCooldown();  // the same, with the shortest pause again
  void RefreshCDNs();                // the same, after forgetting the list

 private:
  void LoadCached();
  bool Take(const WebRequestResponse& response);
  void Pause();

  Services _services;
  std::vector<std::string> _cdns;
  WebRequest _request;
  std::size_t _cooldownIndex = 0;
  engine::RoutineHandle _cooldown;
  core::Tasks _tasks{_services.engine};
};

}  // namespace content
