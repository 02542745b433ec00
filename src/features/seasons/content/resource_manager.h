// Fetches the packs that events need, one at a time and the current event's first. Each passes the same
// steps: a connection, the list of CDNs, room on the disk, the download, the file.
//
// What the player can mend is tried again without end; for anything else an event is given up after five
// tries, until the next session or until the player wants to see it.
#pragma once

#include <deque>

#include "content/packages/fail_over.h"
#include "core/scene/tasks.h"
#include "features/seasons/content/backend_api.h"
#include "features/seasons/content/pack_store.h"
#include "features/seasons/content/storage_info_provider.h"

namespace seasons {

class LiveOpsResourceManager {
 public:
  struct Services {
    core::IDataProvider& Store;
    LiveOpsSubControllerBackendApi& BackendApi;
    LiveOpsPackStore& Packs;
    const IStorageInfoProvider& Storage;
  };
  explicit LiveOpsResourceManager(Services services);

  // A pack of this event can be used, perhaps in an older version. For those on the disk it is raised inside
  // DownloadDependencies.
  base::Signal<int, LiveOpsResourceType> PackageDownloaded;

  void DownloadDependencies(const std::vector<LiveOpsEventConfig>& events);
  void StartDownloadOnNewSession();
  // What this event still needs comes at once and before all else, even after it was given up.
  void DownloadFirst(int eventId);
  void ClearDownloadQueue();

  LiveOpsPackStore& Packs() const { return _services.Packs; }
  std::optional<std::string> CdnUrl() const { return _cdns.Current(); }
  bool IsNoDiskSpace() const { return _isNoDiskSpace; }

 private:
  struct PackageData {
    PackId Id;
    LiveOpsConfigResource RequiredResource;
    bool IsUpdate = false;  // an older version is on the disk
    int Tries = 0;
    core::LocalTime StartDownloadTime;
  };
  struct EventToDownload {
    EventTag Tag;
    std::deque<PackageData> Packages;  // still to fetch
    bool IsUpdate = false;             // it can run on what is there
    bool IsFailed = false;
    std::optional<core::LocalTime> StartDownloadTime;
  };

  void Queue(const LiveOpsEventConfig& event, bool isFirst);
  static void ForgetFailures(EventToDownload& event);
  void StartDownload();
  void RefreshCdnList();
  void DownloadPack();
  void OnPackAnswered(const std::string& url, content::WebRequestResponse response);
  void OnPackWritten();
  void FailForServer(const std::string& url, const content::WebRequestResponse& response);
  void FailForStorage();
  void Fail(const core::IFallbackData& failure);
  std::shared_ptr<EventToDownload> NextEvent() const;  // none when all have come or were given up
  void SaveCdnList();

  Services _services;
  content::CdnList _cdns;
  bool _isCdnListRefreshed = false;
  std::deque<std::shared_ptr<EventToDownload>> _queue;
  std::shared_ptr<EventToDownload> _current;  // its running step ends also when the queue is cleared
  bool _isLoading = false;
  bool _isNoDiskSpace = false;
  engine::RoutineHandle _retry;
  core::Tasks _tasks;
};

}  // namespace seasons
