#include "features/events/chains/chain_module.h"

#include <algorithm>

#include "base/text.h"
#include "features/events/chains/chain_event.h"
#include "features/events/content/package_store.h"
#include "platform/services/vard_utils.h"

namespace events {

namespace {
bool IsListed(std::span<const MasterConfigEvent> configs, std::uint32_t eventId) {
  return std::ranges::any_of(configs, [&](const auto& config) { return config.Meta->EventId == eventId; });
}
}  // namespace

bool IsWonAhead(const ChainProgress& progress) {
  return progress.StartTime > LocalSeconds() &&
         CommonEventOnboardingController::WasLevelFinished(progress.OnboardingValue);
}

bool ChainModule::OnInitialize() {
  _common = OpenCommon();
  return HasOutdatedPackages();
}

bool ChainModule::HasOutdatedPackages() const {
  return _rules.KeepsPackagesOfOtherVersions ? Common().Version.empty() : Common().Version != Info().Version;
}

// --- files

DataFileSettings ChainModule::FileSettings(std::string name, std::string_view recordName) const {
  DataFileSettings settings{.Folder = SaveFolder(),
                            .Name = std::move(name),
                            .Subject = base::Format("{0}.{1}", _rules.RecordsNamespace, recordName),
                            .Module = Meta()};
  if (_rules.ChecksFreeSpace)
    settings.FreeBytes = [&utils = Framework().Game().Utils] { return utils.GetAvailableDiskMemoryBytes(); };
  return settings;
}

std::unique_ptr<DataFile<EventConfigData>> ChainModule::OpenConfig(std::uint32_t eventId) const {
  return OpenFile<EventConfigData>(base::Format("events/event_configs/{0}", eventId));
}

std::optional<ChainState> ChainModule::CachedState(std::uint32_t eventId) const {
  const auto& cached = Common().CachedEvents;
  const auto found = std::ranges::find(cached, eventId, &CachedEventPersistantData::EventId);
  return found == cached.end() ? std::nullopt : std::optional(found->State);
}

void ChainModule::CacheState(std::uint32_t eventId, ChainState state) {
  auto& cached = Common().CachedEvents;
  const auto found = std::ranges::find(cached, eventId, &CachedEventPersistantData::EventId);
  (found == cached.end() ? cached.emplace_back() : *found) = {eventId, state};
  SaveCommon();
}

std::vector<std::uint32_t> ChainModule::GetCachedEvents() const {
  std::vector<std::uint32_t> ids;
  for (const CachedEventPersistantData& cached : Common().CachedEvents)
    if (cached.State == ChainState::Active) ids.push_back(cached.EventId);
  return ids;
}

void ChainModule::DiscardPackages(const ChainPackagesData& packages) const {
  PackageStore& store = Framework().Packages();
  for (const PackagePersistantData& old : packages.Packages)
    store.RemovePackageUpdate({old.PackageType, old.PackageId, old.UpdatedAtUnix});
  store.Discard(packages.Current);
  store.Discard(packages.Update);
}

// --- listed events

// Creates or updates the events that the server lists. A listed event that lacks a package is neither created
// nor updated. If it already exists, it still counts as listed.
void ChainModule::SetEvents(std::span<const MasterConfigEvent> configs) {
  if (std::exchange(_isFirstSetEvents, false)) CleanUpAtStart(configs);
  for (const MasterConfigEvent& config : configs)
    if (HasAllPackages(config) && CachedState(config.Meta->EventId) != ChainState::Disappeared)
      CreateOrUpdateEvent(config);
  for (const auto& event : Instances())
    static_cast<ChainEvent&>(*event).SetListed(IsListed(configs, event->EventId()));
  for (const auto& event : Instances()) static_cast<ChainEvent&>(*event).DownloadPackages();
}

// `configs` is the cached list of events. It may lack an event that was running, for example because a newer
// list couldn't be saved. Such an event continues until the server has sent a new list.
void ChainModule::SetStoredEvents(std::span<const MasterConfigEvent> configs) {
  std::vector<MasterConfigEvent> all(configs.begin(), configs.end());
  for (const CachedEventPersistantData& cached : Common().CachedEvents) {
    if (cached.State >= ChainState::Disappeared || IsListed(configs, cached.EventId)) continue;
    const auto config = OpenConfig(cached.EventId)->Data().Config;
    if (config && config->Meta && !OpenProgress(cached.EventId)->Data().IsDisappearedFromConfig)
      all.push_back(*config);
  }
  SetEvents(all);
  for (const auto& event : Instances())
    if (!IsListed(configs, event->EventId())) static_cast<ChainEvent&>(*event).TryKeepForLater();
}

bool ChainModule::HasAllPackages(const MasterConfigEvent& config) const {
  const auto has = [&](EventPackageType type, std::string_view subject, std::string_view separator) {
    if (GetPackage(config.Packages, type)) return true;
    analytics::GameHandledException(
        Meta(), base::Format("package_{0}", base::NameOf(type)), ExceptionReason::no_data, subject,
        base::Format("event_id:{0}{1} package is null", config.Meta->EventId, separator));
    return false;
  };
  const bool hasBanner = has(EventPackageType::Banner, _rules.BannerSubject, ":");
  const bool hasResources = has(EventPackageType::Resources, _rules.ResourcesSubject, " -");
  return has(EventPackageType::Levels, "balance", " -") && hasBanner && hasResources;
}

// Deletes the data of events that are no longer listed, and outdated packages of listed events. Keeps an
// unlisted event if its start lies in the future only because the player has set the device clock back (see
// IsWonAhead).
void ChainModule::CleanUpAtStart(std::span<const MasterConfigEvent> listed) {
  for (const CachedEventPersistantData& cached : std::vector(Common().CachedEvents)) {
    const bool isListed = IsListed(listed, cached.EventId);
    if (cached.State >= ChainState::Disappeared || (isListed && !HasOutdatedPackages())) continue;
    const auto config = OpenConfig(cached.EventId)->Data().Config;
    if (!config || !config->Meta) continue;
    if (!isListed && IsWonAhead(OpenProgress(cached.EventId)->Data())) continue;
    const auto packages = OpenPackages(cached.EventId);
    DiscardPackages(packages->Data());
    if (isListed) {
      packages->Data().Packages.clear();
      packages->Data().Current.clear();
      packages->Data().Update.clear();
      packages->Save();
    } else {
      packages->Clear();
      RemoveUnlistedEvent(cached, *config);
    }
  }
  if (std::exchange(Common().Version, std::string(Info().Version)) != Info().Version) SaveCommon();
}

void ChainModule::RemoveUnlistedEvent(const CachedEventPersistantData& cached,
                                      const MasterConfigEvent& config) {
  const auto progress = OpenProgress(cached.EventId);
  const bool wasFinished = cached.State == ChainState::Finished;
  if (!wasFinished) {
    AnalyticsEventMeta meta = Meta();
    meta.AnalyticsId = config.Meta->AnalyticsId;
    meta.EventId = cached.EventId;
    meta.Segment = progress->Data().ContentSegment;
    analytics::EventStateChanged(meta, EventState::disappeared);
  }
  Framework().Game().AdapterLevels.ForgetLevels(cached.EventId);
  CacheState(cached.EventId, wasFinished ? ChainState::Disappeared : ChainState::DisappearedFromConfig);
  OpenConfig(cached.EventId)->Clear();
  progress->Clear();
}

void ChainModule::CreateOrUpdateEvent(const MasterConfigEvent& config) {
  const std::uint32_t id = config.Meta->EventId;
  if (CachedState(id).value_or(ChainState::DisappearedFromConfig) == ChainState::DisappearedFromConfig)
    CacheState(id, ChainState::New);
  const auto file = OpenConfig(id);
  if (auto& stored = file->Data().Config; !stored || !IsEquals(*stored, config)) {
    stored = config;
    file->Save();
  }
  if (const auto known = FindInstance(id)) return static_cast<ChainEvent&>(*known).MergeFromEvent(config);
  const auto event = CreateEventInstance(config);
  AddInstance(event);
  event->InitState();
}

void ChainModule::OnStateChanged(const ChainEvent& event) {
  if (event.State() >= ChainState::Disappeared) return RemoveInstance(event);
  CacheState(event.EventId(), event.State());
}

void ChainModule::StoreEnd(const ChainEvent& event) {
  CacheState(event.EventId(), event.State());
  OpenConfig(event.EventId())->Clear();
}

}  // namespace events
