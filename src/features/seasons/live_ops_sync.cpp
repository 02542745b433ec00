// The functions of LiveOpsController that copy the player's progress to a data store for synchronisation, and
// merge such a copy into the saved progress.
#include "features/seasons/live_ops_module.h"

namespace seasons {

namespace {
// If an event has both types of levels, only the first type in this list is synchronised.
constexpr LiveOpsEventType SyncedTypesByPriority[]{LiveOpsEventType::postcard, LiveOpsEventType::map};

// If nothing is stored for this type, the synced levels are taken over whole. Otherwise they are
// merged into the stored ones, which are written back only if Merge() returns true.
void MergeIntoStoredLevels(const LiveOpsStageBasedProgress& syncedLevels, int eventId, LiveOpsEventType type,
                           ILiveOpsProgressCollection& storedCollection) {
  auto storedLevels = storedCollection.GetLevels(eventId, type);
  if (!storedLevels)
    storedCollection.SetLevels(eventId, type, syncedLevels);
  else if (storedLevels->Merge(syncedLevels))
    storedCollection.SetLevels(eventId, type, *storedLevels);
}

void SyncStageBasedProgress(const ILiveOpsProgressCollection& syncCollection,
                            ILiveOpsProgressCollection& storedCollection, int eventId,
                            bool syncLevelsInProgress) {
  for (const LiveOpsEventType type : SyncedTypesByPriority)
    if (auto syncedLevels = syncCollection.GetLevels(eventId, type)) {
      // Must happen before the merge, or the progress of unfinished levels would reach the stored
      // collection although the setting excludes it.
      if (!syncLevelsInProgress) syncedLevels->ResetProgressForIncompleteLevels();
      return MergeIntoStoredLevels(*syncedLevels, eventId, type, storedCollection);
    }
}

// Works directly on the saved records, for an event that is not loaded and so cannot merge by
// itself.
void MergeIntoStoredProgress(const LiveOpsEventProgress& syncedProgress,
                             const ILiveOpsProgressCollection& syncCollection,
                             ILiveOpsProgressCollection& storedCollection, int eventId,
                             bool syncLevelsInProgress) {
  auto storedProgress = storedCollection.GetProgress<LiveOpsEventProgress>(eventId);
  const bool isUpToDate = storedProgress && !storedProgress->IsNeedToMerge(syncedProgress);
  // Skips the levels as well, so IsNeedToMerge() decides about the whole event.
  if (isUpToDate) return;
  if (!storedProgress)
    storedCollection.SetProgress(eventId, syncedProgress);
  else if (storedProgress->Merge(syncedProgress))
    storedCollection.SetProgress(eventId, *storedProgress);
  // Also reached when Merge() above returned false, because the levels can still differ when the
  // event's own record has not changed.
  SyncStageBasedProgress(syncCollection, storedCollection, eventId, syncLevelsInProgress);
}
}  // namespace

void LiveOpsController::GetSyncData(core::IDataProvider& syncStore,
                                    ILiveOpsProgressCollection& syncCollection) const {
  // Comes before the early return, so that finished events and tutorials are synchronised even
  // when no event is current.
  CommonProgress().SetProgressForSync(syncStore);
  const int eventId = CommonProgress().CurrentEventId();
  const ILiveOpsProgressCollection& storedCollection = _module->Game.ProgressCollection;
  auto progress = storedCollection.GetProgress<LiveOpsEventProgress>(eventId);
  if (eventId == NoEvent || !progress) return;
  // The record carries its own id as text, for example 57 as "57". The stored collection is const
  // here and is not written to.
  progress->EventId = std::to_string(eventId);
  syncCollection.SetProgress(eventId, *progress);
  // Unfinished levels are copied too. The side that merges them decides with SyncLevelsInProgress
  // whether to use their progress.
  for (const LiveOpsEventType type : SyncedTypesByPriority)
    if (const auto levels = storedCollection.GetLevels(eventId, type))
      return syncCollection.SetLevels(eventId, type, *levels);
}

// Merges the common progress first, then the event that is current in the other store, which need
// not be the current one here. If the store has no common progress, nothing is merged.
void LiveOpsController::MergeSyncData(const core::IDataProvider& syncStore,
                                      ILiveOpsProgressCollection& syncCollection) {
  const auto syncedState = CommonProgress().MergeProgressFromSync(syncStore, CurrentEventId());
  if (!syncedState) return;
  // The event has ended in the other store, so it must not stay current here. The id to compare
  // was passed to the merge above, before this call clears it.
  if (syncedState->IsCurrentEventFinished) CommonProgress().SetCurrentEventId(NoEvent);
  const int eventId = syncedState->EventId;
  const auto syncedProgress = syncCollection.GetProgress<LiveOpsEventProgress>(eventId);
  if (eventId >= 1 && syncedProgress) MergeEvent(eventId, *syncedProgress, syncCollection);
}

// Three cases: an event that is not loaded is merged in the saved records, a loaded event that is
// not current always merges, and the current event merges only if IsNeedToMerge() asks for it.
void LiveOpsController::MergeEvent(int eventId, const LiveOpsEventProgress& syncedProgress,
                                   ILiveOpsProgressCollection& syncCollection) {
  const bool isCurrent = eventId == CurrentEventId();
  const auto loadedEvent = isCurrent ? CurrentEvent() : _module->EventSelection.GetSelectableById(eventId);
  if (!loadedEvent)
    return MergeIntoStoredProgress(syncedProgress, syncCollection, _module->Game.ProgressCollection, eventId,
                                   _settings.SyncLevelsInProgress);
  const bool mustMerge = !isCurrent || loadedEvent->IsNeedToMerge(syncedProgress);
  if (mustMerge) loadedEvent->Merge(syncCollection, syncedProgress, _settings.SyncLevelsInProgress);
}

void LiveOpsController::MigrateToVardLiveOps(core::IDataProvider& store,
                                             ILiveOpsProgressCollection& collection,
                                             const LiveOpsCommonProgress& previous,
                                             const std::optional<LiveOpsEventProgress>& event,
                                             const std::optional<LiveOpsPostcardLevelsProgress>& postcards,
                                             const std::optional<MapProgress>& map) {
  // False means that the store already had common progress or that the old progress has no current
  // event. In both cases there is no id under which the records below may be saved. A repeated
  // call finds the key and leaves newer progress alone.
  if (!LiveOpsSubControllerCommonProgress::MigrateToVardLiveOps(store, previous)) return;
  if (event) collection.SetProgress(previous.CurrentEventId, *event);
  if (postcards) collection.SetProgress(previous.CurrentEventId, *postcards);
  if (map) collection.SetProgress(previous.CurrentEventId, *map);
}

}  // namespace seasons
