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

// Returns a function that calls `callback` only the first time. This also applies if the function is copied.
std::function<void()> CallAtMostOnce(std::function<void()> callback) {
  return [callback = std::move(callback), wasCalled = std::make_shared<bool>(false)] {
    if (*wasCalled) return;
    *wasCalled = true;
    CallSafely(callback);
  };
}

// Wraps `callback`, which takes the bytes of a single resource, in a function that takes a map of resources.
// `id` is the key of the resource in the map.
auto PassBytesOf(const std::string& id, std::function<void(const base::Bytes&)> callback) {
  return [id, callback = std::move(callback)](const ResourceBytes& resources) {
    CallSafely(callback, *resources.at(id));
  };
}

// Wraps `callback`, which takes a single path, in a function that takes a map of paths. `id` is the key of
// the path in the map. If it is missing, `onMissing` is called instead.
auto PassPathOf(const std::string& id, std::function<void(const base::Path&)> callback,
                std::function<void()> onMissing) {
  return [id, callback = std::move(callback), onMissing = std::move(onMissing)](const ResourcePaths& paths) {
    if (paths.contains(id)) return CallSafely(callback, paths.at(id));
    ContentDeliveryErrors.Report(FailureReason::invalid_value, id, "Not path for resource");
    onMissing();
  };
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
  const auto onFailed = [callback = callbacks.OnFailed](const ResourceIds&) { CallSafely(callback); };
  return GetResourcesAsBytesArrays({id}, {.OnSuccess = PassBytesOf(id, callbacks.OnSuccess),
                                          .OnFailed = onFailed,
                                          .OnRetrySuccess = PassBytesOf(id, callbacks.OnRetrySuccess),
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
  // A file that couldn't be stored on the disk is reported twice: first as missing, then as failed.
  const std::function<void()> failOnce = CallAtMostOnce(callbacks.OnFailed);
  const auto onFailed = [failOnce](const ResourceIds& failedIds) {
    if (!failedIds.empty()) failOnce();
  };
  return GetResourcesPathsAsync({id}, {.OnSuccess = PassPathOf(id, callbacks.OnSuccess, failOnce),
                                       .OnFailed = onFailed,
                                       .OnRetrySuccess = PassPathOf(id, callbacks.OnRetrySuccess, failOnce),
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
  ResourceReceiver receiver{
      .awaitedIds = {ids.begin(), ids.end()}, .needsBytes = false, .onFailed = callbacks.OnFailed};
  receiver.onSuccess =
      CallAfterWaitingForFiles([callbacks](const ResourcePaths& stored, const ResourceIds& notStored) {
        CallSafely(callbacks.OnSuccess, stored);
        CallSafely(callbacks.OnFailed, notStored);
      });
  receiver.onRetrySuccess =
      CallAfterWaitingForFiles([callbacks](const ResourcePaths& stored, const ResourceIds&) {
        CallSafely(callbacks.OnRetrySuccess, stored);
      });
  _requests.Start(std::make_shared<ContentRequests::Request>(ids, receiver, callbacks.Priority, handle));
}

std::function<void(const ResourceBytes&)> ResourcesProvider::CallAfterWaitingForFiles(
    PathsCallback callback) {
  return [this, callback = std::move(callback)](const ResourceBytes& delivered) {
    ResourceIds ids;
    for (const auto& [id, bytes] : delivered) ids.push_back(id);
    _tasks.Start(WaitForFiles(std::move(ids), callback));
  };
}

engine::Routine ResourcesProvider::WaitForFiles(ResourceIds ids, PathsCallback callback) {
  const double deadline = _engine.Time() + FileTimeout;
  for (const std::string& id : ids)
    while (_cache.IsCachingResource(id) && _engine.Time() < deadline) co_await engine::NextFrame();
  ResourceIds notStored;
  const ResourcePaths stored = _cache.ProvideResourcePaths(ids, &notStored);
  callback(stored, notStored);
}

}  // namespace content
