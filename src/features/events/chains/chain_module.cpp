#include "features/events/chains/chain_module.h"

#include <algorithm>

#include "base/text.h"
#include "features/events/chains/chain_event.h"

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

std::vector<std::uint32_t> ChainModule::GetCachedEvents() const {
  std::vector<std::uint32_t> ids;
  for (const CachedEventPersistantData& savedEvent : _data->Common().Data().CachedEvents)
    if (savedEvent.State == ChainState::Active) ids.push_back(savedEvent.EventId);
  return ids;
}

bool ChainModule::BeginFirstTutorial() {
  const bool wasShown = std::exchange(_data->Common().Data().IsTutorialPopUpShown, true);
  if (wasShown) return false;
  _data->Common().Save();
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
    if (HasAllPackages(config) && _data->FindState(config.Meta->EventId) != ChainState::Disappeared)
      CreateOrUpdateEvent(config);
  for (const auto& event : Events()) event->ContinueOrEnd(IsListed(configs, event->EventId()));
  for (const auto& event : Events()) event->DownloadPackages();
}

// The cached list may lack an event that was running, for example because the device clock was wrong when the
// list was requested. Such an event continues until the server has sent a new list.
void ChainModule::SetEventsFromCache(std::span<const MasterConfigEvent> listedEvents) {
  std::vector<MasterConfigEvent> listedAndContinuedEvents(listedEvents.begin(), listedEvents.end());
  for (const CachedEventPersistantData& savedEvent : _data->Common().Data().CachedEvents) {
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
  auto savedConfig = _data->FindConfig(savedEvent.EventId);
  if (!savedConfig) return std::nullopt;
  const bool wasUnlistedByServer = _data->OpenProgress(savedEvent.EventId)->Data().IsDisappearedFromConfig;
  return wasUnlistedByServer ? std::nullopt : std::move(savedConfig);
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
  IDataFile<ChainCommonData>& common = _data->Common();
  const std::vector savedEvents = common.Data().CachedEvents;
  for (const CachedEventPersistantData& savedEvent : savedEvents)
    CleanUpSavedEvent(savedEvent, IsListed(listedEvents, savedEvent.EventId));
  if (SavedVersion() == Info().Version) return;
  common.Data().Version = Info().Version;
  common.Save();
}

void ChainModule::CleanUpSavedEvent(const CachedEventPersistantData& savedEvent, bool isListed) {
  const bool wasAlreadyDeleted = savedEvent.State >= ChainState::Disappeared;
  const bool isUpToDate = isListed && !HasOutdatedPackages();
  if (wasAlreadyDeleted || isUpToDate) return;
  const auto savedConfig = _data->FindConfig(savedEvent.EventId);
  if (!savedConfig) return;
  if (isListed) return ResetPackages(savedEvent.EventId);
  const auto progress = _data->OpenProgress(savedEvent.EventId);
  if (!WasClockSetBack(progress->Data())) DeleteUnlistedEvent(savedEvent, *savedConfig, *progress);
}

void ChainModule::ResetPackages(std::uint32_t eventId) {
  const auto packages = _data->OpenPackages(eventId);
  DeletePackages(packages->Data(), Framework().Packages());
  packages->Data().Packages.clear();
  packages->Data().Current.clear();
  packages->Data().Update.clear();
  packages->Save();
}

void ChainModule::DeleteUnlistedEvent(const CachedEventPersistantData& savedEvent,
                                      const MasterConfigEvent& savedConfig,
                                      IDataFile<ChainProgress>& progress) {
  // A finished event never starts again, and its end has already been reported.
  const bool canStartAgain = savedEvent.State != ChainState::Finished;
  if (canStartAgain) {
    AnalyticsEventMeta meta = Meta();
    meta.AnalyticsId = savedConfig.Meta->AnalyticsId;
    meta.EventId = savedEvent.EventId;
    meta.Segment = progress.Data().ContentSegment;
    analytics::EventStateChanged(meta, EventState::disappeared);
  }
  DeleteEventData(savedEvent.EventId,
                  canStartAgain ? ChainState::DisappearedFromConfig : ChainState::Disappeared,
                  *_data->OpenPackages(savedEvent.EventId), progress);
}

// If the game is killed before everything is deleted, the rest must be deleted later. So delete the packages
// before saving the final state, because nothing looks for the packages of an ended event. Delete the
// progress last, because the event could otherwise start again.
void ChainModule::DeleteEventData(std::uint32_t eventId, ChainState finalState,
                                  IDataFile<ChainPackagesData>& packages,
                                  IDataFile<ChainProgress>& progress) const {
  DeletePackages(packages.Data(), Framework().Packages());
  packages.Clear();
  Framework().Game().AdapterLevels.DeleteSavedLevels(eventId);
  _data->SaveState(eventId, finalState);
  _data->DeleteConfig(eventId);
  progress.Clear();
}

void ChainModule::CreateOrUpdateEvent(const MasterConfigEvent& config) {
  const std::uint32_t id = config.Meta->EventId;
  const std::optional<ChainState> savedState = _data->FindState(id);
  const bool startsFromScratch = !savedState || *savedState == ChainState::DisappearedFromConfig;
  if (startsFromScratch) _data->SaveState(id, ChainState::New);
  _data->SaveConfig(config);
  if (const auto existingEvent = GetEvent(id)) return existingEvent->MergeFromEvent(config);
  const auto event = CreateEventInstance(config);
  AddInstance(event);
  event->InitState();
}

}  // namespace events
