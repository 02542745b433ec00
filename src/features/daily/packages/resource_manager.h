// Keeps the list of months and their packages up to date. One run asks for the CDNs, then for the list, then
// for every package that is missing or old, the present month's first; a run that fails is tried again.
#pragma once

#include "features/daily/packages/month_downloader.h"
#include "features/daily/packages/vdr_resource_manager.h"

namespace daily {

class DailyChallengeResourceManager {
 public:
  static constexpr std::string_view DataKey = "DailyChallengeResourceManager.Data";
  static constexpr std::string_view CupsMigrationKey =
      "DailyChallengeResourceManager.FromVdrToAssetBundlesCupsMigration";

  struct Services {
    engine::Engine& Engine;
    const DailyChallengeSettings& Settings;
    core::IDataProvider& Store;
    DailyChallengeDataController& Progress;
    DailyChallengeCacheManager& Cache;
    DailyChallengeBackendApi& Backend;
  };
  explicit DailyChallengeResourceManager(Services services);

  void DownloadContent();  // unless a run is going on
  void DownloadContentNextFrame();
  void OnSessionStarted();
  // Staged, and applied by the next run. Nothing during a run, or once one has failed.
  void ForceUpdateContentForMonth(base::DateTime date);

  const ResourceManagerData& Data() const { return _data; }
  const DailyChallengeContent* GetContentByDate(std::string_view monthKey) const;
  const DailyChallengeContent* GetContentByDate(base::DateTime date) const;
  bool ContentExists(std::string_view monthKey) const { return GetContentByDate(monthKey); }
  std::optional<base::Bytes> GetResourceBytes(base::DateTime date, std::string_view assetName) const;
  std::string GetResourceString(base::DateTime date, std::string_view assetName) const;

  // That the device's date is wrong, when the server is in another month; else that something is.
  DailyChallengeVardPopupData DefineErrorPopupData() const;
  const std::optional<DailyChallengeVardPopupData>& LastErrorPopupData() const { return _lastErrorPopupData; }

  base::Signal<> OnContentUpdated;  // the list was confirmed or replaced
  base::Signal<const DailyChallengeVardPopupData&, const core::IFallbackData*> OnDownloadError;
  base::Signal<const std::string&>& OnVdrDownloaded() { return _downloader.Downloaded; }
  base::Signal<const std::string&, float>& OnVdrDownloadProgressChanged() {
    return _downloader.ProgressChanged;
  }

 private:
  struct Range {
    std::string from, to;
  };
  void OnCdnResult(const Range& range, std::optional<std::vector<std::string>> cdns, const std::string& hash);
  void OnContentResult(std::optional<std::vector<DailyChallengeContent>> months, const std::string& hash);
  void SortContent();
  void DownloadPackages(std::size_t next, bool hasLastFailed);
  void OnError(const Failure& failure);
  void OnFallback(const Failure& failure);
  void Retry();
  engine::Routine PollServerTime();

  Services _services;
  ResourceManagerData _data;
  bool _isDownloading = false;
  int _attempts = 0;  // retries since the start
  engine::RoutineHandle _retry;
  engine::RoutineHandle _poller;
  std::optional<ServerTime> _serverTime;
  std::optional<DailyChallengeVardPopupData> _lastErrorPopupData;
  MonthDownloader _downloader;
  base::Scope _scope;
  core::Tasks _tasks;
};

}  // namespace daily
