// Manages the list of servers (CDNs) for downloads. The list is read from the cache, and requested from the
// server with increasing delays until the server returns a list that isn't empty.
#pragma once

#include "content/delivery/cache_controller.h"
#include "content/delivery/vgas_server_link.h"
#include "content/network/web_request_provider.h"

namespace content {

// Returns the time limits for downloading the list of CDNs, and for downloading files from them.
WebRequestOptions MakeOptionsWithTimeouts(const VGASServerLink& link);

class CoordController {
 public:
  struct Services {
    engine::Engine& engine;
    IWebRequestProvider& web;
    const VGASServerLink& link;
    CacheController& cache;
    const IRequestsHeadersProvider& headers;
  };
  explicit CoordController(Services services);  // immediately requests the list
  ~CoordController() { _services.web.Abort(_request.Id()); }

  // The CDNs in the order in which they should be tried.
  const std::vector<std::string>& CDNs() const { return _cdns; }
  bool HasCDNs() const { return !_cdns.empty(); }
  base::Signal<> OnCDNsUpdated;  // not raised for an empty list

  void RequestCoordUntilGot();       // does nothing while a request is running
  void ResetRequestCoordCooldown();  // like RequestCoordUntilGot(), but with the shortest delay again
  void RefreshCDNs();                // clears the current list and requests a new one

 private:
  void LoadCachedCdns();
  bool UpdateCdns(const WebRequestResponse& response);
  void RetryLater();

  Services _services;
  std::vector<std::string> _cdns;
  WebRequest _request;
  std::size_t _cooldownIndex = 0;
  engine::RoutineHandle _cooldown;
  core::Tasks _tasks{_services.engine};
};

}  // namespace content
