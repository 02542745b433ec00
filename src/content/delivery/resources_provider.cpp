#include "content/delivery/resources_provider.h"

#include "content/reports.h"
#include "engine/engine.h"
#include "engine/scene/component.h"

namespace content {

namespace {
constexpr double FileTimeout = 5;  // in seconds

ResourceIds RemoveDuplicates(ResourceIds ids) {
  std::set<std::string> knownIds;
  std::erase_if(ids, [&knownIds](const std::string& id) { return !knownIds.insert(id).second; });
  return ids;
}

template <class Callback, class... Arguments>
void CallSafely(const Callback& callback, const Arguments&... arguments) {
  if (callback) engine::RunSafely("VGAS.Callback", [&] { callback(arguments...); });
}
}  // namespace

ResourcesProvider::ResourcesProvider(const Services& services, int requestsQueueSize)
    : _engine(services.host.engine()),
      _link(services.link),
      _cache(_engine, services.persistentFolder),
      _web(services.host),
      _requests({_engine, _web, _link, _cache, services.headers}, requestsQueueSize) {}

void ResourcesProvider::RequestResource(const std::string& id) {
  RequestUpdate({id}, 0);
}

void ResourcesProvider::RequestUpdate(ResourceIds ids, int priority) {
  if (ids.empty()) return;
  _requests.Start(std::make_shared<ContentRequests::Request>(std::move(ids), ResourceReceiver(), priority));
}

// --- bytes

ResourcesProvider::Handle ResourcesProvider::GetResourceAsBytesArray(
    const std::string& id, ResourceCallbacks<base::Bytes> callbacks) {
  const auto passFileTo = [&id](std::function<void(const base::Bytes&)> callback) {
    return [id, callback = std::move(callback)](const ResourceBytes& files) {
      CallSafely(callback, *files.at(id));
    };
  };
  const auto onFailed = [callback = callbacks.OnFailed](const ResourceIds&) { CallSafely(callback); };
  return GetResourcesAsBytesArrays({id}, {.OnSuccess = passFileTo(callbacks.OnSuccess),
                                          .OnFailed = onFailed,
                                          .OnRetrySuccess = passFileTo(callbacks.OnRetrySuccess),
                                          .Priority = callbacks.Priority});
}

ResourcesProvider::Handle ResourcesProvider::GetResourcesAsBytesArrays(
    ResourceIds ids, ResourceCallbacks<ResourceBytes, ResourceIds> callbacks) {
  const Handle handle = CreateHandle();
  ids = RemoveDuplicates(std::move(ids));
  const auto onCacheRead = [this, ids, callbacks, handle](const ResourceBytes& cached) {
    const bool areAllCached = cached.size() == ids.size();
    if (areAllCached) {
      handle->SetProgress(100);
      CallSafely(callbacks.OnSuccess, cached);
      return RequestUpdate(ids, callbacks.Priority);
    }
    // OnSuccess is called again when more files arrive.
    if (!cached.empty()) CallSafely(callbacks.OnSuccess, cached);
    RequestMissingBytesAndUpdates(ids, callbacks, handle, cached);
  };
  _cache.ProvideResourcesAsDictionary(ids, static_cast<float>(_link.Timeout), onCacheRead);
  return handle;
}

void ResourcesProvider::RequestMissingBytesAndUpdates(
    const ResourceIds& ids, const ResourceCallbacks<ResourceBytes, ResourceIds>& callbacks,
    const Handle& handle, const ResourceBytes& cached) {
  ResourceReceiver receiver{.delivered = cached,
                            .onSuccess = callbacks.OnSuccess,
                            .onFailed = callbacks.OnFailed,
                            .onRetrySuccess = callbacks.OnRetrySuccess};
  for (const std::string& id : ids)
    if (!cached.contains(id)) receiver.awaitedIds.insert(id);
  _requests.Start(std::make_shared<ContentRequests::Request>(ids, receiver, callbacks.Priority, handle));
}

// --- paths

std::optional<base::Path> ResourcesProvider::GetResourcePath(const std::string& id) {
  const auto path = _cache.ProvideResourcePath(id);
  RequestResource(id);
  return path;
}

ResourcesProvider::Handle ResourcesProvider::GetResourcePathAsync(const std::string& id,
                                                                  ResourceCallbacks<base::Path> callbacks) {
  const auto passPathTo = [&id](std::function<void(const base::Path&)> callback) {
    return [id, callback = std::move(callback)](const ResourcePaths& paths) {
      if (paths.contains(id)) return CallSafely(callback, paths.at(id));
      ContentDeliveryErrors.Report(FailureReason::invalid_value, id, "Not path for resource");
    };
  };
  const auto onFailed = [callback = callbacks.OnFailed](const ResourceIds& failedIds) {
    if (!failedIds.empty()) CallSafely(callback);
  };
  return GetResourcesPathsAsync({id}, {.OnSuccess = passPathTo(callbacks.OnSuccess),
                                       .OnFailed = onFailed,
                                       .OnRetrySuccess = passPathTo(callbacks.OnRetrySuccess),
                                       .Priority = callbacks.Priority});
}

ResourcesProvider::Handle ResourcesProvider::GetResourcesPathsAsync(
    ResourceIds ids, ResourceCallbacks<ResourcePaths, ResourceIds> callbacks) {
  const Handle handle = CreateHandle();
  ids = RemoveDuplicates(std::move(ids));
  const ResourcePaths cached = _cache.ProvideResourcePaths(ids);
  const bool areAllCached = cached.size() == ids.size();
  if (areAllCached) {
    handle->SetProgress(100);
    CallSafely(callbacks.OnSuccess, cached);
    RequestUpdate(ids, callbacks.Priority);
  } else {
    RequestPaths(ids, callbacks, handle);
  }
  return handle;
}

void ResourcesProvider::RequestPaths(const ResourceIds& ids,
                                     const ResourceCallbacks<ResourcePaths, ResourceIds>& callbacks,
                                     const Handle& handle) {
  const auto whenStored = [this](PathsCallback callback) {
    return [this, callback = std::move(callback)](const ResourceBytes& delivered) {
      _tasks.Start(WaitUntilStored(delivered, callback));
    };
  };
  const auto onSuccess = [callbacks](const ResourcePaths& stored, const ResourceIds& notStored) {
    CallSafely(callbacks.OnSuccess, stored);
    CallSafely(callbacks.OnFailed, notStored);
  };
  const auto onRetrySuccess = [callbacks](const ResourcePaths& stored, const ResourceIds&) {
    CallSafely(callbacks.OnRetrySuccess, stored);
  };
  const ResourceReceiver receiver{.awaitedIds = {ids.begin(), ids.end()},
                                  .needsBytes = false,
                                  .onSuccess = whenStored(onSuccess),
                                  .onFailed = callbacks.OnFailed,
                                  .onRetrySuccess = whenStored(onRetrySuccess)};
  _requests.Start(std::make_shared<ContentRequests::Request>(ids, receiver, callbacks.Priority, handle));
}

// Downloaded files are written in the background, so their paths can only be used a few frames later.
engine::Routine ResourcesProvider::WaitUntilStored(ResourceBytes delivered, PathsCallback callback) {
  const double deadline = _engine.Time() + FileTimeout;
  ResourceIds ids;
  for (const auto& [id, bytes] : delivered) {
    ids.push_back(id);
    while (_cache.IsCachingResource(id) && _engine.Time() < deadline) co_await engine::NextFrame();
  }
  ResourceIds notStored;
  const ResourcePaths stored = _cache.ProvideResourcePaths(ids, &notStored);
  callback(stored, notStored);
}

}  // namespace content
