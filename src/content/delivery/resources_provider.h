// Content delivery: a file by its resource id, as bytes or as a local path. One that is cached is answered
// from there, and refreshed in the background without another word.
//
//   resources.GetResourceAsBytesArray(id, {.OnSuccess = [this](const base::Bytes& pack) { Mount(pack); },
//                                          .OnFailed = [this] { GiveUp(); }});
//
// Each id gets one answer, which may come inside the call. After a failure that may pass the provider goes on
// trying for some minutes, and tells OnRetrySuccess. Nothing can be cancelled: guard the callbacks.
#pragma once

#include "content/delivery/content_requests.h"

namespace content {

template <class Result, class... Failed>
struct ResourceCallbacks {
  std::function<void(const Result&)> OnSuccess;
  std::function<void(const Failed&...)> OnFailed;
  std::function<void(const Result&)> OnRetrySuccess;
  int Priority = 0;  // among those that wait: the highest first; of equals, the earliest
};

class ResourcesProvider {
 public:
  struct Services {
    engine::Component& host;  // of its web requests
    const VGASServerLink& link;
    const IRequestsHeadersProvider& headers;
    base::Path persistentFolder;
  };
  using Handle = std::shared_ptr<VGASRequest>;
  explicit ResourcesProvider(const Services& services, int requestsQueueSize = 4);

  bool IsResourceCached(const std::string& id) const { return _cache.IsResourceCached(id); }
  void InvalidateResource(const std::string& id) { _cache.ClearCachedResource(id); }
  void RequestResource(const std::string& id);  // only fetches or refreshes it

  Handle GetResourceAsBytesArray(const std::string& id, ResourceCallbacks<base::Bytes> callbacks);
  // OnSuccess hears of all that is there so far, whenever that has grown.
  Handle GetResourcesAsBytesArrays(ResourceIds ids, ResourceCallbacks<ResourceBytes, ResourceIds> callbacks);

  // None when it is not cached. Either way it is requested.
  std::optional<base::Path> GetResourcePath(const std::string& id);
  Handle GetResourcePathAsync(const std::string& id, ResourceCallbacks<base::Path> callbacks);
  // Likewise. After a download OnFailed follows each OnSuccess, with the files that could not be stored, if
  // any.
  Handle GetResourcesPathsAsync(ResourceIds ids, ResourceCallbacks<ResourcePaths, ResourceIds> callbacks);

 private:
  using PathsCallback = std::function<void(const ResourcePaths&, const ResourceIds& missing)>;
  void Refresh(ResourceIds ids, int priority);
  std::function<void(const ResourceBytes&)> OnceOnDisk(PathsCallback callback);
  engine::Routine WaitForFiles(ResourceIds ids, PathsCallback callback);

  engine::Engine& _engine;
  const VGASServerLink& _link;
  CacheController _cache;
  EngineWebRequestProvider _web;
  ContentRequests _requests;
  std::uint64_t _lastRequestId = 0;
  core::Tasks _tasks{_engine};
};

}  // namespace content
