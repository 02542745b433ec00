// Bundles by their relative path: from the disk cache, or from the first of the caller's CDNs that has a
// sound one. All who ask for a path at the same time share one download.
//
//   VDCSContentProvider pictures(services, FileDataType::OpsContent, "awards");
//   pictures.RequestContent({.Path = entry.res + "/thumbnail",
//                            .Crc = entry.crc,
//                            .Cdns = catalogue.cdn,
//                            .OnSuccess = [this](const Bundle& bundle) { … },
//                            .OnFailed = [this] { … }});
//
// A request can't be cancelled. Its callbacks may come inside the call. What the disk can't take is answered
// from memory.
#pragma once

#include <map>

#include "content/application.h"
#include "content/cached/vdcs_cache_controller.h"
#include "content/network/network.h"

namespace content {

struct VDCSContentRequest {
  std::string Path;
  // Of those who join a download, only the callbacks and CacheAvailable count.
  std::uint32_t Crc = 0;          // 0: no check
  std::vector<std::string> Cdns;  // the path follows each as it is, without a slash between
  std::function<void(std::uint64_t requestId)> OnRegister;
  std::function<void(const Bundle&)> OnSuccess;  // without one the file is only cached
  std::function<void()> OnFailed;
  std::function<void()> OnCached;  // after a download; the file may still be being written
  int Priority = 0;
  bool CacheAvailable = true;
  bool InternetCheck = true;
  float TimeOutSeconds = 0;      // at each CDN; 0: none
  bool AllowsLocalFile = false;  // the CDN is a folder of shipped files, and no server named it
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

  void RequestContent(VDCSContentRequest request);
  bool ContentCached(const std::string& path) const { return CacheController.ContentCached(path); }
  // For a bundle that turned out to be of no use.
  void InvalidateContent(const std::string& path) { CacheController.InvalidateCachedFile(path); }

  VDCSCacheController CacheController;

 private:
  struct Download {
    std::vector<VDCSContentRequest> requests;  // the first one says how
    std::size_t cdnIndex = 0;
    bool isInMemory = false;
    ENetwork::Id networkRequestId = 0;

    bool IsSilent() const;
    bool AnyRequestUsesCache() const;
  };

  void RequestFromServer(const std::string& path);
  bool PrepareFile(const std::string& path);  // false: it is kept in memory
  void OnRequestFailed(const std::string& path, ENetworkRequestFailedReason reason);
  void OnFileArrived(const std::string& path);
  void OnBodyArrived(const std::string& path, base::Bytes body);
  void OnChecked(const std::string& path, bool isCached, const std::function<Bundle()>& load);
  void TryNextCdn(const std::string& path);
  void End(const std::string& path, const Bundle& bundle);

  Services _services;
  std::map<std::string, Download> _downloads;  // by path
  std::uint64_t _requestsCreated = 0;
  bool _canWriteFiles = true;
  core::Tasks _tasks{_services.engine};
};

}  // namespace content
