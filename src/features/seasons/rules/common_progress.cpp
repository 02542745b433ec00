/*
 * Keeps one record of the player's progress across events in memory and writes it whole to the
 * store under a single key. Initialize() must run first, because the other methods read and change
 * the loaded record. Setters save at once, while a merge with synced data applies its changes
 * first and then saves at most once. Merging only adds finished events and tutorials, lowers the
 * install date or raises a result to Won, so progress made here is not lost.
 */
#include "features/seasons/rules/common_progress.h"

#include <algorithm>

#include "core/saves/data_provider.h"
#include "features/seasons/rules/live_ops_time.h"
#include "features/seasons/wire/json_forms.h"

namespace seasons {

namespace {
constexpr std::string_view DefaultModuleVersion = "1.0.0";
}  // namespace

void LiveOpsSubControllerCommonProgress::Initialize(
    const std::string& appVersion, core::LocalTime installDate,
    const std::function<void(const std::string&)>& onUpgrade) {
  // Stays empty on the first start. An empty optional differs from any record, so the comparison
  // at the end also saves a newly created one.
  const auto stored = _store.TryGetValue<LiveOpsCommonProgress>(CommonProgressKey);
  _progress =
      stored.value_or(LiveOpsCommonProgress::Create(appVersion, std::string(ModuleVersion), installDate));
  // The smaller value wins, here and when merging. A date taken over from another device therefore
  // survives a later installation on this one.
  _progress.InstallDateLong =
      std::min(_progress.InstallDateLong, LiveOpsTimeManager::ToLiveOpsLong(installDate));
  if (_progress.ModuleVersion != ModuleVersion) UpgradeModuleVersion(onUpgrade);
  if (_progress != stored) SaveCommonProgress();
}

void LiveOpsSubControllerCommonProgress::UpgradeModuleVersion(
    const std::function<void(const std::string&)>& onUpgrade) {
  // A record without a version counts as saved by the default version, so that `onUpgrade` gets a
  // usable number.
  if (_progress.ModuleVersion.empty()) {
    _progress.ModuleVersion = DefaultModuleVersion;
    _progress.InstallModuleVersion = DefaultModuleVersion;
  }
  // Called while the record still holds the old version. If it throws, the new version is not
  // entered. Saving is left to Initialize().
  onUpgrade(_progress.ModuleVersion);
  _progress.ModuleVersion = ModuleVersion;
  _progress.UpdateModuleDateLong = LiveOpsTimeManager::ToLiveOpsLong(LiveOpsTimeManager::Now());
}

void LiveOpsSubControllerCommonProgress::SaveCommonProgress() {
  _store.SetValue(CommonProgressKey, _progress);
}

bool LiveOpsSubControllerCommonProgress::IsTutorialCompleted(LiveOpsEventType type) const {
  return std::ranges::count(_progress.FinishedTutorials, type) > 0;
}

void LiveOpsSubControllerCommonProgress::CompleteTutorial(LiveOpsEventType type) {
  // The check keeps a type from being listed twice. The record is saved in either case.
  if (!IsTutorialCompleted(type)) _progress.FinishedTutorials.push_back(type);
  SaveCommonProgress();
}

void LiveOpsSubControllerCommonProgress::SetCurrentEventId(int id) {
  if (_progress.CurrentEventId == id) return;
  _progress.CurrentEventId = id;
  SaveCommonProgress();
}

core::LocalTime LiveOpsSubControllerCommonProgress::InstallDate() const {
  return LiveOpsTimeManager::FromLiveopsLong(_progress.InstallDateLong);
}

void LiveOpsSubControllerCommonProgress::MarkAsOldUser() {
  _progress.IsOldUser = true;
  SaveCommonProgress();
}

void LiveOpsSubControllerCommonProgress::AdvanceStartEventState(LiveOpsEventState state) {
  // States are compared by their order in the enum. From Started, a second Started is ignored, a
  // later state is accepted, and that state is then final.
  if (_progress.StartEventState > LiveOpsEventState::Started || state <= _progress.StartEventState) return;
  _progress.StartEventState = state;
  SaveCommonProgress();
}

// --- finished events

std::vector<LiveOpsFinishedEvent> LiveOpsSubControllerCommonProgress::GetFinishedEvents(
    LiveOpsEventState state) const {
  std::vector<LiveOpsFinishedEvent> events = _progress.FinishedEvents;
  // Idle serves as the value for "no filter", so events cannot be filtered by Idle itself.
  if (state != LiveOpsEventState::Idle)
    std::erase_if(events, [state](const LiveOpsFinishedEvent& event) { return event.State != state; });
  return events;
}

std::vector<int> LiveOpsSubControllerCommonProgress::GetFinishedEventsIds() const {
  std::vector<int> ids;
  for (const LiveOpsFinishedEvent& event : _progress.FinishedEvents) ids.push_back(event.Id);
  return ids;
}

bool LiveOpsSubControllerCommonProgress::HasNotMissedFinishedEvent() const {
  // True if at least one finished event has a state other than Missed. With three finished events,
  // two of them missed, 2 < 3 holds; without finished events 0 < 0 does not.
  return GetFinishedEvents(LiveOpsEventState::Missed).size() < _progress.FinishedEvents.size();
}

// Appends without searching for the id, so call it once per event.
void LiveOpsSubControllerCommonProgress::AddFinishedEvent(int id, LiveOpsEventState state,
                                                          std::int64_t finishTimeLong) {
  _progress.FinishedEvents.push_back({id, finishTimeLong, state});
  SaveCommonProgress();
}

// --- other stores

bool LiveOpsSubControllerCommonProgress::MigrateToVardLiveOps(core::IDataProvider& store,
                                                              const LiveOpsCommonProgress& previous) {
  // Progress that is already in the store wins over the old app's. Otherwise the old progress is
  // stored even if the result is false because it has no current event.
  if (store.HasKey(CommonProgressKey)) return false;
  store.SetValue(CommonProgressKey, previous);
  return previous.CurrentEventId > 0;
}

void LiveOpsSubControllerCommonProgress::SetProgressForSync(core::IDataProvider& syncStore) const {
  syncStore.SetValue(CommonProgressKey, _progress);
}

std::optional<LiveOpsSubControllerCommonProgress::SyncedState>
LiveOpsSubControllerCommonProgress::MergeProgressFromSync(const core::IDataProvider& syncStore,
                                                          int currentEventId) {
  const auto syncedProgress = syncStore.TryGetValue<LiveOpsCommonProgress>(CommonProgressKey);
  if (!syncedProgress) return std::nullopt;
  const LiveOpsCommonProgress previous = _progress;
  // Must be determined before the finished events are merged below. Afterwards the event would
  // count as finished here too, and the result would always be false.
  const bool isCurrentNewlyFinished =
      syncedProgress->FindFinishedEvent(currentEventId) != nullptr && !IsEventFinished(currentEventId);
  _progress.InstallDateLong = std::min(_progress.InstallDateLong, syncedProgress->InstallDateLong);
  for (const LiveOpsEventType type : syncedProgress->FinishedTutorials)
    if (!IsTutorialCompleted(type)) _progress.FinishedTutorials.push_back(type);
  for (const LiveOpsFinishedEvent& syncedEvent : syncedProgress->FinishedEvents)
    MergeFinishedEvent(syncedEvent);
  if (_progress != previous) SaveCommonProgress();
  // The other store's current event is only reported, not adopted into the record; the caller
  // decides what to do with it.
  return SyncedState{.EventId = syncedProgress->CurrentEventId,
                     .IsCurrentEventFinished = isCurrentNewlyFinished};
}

// Won beats each other result, whichever side it comes from: stored Lost and synced Won give Won,
// while stored Won and synced Lost stay Won. An existing entry keeps its own finish time.
void LiveOpsSubControllerCommonProgress::MergeFinishedEvent(const LiveOpsFinishedEvent& syncedEvent) {
  const auto storedEvent =
      std::ranges::find(_progress.FinishedEvents, syncedEvent.Id, &LiveOpsFinishedEvent::Id);
  const bool isStored = storedEvent != _progress.FinishedEvents.end();
  if (!isStored)
    _progress.FinishedEvents.push_back(syncedEvent);
  else if (syncedEvent.State == LiveOpsEventState::Won)
    storedEvent->State = LiveOpsEventState::Won;
}

}  // namespace seasons
