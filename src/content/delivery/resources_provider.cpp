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
  const auto forSingleResource = [&id](std::function<void(const base::Bytes&)> callback) {
    return [id, callback](const ResourceBytes& resources) { CallSafely(callback, *resources.at(id)); };
  };
  return GetResourcesAsBytesArrays(
      {id}, {forSingleResource(callbacks.OnSuccess),
             [onFailed = callbacks.OnFailed](const ResourceIds&) { CallSafely(onFailed); },
             forSingleResource(callbacks.OnRetrySuccess), callbacks.Priority});
}

ResourcesProvider::Handle ResourcesProvider::GetResourcesAsBytesArrays(
    ResourceIds ids, ResourceCallbacks<ResourceBytes, ResourceIds> callbacks) {
  const auto handle = std::make_shared<VGASRequest>(++_lastRequestId);
  ids = RemoveDuplicates(std::move(ids));
  _cache.ProvideResourcesAsDictionary(
      ids, static_cast<float>(_link.Timeout), [this, ids, callbacks, handle](const ResourceBytes& cached) {
        const bool isAllCached = cached.size() == ids.size();
        if (isAllCached) handle->SetProgress(100);
        if (isAllCached || !cached.empty()) CallSafely(callbacks.OnSuccess, cached);
        if (isAllCached) return RequestUpdate(ids, callbacks.Priority);
        ResourceReceiver receiver{.delivered = cached,
                                  .onSuccess = callbacks.OnSuccess,
                                  .onFailed = callbacks.OnFailed,
                                  .onRetrySuccess = callbacks.OnRetrySuccess};
        for (const std::string& id : ids)
          if (!cached.contains(id)) receiver.missingIds.insert(id);
        _requests.Start(
            std::make_shared<ContentRequests::Request>(ids, receiver, callbacks.Priority, handle));
      });
  return handle;
}

// --- paths

std::optional<base::Path> ResourcesProvider::GetResourcePath(const std::string& id) {
  const auto path = _cache.ProvideResourcePath(id);
  RequestResource(id);
  return path;
}

ResourcesProvider::Handle ResourcesProvider::GetResourcePathAsync(const std::string& id,
                                                                  ResourceCallbacks<base::Path> callbacks) {
  // A file that couldn't be stored on the disk is reported as missing and as failed. Call `OnFailed` only
  // once.
  const auto hasFailed = std::make_shared<bool>(false);
  const auto failOnce = [hasFailed, onFailed = callbacks.OnFailed] {
    if (*hasFailed) return;
    *hasFailed = true;
    CallSafely(onFailed);
  };
  const auto forSingleResource = [&](std::function<void(const base::Path&)> callback) {
    return [id, callback, failOnce](const ResourcePaths& paths) {
      if (paths.contains(id)) return CallSafely(callback, paths.at(id));
      ContentDeliveryModule.Report(FailureReason::invalid_value, id, "Not path for resource");
      failOnce();
    };
  };
  const auto onFailed = [failOnce](const ResourceIds& failed) {
    if (!failed.empty()) failOnce();
  };
  return GetResourcesPathsAsync({id}, {forSingleResource(callbacks.OnSuccess), onFailed,
                                       forSingleResource(callbacks.OnRetrySuccess), callbacks.Priority});
}

ResourcesProvider::Handle ResourcesProvider::GetResourcesPathsAsync(
    ResourceIds ids, ResourceCallbacks<ResourcePaths, ResourceIds> callbacks) {
  const auto handle = std::make_shared<VGASRequest>(++_lastRequestId);
  ids = RemoveDuplicates(std::move(ids));
  if (const ResourcePaths cached = _cache.ProvideResourcePaths(ids); cached.size() == ids.size()) {
    handle->SetProgress(100);
    CallSafely(callbacks.OnSuccess, cached);
    RequestUpdate(ids, callbacks.Priority);
    return handle;
  }
  ResourceReceiver receiver{
      .missingIds = {ids.begin(), ids.end()}, .needsBytes = false, .onFailed = callbacks.OnFailed};
  receiver.onSuccess =
      CallWhenFilesExist([callbacks](const ResourcePaths& paths, const ResourceIds& missing) {
        CallSafely(callbacks.OnSuccess, paths);
        CallSafely(callbacks.OnFailed, missing);
      });
  receiver.onRetrySuccess = CallWhenFilesExist([callbacks](const ResourcePaths& paths, const ResourceIds&) {
    CallSafely(callbacks.OnRetrySuccess, paths);
  });
  _requests.Start(std::make_shared<ContentRequests::Request>(ids, receiver, callbacks.Priority, handle));
  return handle;
}

std::function<void(const ResourceBytes&)> ResourcesProvider::CallWhenFilesExist(PathsCallback callback) {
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
  ResourceIds missing;
  const ResourcePaths paths = _cache.ProvideResourcePaths(ids, &missing);
  callback(paths, missing);
}

}  // namespace content
