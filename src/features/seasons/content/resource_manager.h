// Downloads the packs that events need, starting with those of the current event.
//
// If the device is offline or its storage is full, a download is retried until it succeeds. After five
// failures for other reasons, the event is skipped until the next session or until DownloadFirst is called.
#pragma once

#include <deque>

#include "features/seasons/content/pack_downloader.h"
#include "features/seasons/rules/live_ops_analytics.h"

namespace seasons {

class LiveOpsResourceManager {
 public:
  explicit LiveOpsResourceManager(PackDownloader::Services services);

  // Raised when an event's pack can be used, even if it is an older version.
  base::Signal<int, LiveOpsResourceType> PackageDownloaded;

  void DownloadDependencies(const std::vector<LiveOpsEventConfig>& events);
  void StartDownloadOnNewSession();
  // Downloads this event's missing packs before all others, even if the event was skipped after failures.
  void DownloadFirst(int eventId);
  void ClearDownloadQueue();

  LiveOpsPackStore& Packs() const { return _services.Packs; }
  std::optional<std::string> CdnUrl() const { return _downloader.CdnUrl(); }
  bool IsNoDiskSpace() const { return _isNoDiskSpace; }

 private:
  struct EventToDownload {
    EventTag Tag;
    std::deque<PackageData> Packages;  // not downloaded yet
    bool IsUpdate = false;             // the event can be played with the versions on the device
    bool IsFailed = false;
    std::optional<core::LocalTime> StartDownloadTime;
  };

  enum class QueuePosition { Front, Back };
  // Announces the packs that can already be used, and downloads those that are missing or outdated.
  void RequestPacks(const LiveOpsEventConfig& event, QueuePosition position);
  std::string GetStoredVersion(PackId pack) const;  // empty if the pack isn't on the device
  // Returns the types of packs for which the event doesn't have to wait, because it doesn't need them or
  // because some version of the pack is on the device.
  std::vector<LiveOpsResourceType> FindUsableTypes(const LiveOpsEventConfig& event) const;
  // Returns the packs that are missing or older than the event requires.
  std::deque<PackageData> FindOutdatedPacks(const LiveOpsEventConfig& event) const;
  static void ResetFailures(EventToDownload& event);
  void StartDownload();
  // Returns true if the required version of the pack is already on the device, for example because another
  // event uses the same pack. This includes updates that haven't replaced the old version yet.
  bool IsAlreadyDownloaded(const PackageData& pack) const;
  void OnPackStored(int downloadSeconds);
  void CompletePack();  // removes the pack from its event, and continues with the next one
  void OnDownloadFailed(const core::IFallbackData& failure);
  std::shared_ptr<EventToDownload> FindNextEvent() const;  // null if all events are complete or were skipped

  PackDownloader::Services _services;
  PackDownloader _downloader;
  bool _isCdnListRefreshed = false;
  std::deque<std::shared_ptr<EventToDownload>> _queue;
  // The event whose first pack is being downloaded, even if the queue has been cleared. Null between
  // downloads.
  std::shared_ptr<EventToDownload> _current;
  bool _isNoDiskSpace = false;
  engine::RoutineHandle _retryRoutine;
  core::Tasks _tasks;
};

}  // namespace seasons
