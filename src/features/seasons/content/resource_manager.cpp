/*
 * Downloads the packs of queued events one at a time. StartDownload picks the first event that
 * isn't marked as failed, and the outcome comes back through OnPackStored or OnDownloadFailed.
 * Both lead to StartDownload again, at once or after a wait. The event is chosen anew for each
 * pack, so a change of the queue takes effect as soon as the pack in progress is done. While
 * _current is set, no second download can start, so code that wants to continue must reset it
 * first.
 */
#include "features/seasons/content/resource_manager.h"

#include <algorithm>

#include "features/seasons/content/download_failures.h"
#include "features/seasons/host.h"
#include "features/seasons/rules/live_ops_time.h"

namespace seasons {

namespace {
// The banner is downloaded first, because it can be shown before the other packs are complete.
constexpr LiveOpsResourceType DownloadOrder[]{LiveOpsResourceType::Banner, LiveOpsResourceType::ResourcePack,
                                              LiveOpsResourceType::Localization,
                                              LiveOpsResourceType::LevelsPack};
}  // namespace

// The callbacks are bound to this object's address, so it must stay where it was created.
// _services has to be initialized before _tasks, which reads the engine from it.
LiveOpsResourceManager::LiveOpsResourceManager(PackDownloader::Services services)
    : _services(services),
      _downloader(services, std::bind_front(&LiveOpsResourceManager::OnPackStored, this),
                  std::bind_front(&LiveOpsResourceManager::OnDownloadFailed, this)),
      _tasks(_services.Packs.Engine()) {}

// --- the queue

void LiveOpsResourceManager::DownloadDependencies(const std::vector<LiveOpsEventConfig>& events) {
  // An empty list never reaches front(). The first event may already be downloading while the
  // others are being queued behind it.
  for (const LiveOpsEventConfig& event : events) {
    const bool isFirst = &event == &events.front();
    RequestPacks(event, isFirst ? QueuePosition::Front : QueuePosition::Back);
  }
}

void LiveOpsResourceManager::RequestPacks(const LiveOpsEventConfig& event, QueuePosition position) {
  const std::vector<LiveOpsResourceType> usableTypes = FindUsableTypes(event);
  // Types that the event doesn't need count as usable too. If only the localization is missing,
  // three of the four types are usable, so the download isn't an update and its end is reported.
  const bool isPlayableWithoutDownload = usableTypes.size() == std::size(DownloadOrder);
  const auto eventDownload =
      std::make_shared<EventToDownload>(EventToDownload{.Tag = {event.analytics_id, event.id},
                                                        .Packages = FindOutdatedPacks(event),
                                                        .IsUpdate = isPlayableWithoutDownload});
  for (const LiveOpsResourceType type : usableTypes) PackageDownloaded.Invoke(event.id, type);
  if (eventDownload->Packages.empty()) return;
  // Replaces an older entry of the same event, along with its failures. If that entry is being
  // downloaded, _current keeps it alive. The new entry then completes the same version of the pack
  // without downloading it twice.
  std::erase_if(_queue, [&event](const auto& queuedEvent) { return queuedEvent->Tag.Id == event.id; });
  _queue.insert(position == QueuePosition::Front ? _queue.begin() : _queue.end(), eventDownload);
  StartDownload();
}

std::string LiveOpsResourceManager::GetStoredVersion(PackId pack) const {
  const std::string version = Packs().GetResourceVersion(pack).value_or("");
  // A version that can't be parsed is treated like a missing pack, so the pack doesn't count as
  // usable.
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

std::deque<PackageData> LiveOpsResourceManager::FindOutdatedPacks(const LiveOpsEventConfig& event) const {
  std::deque<PackageData> outdatedPacks;
  for (const LiveOpsResourceType type : DownloadOrder) {
    const auto& pack = event.GetPack(type);
    if (!pack) continue;
    const std::string storedVersion = GetStoredVersion(event.GetPackId(type));
    const bool isStored = !storedVersion.empty();
    constexpr int NewVersionIsLater = 1;
    // Only a result of 1 leads to a download, so a stored version that is the same or later is
    // kept.
    const bool isOutdated = TimeVersionCompare(storedVersion, pack->updated_at) == NewVersionIsLater;
    if (isOutdated)
      outdatedPacks.push_back({.Id = event.GetPackId(type), .RequiredResource = *pack, .IsUpdate = isStored});
  }
  return outdatedPacks;
}

void LiveOpsResourceManager::StartDownloadOnNewSession() {
  // Brings skipped events back into the selection. If a retry is waiting, StartDownload stops it
  // and tries at once.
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
  // Keeps the order of the other events: choosing C from A, B, C gives C, A, B. A pack in progress
  // isn't interrupted, and this event follows it.
  std::rotate(_queue.begin(), event, event + 1);
  StartDownload();
}

void LiveOpsResourceManager::ClearDownloadQueue() {
  // A pack in progress still completes, because _current holds its event, but the event's
  // remaining packs are dropped with the queue.
  _queue.clear();
  _isCdnListRefreshed = false;
}

std::shared_ptr<LiveOpsResourceManager::EventToDownload> LiveOpsResourceManager::FindNextEvent() const {
  const auto next = std::ranges::find(_queue, false, &EventToDownload::IsFailed);
  return next == _queue.end() ? nullptr : *next;
}

// --- download of one pack

void LiveOpsResourceManager::StartDownload() {
  if (_current) return;
  _retryRoutine.Stop();
  _current = FindNextEvent();
  if (!_current) return;
  // Set once per event, so the reported duration covers all its packs and the waits between
  // attempts.
  if (!_current->StartDownloadTime) _current->StartDownloadTime = LiveOpsTimeManager::Now();
  if (IsAlreadyDownloaded(_current->Packages.front())) return CompletePack();
  _isNoDiskSpace = false;
  const bool isOnline = _services.BackendApi.IsInternetConnection();
  // Takes the same path as a failed download, which releases _current and arranges the retry.
  if (!isOnline) return OnDownloadFailed(core::NetworkFallbackData());
  if (_isCdnListRefreshed) return _downloader.Download(_current->Packages.front());
  // _current stays set during the refresh, so other calls of StartDownload return immediately.
  _downloader.RefreshCdnList([this] {
    _isCdnListRefreshed = true;
    _current = nullptr;  // choose again, because the queue may have changed
    StartDownload();
  });
}

bool LiveOpsResourceManager::IsAlreadyDownloaded(const PackageData& pack) const {
  const std::string& version = pack.RequiredResource.updated_at;
  return Packs().GetResourceVersion(pack.Id) == version ||
         (pack.IsUpdate && Packs().IsUpdateStored(pack.Id, version));
}

void LiveOpsResourceManager::OnPackStored(int downloadSeconds) {
  // This reference points into the event's list. CompletePack removes the element, so the report
  // must come first.
  const PackageData& pack = _current->Packages.front();
  LiveOpsAnalytics::ReportPackDownloaded(_current->Tag, downloadSeconds,
                                         _services.Storage.GetAvailableSpace(), pack.RequiredResource.url,
                                         pack.Id.Type, pack.IsUpdate);
  CompletePack();
}

void LiveOpsResourceManager::CompletePack() {
  // _current and the queue are updated before the signal is raised, because a subscriber may start
  // the next download, for example with DownloadFirst. The call at the end then finds _current set
  // and returns.
  const std::shared_ptr<EventToDownload> event = std::exchange(_current, nullptr);
  const PackageData pack = event->Packages.front();
  event->Packages.pop_front();
  const bool isEventComplete = event->Packages.empty();
  if (isEventComplete) std::erase(_queue, event);
  // For an update, RequestPacks has already raised the signal when it found the older version.
  if (!pack.IsUpdate) PackageDownloaded.Invoke(event->Tag.Id, pack.Id.Type);
  if (isEventComplete && !event->IsUpdate) {
    const int eventSeconds = LiveOpsTimeManager::GetTime1s(*event->StartDownloadTime);
    LiveOpsAnalytics::ReportDownloadFinished(event->Tag, eventSeconds, _services.Storage.GetAvailableSpace());
  }
  StartDownload();
}

void LiveOpsResourceManager::OnDownloadFailed(const core::IFallbackData& failure) {
  const std::shared_ptr<EventToDownload> event = std::exchange(_current, nullptr);
  _isNoDiskSpace = dynamic_cast<const core::StorageFallbackData*>(&failure) != nullptr;
  ReportPackFailure(event->Tag, failure);
  int& countedFailures = event->Packages.front().Tries;
  // Taken before counting, so RetryLater receives 0 after the first failure. Failures that the
  // player can fix don't raise the count.
  const int previousFailures = countedFailures;
  if (!CanPlayerFix(failure)) ++countedFailures;
  event->IsFailed = previousFailures >= MaxRetries;
  // False if the event has just been skipped, or if the queue was changed or cleared during the
  // download. The next event then starts without a wait.
  const bool isStillNext = event == FindNextEvent();
  if (!isStillNext) return StartDownload();
  _retryRoutine = _tasks.Start(RetryLater(previousFailures, [this] { StartDownload(); }));
}

}  // namespace seasons
