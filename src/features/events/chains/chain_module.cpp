#include "features/events/chains/chain_module.h"

#include <algorithm>

#include "base/text.h"
#include "features/events/chains/chain_event.h"
#include "platform/services/vard_utils.h"

namespace events {

namespace {
bool IsListed(std::span<const MasterConfigEvent> configs, std::uint32_t eventId) {
  return std::ranges::any_of(configs, [&](const auto& config) { return config.Meta->EventId == eventId; });
}
}  // namespace

bool WasClockSetBack(const ChainProgress& progress) {
  return progress.StartTime > LocalUnixTime() &&
         CommonEventOnboardingController::WasLevelFinished(progress.OnboardingValue);
}

bool ChainModule::HasOutdatedPackages() const {
  return _rules.KeepsPackagesOfOtherVersions ? SavedModuleData().Version.empty()
                                             : SavedModuleData().Version != Info().Version;
}

// --- files

DataFileSettings ChainModule::MakeFileSettings(std::string name, std::string_view recordName) const {
  DataFileSettings settings{.Folder = SaveFolder(),
                            .Name = std::move(name),
                            .Subject = base::Format("{0}.{1}", _rules.RecordsNamespace, recordName),
                            .Module = Meta(),
                            .EmptyFileReason = ExceptionReason::no_data,
                            .ParseErrorMessage = "parse result is null"};
  if (_rules.ChecksFreeSpace)
    settings.GetFreeBytes = [&utils = Framework().Game().Utils] {
      return utils.GetAvailableDiskMemoryBytes();
    };
  return settings;
}

std::unique_ptr<DataFile<EventConfigData>> ChainModule::OpenConfigFile(std::uint32_t eventId) const {
  return OpenFile<EventConfigData>(base::Format("events/event_configs/{0}", eventId));
}

std::optional<ChainState> ChainModule::FindSavedState(std::uint32_t eventId) const {
  const auto& savedEvents = SavedModuleData().CachedEvents;
  const auto savedEvent = std::ranges::find(savedEvents, eventId, &CachedEventPersistantData::EventId);
  return savedEvent == savedEvents.end() ? std::nullopt : std::optional(savedEvent->State);
}

void ChainModule::SaveEventState(std::uint32_t eventId, ChainState state) {
  auto& savedEvents = SavedModuleData().CachedEvents;
  const auto savedEvent = std::ranges::find(savedEvents, eventId, &CachedEventPersistantData::EventId);
  if (savedEvent == savedEvents.end())
    savedEvents.push_back({eventId, state});
  else
    savedEvent->State = state;
  SaveCommon();
}

std::vector<std::uint32_t> ChainModule::GetCachedEvents() const {
  std::vector<std::uint32_t> ids;
  for (const CachedEventPersistantData& savedEvent : SavedModuleData().CachedEvents)
    if (savedEvent.State == ChainState::Active) ids.push_back(savedEvent.EventId);
  return ids;
}

bool ChainModule::BeginFirstTutorial() {
  if (SavedModuleData().IsTutorialPopUpShown) return false;
  SavedModuleData().IsTutorialPopUpShown = true;
  SaveCommon();
  return true;
}

// --- listed events

// Creates or updates the events that the server lists. Skips an event if the list lacks one of its packages,
// but doesn't end it if it already exists.
void ChainModule::SetEvents(std::span<const MasterConfigEvent> configs) {
  if (_isFirstSetEvents) {
    _isFirstSetEvents = false;
    CleanUpAtStartup(configs);
  }
  for (const MasterConfigEvent& config : configs)
    if (HasAllPackages(config) && FindSavedState(config.Meta->EventId) != ChainState::Disappeared)
      CreateOrUpdateEvent(config);
  for (const auto& event : Events()) event->ContinueOrEnd(IsListed(configs, event->EventId()));
  for (const auto& event : Events()) event->Packages().DownloadAll();
}

// The cached list may lack an event that was running, for example because the device clock was wrong when the
// list was requested. Such an event continues until the server has sent a new list.
void ChainModule::SetEventsFromCache(std::span<const MasterConfigEvent> listedEvents) {
  std::vector<MasterConfigEvent> listedAndContinuedEvents(listedEvents.begin(), listedEvents.end());
  for (const CachedEventPersistantData& savedEvent : SavedModuleData().CachedEvents) {
    if (IsListed(listedEvents, savedEvent.EventId)) continue;
    if (const auto savedConfig = FindConfigToContinue(savedEvent))
      listedAndContinuedEvents.push_back(*savedConfig);
  }
  SetEvents(listedAndContinuedEvents);
  // SetEvents() has treated the continued events as listed, so it hasn't checked the device clock for them.
  for (const auto& event : Events())
    if (!IsListed(listedEvents, event->EventId())) event->SuspendIfClockWasSetBack();
}

std::optional<MasterConfigEvent> ChainModule::FindConfigToContinue(
    const CachedEventPersistantData& savedEvent) const {
  const bool hasEnded = savedEvent.State >= ChainState::Disappeared;
  if (hasEnded) return std::nullopt;
  const auto savedConfig = OpenConfigFile(savedEvent.EventId)->Data().Config;
  if (!savedConfig || !savedConfig->Meta) return std::nullopt;
  const bool wasUnlistedByServer = OpenProgressFile(savedEvent.EventId)->Data().IsDisappearedFromConfig;
  return wasUnlistedByServer ? std::nullopt : savedConfig;
}

bool ChainModule::HasAllPackages(const MasterConfigEvent& config) const {
  const std::tuple<EventPackageType, std::string_view, std::string_view> requiredPackages[]{
      {EventPackageType::Banner, _rules.BannerSubject, ": package is null"},
      {EventPackageType::Resources, _rules.ResourcesSubject, " - package is null"},
      {EventPackageType::Levels, "balance", " - package is null"}};
  bool hasAll = true;
  for (const auto& [type, subject, error] : requiredPackages) {
    if (GetPackage(config.Packages, type)) continue;
    hasAll = false;
    analytics::GameHandledException(Meta(), base::Format("package_{0}", base::NameOf(type)),
                                    ExceptionReason::no_data, subject,
                                    base::Format("event_id:{0}{1}", config.Meta->EventId, error));
  }
  return hasAll;
}

// Deletes the data of events that are no longer listed, and outdated packages of listed events. Keeps an
// event that is only unlisted because the player has set the device clock back.
void ChainModule::CleanUpAtStartup(std::span<const MasterConfigEvent> listedEvents) {
  const std::vector savedEvents = SavedModuleData().CachedEvents;
  for (const CachedEventPersistantData& savedEvent : savedEvents)
    CleanUpSavedEvent(savedEvent, IsListed(listedEvents, savedEvent.EventId));
  if (SavedModuleData().Version != Info().Version) {
    SavedModuleData().Version = Info().Version;
    SaveCommon();
  }
}

void ChainModule::CleanUpSavedEvent(const CachedEventPersistantData& savedEvent, bool isListed) {
  const bool wasAlreadyDeleted = savedEvent.State >= ChainState::Disappeared;
  const bool isUpToDate = isListed && !HasOutdatedPackages();
  if (wasAlreadyDeleted || isUpToDate) return;
  const auto savedConfig = OpenConfigFile(savedEvent.EventId)->Data().Config;
  if (!savedConfig || !savedConfig->Meta) return;
  if (isListed) return ResetPackages(savedEvent.EventId);
  if (!WasClockSetBack(OpenProgressFile(savedEvent.EventId)->Data()))
    DeleteUnlistedEvent(savedEvent, *savedConfig);
}

void ChainModule::ResetPackages(std::uint32_t eventId) {
  const auto packagesFile = OpenPackagesFile(eventId);
  DeletePackages(packagesFile->Data(), Framework().Packages());
  packagesFile->Data().Packages.clear();
  packagesFile->Data().Current.clear();
  packagesFile->Data().Update.clear();
  packagesFile->Save();
}

void ChainModule::DeleteUnlistedEvent(const CachedEventPersistantData& savedEvent,
                                      const MasterConfigEvent& savedConfig) {
  const auto packagesFile = OpenPackagesFile(savedEvent.EventId);
  DeletePackages(packagesFile->Data(), Framework().Packages());
  packagesFile->Clear();
  const auto progressFile = OpenProgressFile(savedEvent.EventId);
  // A finished event never starts again, and its end has already been reported.
  const bool canStartAgain = savedEvent.State != ChainState::Finished;
  if (canStartAgain) {
    AnalyticsEventMeta meta = Meta();
    meta.AnalyticsId = savedConfig.Meta->AnalyticsId;
    meta.EventId = savedEvent.EventId;
    meta.Segment = progressFile->Data().ContentSegment;
    analytics::EventStateChanged(meta, EventState::disappeared);
  }
  Framework().Game().AdapterLevels.DeleteSavedLevels(savedEvent.EventId);
  SaveEventState(savedEvent.EventId,
                 canStartAgain ? ChainState::DisappearedFromConfig : ChainState::Disappeared);
  OpenConfigFile(savedEvent.EventId)->Clear();
  progressFile->Clear();
}

void ChainModule::CreateOrUpdateEvent(const MasterConfigEvent& config) {
  const std::uint32_t id = config.Meta->EventId;
  const std::optional<ChainState> savedState = FindSavedState(id);
  const bool startsFromScratch = !savedState || *savedState == ChainState::DisappearedFromConfig;
  if (startsFromScratch) SaveEventState(id, ChainState::New);
  SaveChangedConfig(config);
  if (const auto existingEvent = GetEvent(id)) return existingEvent->MergeFromEvent(config);
  const auto event = CreateEventInstance(config);
  AddInstance(event);
  event->InitState();
}

void ChainModule::SaveChangedConfig(const MasterConfigEvent& config) {
  const auto configFile = OpenConfigFile(config.Meta->EventId);
  std::optional<MasterConfigEvent>& savedConfig = configFile->Data().Config;
  const bool isUnchanged = savedConfig && IsEquals(*savedConfig, config);
  if (isUnchanged) return;
  savedConfig = config;
  configFile->Save();
}

void ChainModule::SaveStateOrRemove(const ChainEvent& event) {
  if (event.State() >= ChainState::Disappeared) return RemoveInstance(event);
  SaveEventState(event.EventId(), event.State());
}

void ChainModule::SaveEventEnd(const ChainEvent& event) {
  SaveEventState(event.EventId(), event.State());
  OpenConfigFile(event.EventId())->Clear();
}

}  // namespace events
