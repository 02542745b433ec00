// The content delivery service, which provides files by their ids, as bytes or as paths. A cached file is
// provided immediately and updated in the background, without another callback.
//
//   resources.GetResourceAsBytesArray(id, {.OnSuccess = [this](const base::Bytes& pack) { Mount(pack); },
//                                          .OnFailed = [this] { GiveUp(); }});
//
// The result may be provided before the function returns. If a request fails for a temporary reason, it is
// repeated for several minutes, and a later success is reported to OnRetrySuccess. Requests can't be
// cancelled, so make sure that it is safe to call the callbacks after their owner has been destroyed.
#pragma once

#include "content/delivery/content_requests.h"

namespace content {

template <class Result, class... Failed>
struct ResourceCallbacks {
  std::function<void(const Result&)> OnSuccess;
  std::function<void(const Failed&...)> OnFailed;
  std::function<void(const Result&)> OnRetrySuccess;
  // Requests with a higher priority run first. If several have the same priority, the oldest one runs first.
  int Priority = 0;
};

class ResourcesProvider {
 public:
  struct Services {
    engine::Component& host;  // the owner of the web requests
    const VGASServerLink& link;
    const IRequestsHeadersProvider& headers;
    base::Path persistentFolder;
  };
  using Handle = std::shared_ptr<VGASRequest>;
  explicit ResourcesProvider(const Services& services, int requestsQueueSize = 4);

  bool IsResourceCached(const std::string& id) const { return _cache.IsResourceCached(id); }
  void InvalidateResource(const std::string& id) { _cache.ClearCachedResource(id); }
  void RequestResource(const std::string& id);  // downloads or updates a file without returning it

  Handle GetResourceAsBytesArray(const std::string& id, ResourceCallbacks<base::Bytes> callbacks);
  // OnSuccess receives all files that are available so far. It is called again whenever more files arrive.
  Handle GetResourcesAsBytesArrays(ResourceIds ids, ResourceCallbacks<ResourceBytes, ResourceIds> callbacks);

  // Returns std::nullopt if the file isn't cached. Also requests the latest version in the background.
  std::optional<base::Path> GetResourcePath(const std::string& id);
  Handle GetResourcePathAsync(const std::string& id, ResourceCallbacks<base::Path> callbacks);
  // OnSuccess receives the paths of all files that are available so far. If files had to be downloaded,
  // OnFailed is called immediately afterwards. It receives the ids of the files that couldn't be written to
  // the disk, or an empty list.
  Handle GetResourcesPathsAsync(ResourceIds ids, ResourceCallbacks<ResourcePaths, ResourceIds> callbacks);

 private:
  using PathsCallback = std::function<void(const ResourcePaths& stored, const ResourceIds& notStored)>;
  Handle CreateHandle() { return std::make_shared<VGASRequest>(++_lastRequestId); }
  void RequestUpdate(ResourceIds ids, int priority);
  void RequestMissingBytesAndUpdates(const ResourceIds& ids,
                                     const ResourceCallbacks<ResourceBytes, ResourceIds>& callbacks,
                                     const Handle& handle, const ResourceBytes& cached);
  void RequestPaths(const ResourceIds& ids, const ResourceCallbacks<ResourcePaths, ResourceIds>& callbacks,
                    const Handle& handle);
  engine::Routine WaitUntilStored(ResourceBytes delivered, PathsCallback callback);

  engine::Engine& _engine;
  const VGASServerLink& _link;
  CacheController _cache;
  EngineWebRequestProvider _web;
  ContentRequests _requests;
  std::uint64_t _lastRequestId = 0;
  core::Tasks _tasks{_engine};
};

}  // namespace content
