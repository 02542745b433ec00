// The files of content delivery in the folder "vgas_cache": each resource under its id, with a meta file next
// to it, and the list of CDNs. Resources are read and written in the background, in the order of the calls.
// Failures are reported, and never thrown as exceptions.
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
  // Also starts to delete expired files.
  CacheController(engine::Engine& engine, const base::Path& persistentFolder);

  // An id is invalid if it is empty, is "coord", ends in ".vdm" or leaves the folder. This is reported.
  bool IsResourceCached(const std::string& id) const { return ProvideResourcePath(id).has_value(); }
  bool IsCachingResource(const std::string& id) const { return _beingWritten.contains(id); }
  std::optional<base::Path> ProvideResourcePath(const std::string& id) const;
  ResourcePaths ProvideResourcePaths(const ResourceIds& ids, ResourceIds* failed = nullptr) const;
  std::optional<CachedResourceMeta> GetCachedResourceMeta(const std::string& id) const;

  // Both functions call `whenDone` once. A file that is missing, or that can't be read within the time limit,
  // is null or not in the dictionary. If `timeoutSeconds` is 0, there is no limit.
  void ProvideResourceAsBytesArray(const std::string& id, float timeoutSeconds,
                                   std::function<void(SharedBytes)> whenDone);
  void ProvideResourcesAsDictionary(const ResourceIds& ids, float timeoutSeconds,
                                    std::function<void(ResourceBytes)> whenDone);

  // Does nothing if the resource is already being written. The last access in the meta file is set to the
  // current time.
  void CacheResource(const std::string& id, SharedBytes bytes, CachedResourceMeta meta);
  void UpdateLastAccessTime(const std::string& id);
  // Does nothing if there is no meta file.
  void UpdateResourceExpirationSeconds(const std::string& id, int seconds);
  void ClearCachedResource(const std::string& id);

  void CacheCoord(const std::string& text) const;
  std::optional<std::string> GetCoordsContent() const;
  void ClearCoordsContent() const;

 private:
  std::optional<base::Path> PathOf(const std::string& id) const;
  // `change` returns whether the meta file must be written.
  void ChangeMeta(const std::string& id, std::function<bool(std::optional<CachedResourceMeta>&)> change);
  std::string Now() const;

  engine::Engine& _engine;
  const base::Path _folder;
  std::set<std::string> _beingWritten;
  std::set<std::string> _clearedMeanwhile;  // resources that were cleared while they were being written
  core::Tasks _tasks{_engine};
};

}  // namespace content
