// The files of content delivery in "vgas_cache": each resource under its id, a meta file beside it, and the
// list of CDNs. Resources are read and written in the background, in the order in which that was asked for.
// Every failure is reported; none is thrown.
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
  // Starts to remove the files that have expired.
  CacheController(engine::Engine& engine, const base::Path& persistentFolder);

  // An id is invalid, and reported, when it is empty, "coord", ends in ".vdm" or leaves the folder.
  bool IsResourceCached(const std::string& id) const { return ProvideResourcePath(id).has_value(); }
  bool IsCachingResource(const std::string& id) const { return _beingWritten.contains(id); }
  std::optional<base::Path> ProvideResourcePath(const std::string& id) const;
  ResourcePaths ProvideResourcePaths(const ResourceIds& ids, ResourceIds* failed = nullptr) const;
  std::optional<CachedResourceMeta> GetCachedResourceMeta(const std::string& id) const;

  // One answer each: none when the file is missing, then at once, or can't be read in time. 0: no limit.
  void ProvideResourceAsBytesArray(const std::string& id, float timeoutSeconds,
                                   std::function<void(SharedBytes)> whenDone);
  void ProvideResourcesAsDictionary(const ResourceIds& ids, float timeoutSeconds,
                                    std::function<void(ResourceBytes)> whenDone);

  // Dropped while the id is being written. The meta's last access is now.
  void CacheResource(const std::string& id, SharedBytes bytes, CachedResourceMeta meta);
  void UpdateLastAccessTime(const std::string& id);
  void UpdateResourceExpirationSeconds(const std::string& id, int seconds);  // if there is a meta
  void ClearCachedResource(const std::string& id);

  void CacheCoord(const std::string& text) const;
  std::optional<std::string> GetCoordsContent() const;
  void ClearCoordsContent() const;

 private:
  std::optional<base::Path> PathOf(const std::string& id) const;
  // `change` answers whether the meta is to be written.
  void ChangeMeta(const std::string& id, std::function<bool(std::optional<CachedResourceMeta>&)> change);
  std::string Now() const;

  engine::Engine& _engine;
  const base::Path _folder;
  std::set<std::string> _beingWritten;
  std::set<std::string> _clearedMeanwhile;  // of those
  core::Tasks _tasks{_engine};
};

}  // namespace content
