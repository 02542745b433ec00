// Downloads packs one at a time, and adds them to the pack store. If a server doesn't send an intact pack
// although the device is online, the next download uses another server (CDN).
#pragma once

#include "content/packages/fail_over.h"
#include "core/scene/tasks.h"
#include "features/seasons/content/backend_api.h"
#include "features/seasons/content/pack_store.h"

namespace seasons {

class IStorageInfoProvider;

struct PackageData {
  PackId Id;
  LiveOpsConfigResource RequiredResource;
  bool IsUpdate = false;  // an older version is on the device
  int Tries = 0;          // failures that the player can't fix; not used by PackDownloader itself
  core::LocalTime StartDownloadTime;
};

class PackDownloader {
 public:
  struct Services {
    core::IDataProvider& Store;
    LiveOpsSubControllerBackendApi& BackendApi;
    LiveOpsPackStore& Packs;
    const IStorageInfoProvider& Storage;
  };
  using OnFailure = LiveOpsSubControllerBackendApi::OnError;
  // `onStored` receives the duration of the download in seconds.
  PackDownloader(Services services, std::function<void(int seconds)> onStored, OnFailure onFailure);

  std::optional<std::string> CdnUrl() const { return _cdnList.Current(); }
  // Requests the current list of servers. Calls `onDone`, or the constructor's `onFailure`.
  void RefreshCdnList(std::function<void()> onDone);
  // Calls one of the constructor's callbacks when it has finished. Don't start another download before that.
  void Download(PackageData pack);

 private:
  void OnReceived(content::WebRequestResponse response);
  void OnWritten();
  void OnServerFailure(const content::WebRequestResponse& response);
  void OnStorageFull();
  void SaveCdnList();

  Services _services;
  std::function<void(int seconds)> _onStored;
  OnFailure _onFailure;
  content::CdnList _cdnList;
  PackageData _pack;
  std::string _url;
  core::Tasks _tasks;
};

}  // namespace seasons
