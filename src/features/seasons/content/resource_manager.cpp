#include "features/seasons/content/resource_manager.h"

#include <algorithm>

#include "base/vdr/vdr_check.h"
#include "core/saves/data_provider.h"
#include "features/seasons/content/download_failures.h"
#include "features/seasons/host.h"
#include "features/seasons/rules/live_ops_time.h"

template <>
struct core::JsonRecord<content::CdnList> {
  using T = content::CdnList;
  static constexpr std::tuple Fields{JsonField{"CdnHash", &T::CdnHash}, JsonField{"Cdn", &T::Cdn},
                                     JsonField{"CdnIndex", &T::CdnIndex}};
};

namespace seasons {

namespace {
constexpr std::string_view CdnListKey = "LiveOpsResourceManager.Data";
// The banner is downloaded first, because it can be shown before the other packs are complete.
constexpr LiveOpsResourceType DownloadOrder[]{LiveOpsResourceType::Banner, LiveOpsResourceType::ResourcePack,
                                              LiveOpsResourceType::Localization,
                                              LiveOpsResourceType::LevelsPack};
}  // namespace

LiveOpsResourceManager::LiveOpsResourceManager(Services services)
    : _services(std::move(services)),
      _cdnList(_services.Store.GetValue<content::CdnList>(CdnListKey)),
      _tasks(_services.Packs.Engine()) {}

// --- the queue

void LiveOpsResourceManager::DownloadDependencies(const std::vector<LiveOpsEventConfig>& events) {
  for (const LiveOpsEventConfig& event : events) {
    const bool isFirst = &event == &events.front();
    RequestPacks(event, isFirst ? QueuePosition::Front : QueuePosition::Back);
  }
}

void LiveOpsResourceManager::RequestPacks(const LiveOpsEventConfig& event, QueuePosition position) {
  const std::vector<LiveOpsResourceType> usableTypes = FindUsableTypes(event);
  const bool isPlayableWithoutDownload = usableTypes.size() == std::size(DownloadOrder);
  const auto eventDownload =
      std::make_shared<EventToDownload>(EventToDownload{.Tag = {event.analytics_id, event.id},
                                                        .Packages = FindOutdatedPacks(event),
                                                        .IsUpdate = isPlayableWithoutDownload});
  for (const LiveOpsResourceType type : usableTypes) PackageDownloaded.Invoke(event.id, type);
  if (eventDownload->Packages.empty()) return;
  std::erase_if(_queue, [&event](const auto& queuedEvent) { return queuedEvent->Tag.Id == event.id; });
  _queue.insert(position == QueuePosition::Front ? _queue.begin() : _queue.end(), eventDownload);
  StartDownload();
}

std::string LiveOpsResourceManager::GetStoredVersion(PackId pack) const {
  const std::string version = Packs().GetResourceVersion(pack).value_or("");
  const bool isValid = ParseVersion(version).has_value();
  return isValid ? version : "";
}

std::vector<LiveOpsResourceType> LiveOpsResourceManager::FindUsableTypes(
    const LiveOpsEventConfig& event) const {
  std::vector<LiveOpsResourceType> usableTypes;
  for (const LiveOpsResourceType type : DownloadOrder) {
    const bool needsPack = event.GetPack(type).has_value();
    if (!needsPack || !GetStoredVersion(event.GetPackId(type)).empty()) usableTypes.push_back(type);
  }
  return usableTypes;
}

std::deque<LiveOpsResourceManager::PackageData> LiveOpsResourceManager::FindOutdatedPacks(
    const LiveOpsEventConfig& event) const {
  std::deque<PackageData> outdatedPacks;
  for (const LiveOpsResourceType type : DownloadOrder) {
    const auto& pack = event.GetPack(type);
    if (!pack) continue;
    const std::string storedVersion = GetStoredVersion(event.GetPackId(type));
    const bool isStored = !storedVersion.empty();
    constexpr int NewVersionIsLater = 1;
    const bool isOutdated = TimeVersionCompare(storedVersion, pack->updated_at) == NewVersionIsLater;
    if (isOutdated)
      outdatedPacks.push_back({.Id = event.GetPackId(type), .RequiredResource = *pack, .IsUpdate = isStored});
  }
  return outdatedPacks;
}

void LiveOpsResourceManager::StartDownloadOnNewSession() {
  for (const auto& event : _queue) ResetFailures(*event);
  StartDownload();
}

void LiveOpsResourceManager::ResetFailures(EventToDownload& event) {
  event.IsFailed = false;
  for (PackageData& pack : event.Packages) pack.Tries = 0;
}

void LiveOpsResourceManager::DownloadFirst(int eventId) {
  const auto event =
      std::ranges::find(_queue, eventId, [](const auto& queuedEvent) { return queuedEvent->Tag.Id; });
  if (event == _queue.end()) return;
  ResetFailures(**event);
  std::rotate(_queue.begin(), event, event + 1);
  StartDownload();
}

void LiveOpsResourceManager::ClearDownloadQueue() {
  _queue.clear();
  _isCdnListRefreshed = false;
}

std::shared_ptr<LiveOpsResourceManager::EventToDownload> LiveOpsResourceManager::FindNextEvent() const {
  const auto next = std::ranges::find(_queue, false, &EventToDownload::IsFailed);
  return next == _queue.end() ? nullptr : *next;
}

// --- download of one pack

void LiveOpsResourceManager::StartDownload() {
  if (_isLoading) return;
  _retryRoutine.Stop();
  _current = FindNextEvent();
  if (!_current) return;
  if (!_current->StartDownloadTime) _current->StartDownloadTime = LiveOpsTimeManager::Now();
  if (IsAlreadyDownloaded(_current->Packages.front())) return CompletePack();
  _isLoading = true;
  _isNoDiskSpace = false;
  const bool isOnline = _services.BackendApi.IsInternetConnection();
  if (!isOnline) return OnDownloadFailed(core::NetworkFallbackData());
  if (_isCdnListRefreshed)
    DownloadPack();
  else
    RefreshCdnList();
}

bool LiveOpsResourceManager::IsAlreadyDownloaded(const PackageData& pack) const {
  const std::string& version = pack.RequiredResource.updated_at;
  return Packs().GetResourceVersion(pack.Id) == version ||
         (pack.IsUpdate && Packs().IsUpdateStored(pack.Id, version));
}

void LiveOpsResourceManager::RefreshCdnList() {
  _services.BackendApi.RequestCdn(
      _cdnList.CdnHash, [this](const core::IFallbackData& failure) { OnDownloadFailed(failure); },
      [this](std::optional<std::vector<std::string>> cdns, std::string hash) {
        if (cdns) _cdnList.Replace(*std::move(cdns), std::move(hash));
        SaveCdnList();
        _isCdnListRefreshed = true;
        _isLoading = false;
        StartDownload();
      });
}

void LiveOpsResourceManager::DownloadPack() {
  const std::optional<std::string> cdn = CdnUrl();
  if (!cdn) {
    const std::runtime_error noCdnUrl("[liveops] no cdn url");
    return OnDownloadFailed(core::ExceptionFallbackData(std::make_exception_ptr(noCdnUrl)));
  }
  PackageData& pack = _current->Packages.front();
  const bool hasEnoughSpace = pack.RequiredResource.size < _services.Storage.GetAvailableSpace();
  if (!hasEnoughSpace) return OnStorageFull();
  pack.StartDownloadTime = LiveOpsTimeManager::Now();
  const std::string url = content::JoinAddress(*cdn, pack.RequiredResource.url);
  _services.BackendApi.RequestResource(
      url, [this, url](content::WebRequestResponse response) { OnPackReceived(url, std::move(response)); });
}

void LiveOpsResourceManager::OnPackReceived(const std::string& url, content::WebRequestResponse response) {
  const PackageData& pack = _current->Packages.front();
  if (!response.Success) return OnServerFailure(url, response);
  enum class Result { Written, Damaged, NotWritten };
  const auto bytes = std::make_shared<const base::Bytes>(std::move(response.Bytes));
  const base::Path file = Packs().GetDownloadPath(pack.Id, pack.RequiredResource.updated_at);
  const auto checkAndWritePack = [file, bytes] {
    if (!base::IsIntactPackage(base::OpenPackageBytes(*bytes))) return Result::Damaged;
    return base::WriteFileSafely(file, *bytes) ? Result::Written : Result::NotWritten;
  };
  const auto onDone = [this, url, response](Result result) {
    if (result == Result::Damaged) return OnServerFailure(url, response);
    if (result == Result::NotWritten) return OnStorageFull();
    OnPackWritten();
  };
  _tasks.RunInBackground(checkAndWritePack, onDone);
}

void LiveOpsResourceManager::OnServerFailure(const std::string& url,
                                             const content::WebRequestResponse& response) {
  const PackageData& pack = _current->Packages.front();
  const bool isOnline = _services.BackendApi.IsInternetConnection();
  if (isOnline) {
    _cdnList.SelectNextCdn();
    SaveCdnList();
  }
  const core::ServerFallbackData serverFailure = CreateServerFailure(url, response, pack.StartDownloadTime);
  PackageFallbackData packFailure;
  packFailure.InternalFallBackData = serverFailure;
  packFailure.Time1s = serverFailure.Time1s;
  packFailure.Id = pack.Id.ToString();
  OnDownloadFailed(packFailure);
}

void LiveOpsResourceManager::OnPackWritten() {
  const PackageData& pack = _current->Packages.front();
  const bool isStored = Packs().StoreDownloadedPack(pack.Id, pack.RequiredResource.updated_at, pack.IsUpdate);
  if (!isStored) return OnStorageFull();
  const int packSeconds = LiveOpsTimeManager::GetTime1s(pack.StartDownloadTime);
  LiveOpsAnalytics::ReportPackDownloaded(_current->Tag, packSeconds, _services.Storage.GetAvailableSpace(),
                                         pack.RequiredResource.url, pack.Id.Type, pack.IsUpdate);
  CompletePack();
}

void LiveOpsResourceManager::CompletePack() {
  const std::shared_ptr<EventToDownload> event = _current;
  const PackageData pack = event->Packages.front();
  event->Packages.pop_front();
  const bool isEventComplete = event->Packages.empty();
  if (isEventComplete) std::erase(_queue, event);
  _isLoading = false;
  if (!pack.IsUpdate) PackageDownloaded.Invoke(event->Tag.Id, pack.Id.Type);
  if (isEventComplete && !event->IsUpdate) {
    const int eventSeconds = LiveOpsTimeManager::GetTime1s(*event->StartDownloadTime);
    LiveOpsAnalytics::ReportDownloadFinished(event->Tag, eventSeconds, _services.Storage.GetAvailableSpace());
  }
  StartDownload();
}

// --- failures

void LiveOpsResourceManager::OnStorageFull() {
  _isNoDiskSpace = true;
  core::StorageFallbackData failure;
  failure.AvailableSpace = _services.Storage.GetAvailableSpace();
  failure.RequiredStorageSpace = _current->Packages.front().RequiredResource.size;
  OnDownloadFailed(failure);
}

void LiveOpsResourceManager::OnDownloadFailed(const core::IFallbackData& failure) {
  _isLoading = false;
  ReportFailure(_current->Tag, failure);
  int& countedFailures = _current->Packages.front().Tries;
  const int previousFailures = countedFailures;
  if (!CanPlayerFix(failure)) ++countedFailures;
  _current->IsFailed = previousFailures >= MaxRetries;
  const bool isStillNext = _current == FindNextEvent();
  if (!isStillNext) return StartDownload();
  _retryRoutine = _tasks.Start(RetryLater(previousFailures, [this] { StartDownload(); }));
}

void LiveOpsResourceManager::SaveCdnList() {
  _services.Store.SetValue(CdnListKey, _cdnList);
}

}  // namespace seasons
