// The disk cache of the content delivery service. It contains the resources, each with a meta file, and the
// list of CDNs. Resources are read and written in the background, in the order of the calls. Errors are
// reported, not thrown.
#pragma once

#include <functional>
#include <optional>
#include <set>

#include "content/delivery/resource.h"
#include "content/delivery/wire.h"
#include "core/scene/tasks.h"

namespace content {

class CacheController {
 public:
  // Also starts to delete expired files in the background.
  CacheController(engine::Engine& engine, const base::Path& persistentFolder);

  // A resource id is invalid if it is empty, is "coord", ends in ".vdm" or points outside the cache folder.
  // Invalid ids are reported.
  bool IsResourceCached(const std::string& id) const { return ProvideResourcePath(id).has_value(); }
  bool IsCachingResource(const std::string& id) const { return _pendingWrites.contains(id); }
  std::optional<base::Path> ProvideResourcePath(const std::string& id) const;
  ResourcePaths ProvideResourcePaths(const ResourceIds& ids, ResourceIds* failed = nullptr) const;
  std::optional<CachedResourceMeta> GetCachedResourceMeta(const std::string& id) const;

  // These functions read resources, and then call `whenDone` once. If a resource is missing or takes too
  // long, the first function passes null, and the second one leaves it out. A `timeoutSeconds` of 0 means no
  // limit.
  void ProvideResourceAsBytesArray(const std::string& id, float timeoutSeconds,
                                   std::function<void(SharedBytes)> whenDone);
  void ProvideResourcesAsDictionary(const ResourceIds& ids, float timeoutSeconds,
                                    std::function<void(ResourceBytes)> whenDone);

  // Writes a resource and its meta file. Does nothing if the resource is already being written.
  void CacheResource(const std::string& id, SharedBytes bytes, CachedResourceMeta meta);
  void UpdateLastAccessTime(const std::string& id);
  // Does nothing if the resource has no meta file.
  void UpdateResourceExpirationSeconds(const std::string& id, int seconds);
  void ClearCachedResource(const std::string& id);

  void CacheCoord(const std::string& text);
  std::optional<std::string> GetCoordsContent() const;
  void ClearCoordsContent();

 private:
  std::optional<base::Path> GetPathForValidId(const std::string& id) const;
  std::optional<base::Path> FindPathAfterPendingWrites(const std::string& id) const;
  bool MustDeleteAfterWrite(const std::string& id) const;
  // `changeMeta` returns true if the meta file must be written.
  void ChangeMeta(const std::string& id, std::function<bool(std::optional<CachedResourceMeta>&)> changeMeta);
  std::string FormatCurrentTime() const;

  engine::Engine& _engine;
  const base::Path _folder;
  struct PendingWrite {
    bool wasCleared = false;  // the resource must be deleted as soon as it has been written
  };
  std::map<std::string, PendingWrite> _pendingWrites;  // the keys are resource ids
  core::Tasks _tasks{_engine};
};

}  // namespace content
