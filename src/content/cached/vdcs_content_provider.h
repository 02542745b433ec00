// Provides packages (bundles) by their relative paths, from the cache or from the first CDN that has a valid
// one. Requests for the same path share one download.
//
//   VDCSContentProvider pictures(services, FileDataType::OpsContent, "awards");
//   pictures.RequestContent({.Path = entry.res + "/thumbnail",
//                            .Crc = entry.crc,
//                            .Cdns = catalogue.cdn,
//                            .OnSuccess = [this](const Bundle& bundle) { … },
//                            .OnFailed = [this] { … }});
//
// A request can't be cancelled. Its callbacks may be called before RequestContent() returns.
#pragma once

#include <map>

#include "content/application.h"
#include "content/cached/vdcs_cache_controller.h"
#include "content/network/network.h"

namespace content {

// If `Path` is already being downloaded, the request joins that download, and only its callbacks and
// `CacheAvailable` are used.
struct BundleRequest {
  std::string Path;
  std::uint32_t Crc = 0;          // 0 if the file isn't checked
  std::vector<std::string> Cdns;  // the path is appended directly, without a slash
  std::function<void(std::uint64_t requestId)> OnRegister;
  std::function<void(const Bundle&)> OnSuccess;  // if empty, the file is only cached
  std::function<void()> OnFailed;
  // Called after a download, possibly before the file has been written.
  std::function<void()> OnCached;
  int Priority = 0;
  bool CacheAvailable = true;
  bool InternetCheck = true;
  float TimeOutSeconds = 0;  // for each CDN; 0 means no limit
  // Only set this for files that were installed with the game. Otherwise, a server could make the game open
  // any local file.
  bool AllowsLocalFile = false;
};

class VDCSContentProvider {
 public:
  struct Services {
    engine::Engine& engine;
    const IApplication& application;
    ENetwork& network;
    const core::ApplicationFolders& folders;
  };
  VDCSContentProvider(Services services, core::FileDataType contentType, std::string_view subfolder);
  ~VDCSContentProvider();

  void RequestContent(BundleRequest request);
  bool ContentCached(const std::string& path) const { return CacheController.ContentCached(path); }
  // Deletes a cached package that can't be used.
  void InvalidateContent(const std::string& path) { CacheController.InvalidateCachedFile(path); }

  VDCSCacheController CacheController;

 private:
  struct Download;

  Services _services;
  std::map<std::string, std::unique_ptr<Download>> _downloads;  // by path
  std::uint64_t _requestsCreated = 0;
  bool _canWriteFiles = true;
  core::Tasks _tasks{_services.engine};
};

}  // namespace content
