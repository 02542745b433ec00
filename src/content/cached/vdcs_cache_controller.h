// The files of a VDCSContentProvider. Writing, checking and deleting happen in the background, in the order
// in which they were asked for, so a deletion never hits a later download.
#pragma once

#include <memory>

#include "content/cached/cached_content_provider.h"

namespace engine {
class ContentPackage;
}

namespace content {

// An open package, which closes when the last holder lets go.
using Bundle = std::shared_ptr<engine::ContentPackage>;
Bundle LoadBundle(engine::Engine& engine, const base::Path& file);  // none when it is no package
Bundle LoadBundle(engine::Engine& engine, std::string name, base::Bytes content);

class VDCSCacheController {
 public:
  VDCSCacheController(engine::Engine& engine, core::FileBinaryDataProvider files)
      : _engine(engine), _set(engine, std::move(files)), _tasks(engine) {}

  // None for a path that leaves the cache.
  std::optional<base::Path> GetContentAbsolutePath(const std::string& path) const {
    return _set.GetContentPath(path);
  }
  static bool FileExists(const base::Path& file);
  bool ContentCached(const std::string& path) const;  // it is in the set, and its file is there
  Bundle GetContent(const std::string& path) const;

  void MarkContentCached(const std::string& path);  // if its file is there
  void RemoveCachedContentPath(const std::string& path) { _set.RemoveContent(path); }
  void InvalidateCachedFile(const std::string& path);  // it counts as not cached at once

  // What has another checksum than `crc` never takes the place of the path's file; 0 is no check.
  void CacheContent(const std::string& path, std::shared_ptr<const base::Bytes> data, std::uint32_t crc);
  // The same for a download that lies at DownloadPath. Calls back in a later frame.
  base::Path DownloadPath(const std::string& path) const;
  void CacheDownload(const std::string& path, std::uint32_t crc, std::function<void(bool isCached)> whenDone);

 private:
  engine::Engine& _engine;
  CachedContentProvider _set;
  core::Tasks _tasks;
};

}  // namespace content
