/*
 * Imports the old progress through the seasons feature's own migration, then writes a merged
 * version of the common progress over the result. The order matters: the existing common progress
 * is read first, deleted so that the migration runs, and put back last as part of the merge.
 */
#include "features/migration/saves/seasonal_progress.h"

#include "features/seasons/live_ops_controller.h"
#include "features/seasons/rules/common_progress.h"
#include "features/seasons/rules/progress_collection.h"

namespace migration {

namespace {
using seasons::LiveOpsCommonProgress;
constexpr std::string_view CommonProgressKey = seasons::LiveOpsSubControllerCommonProgress::CommonProgressKey;

// Where both sides have a value, the existing one usually wins. Finished events are joined by id,
// with the old ones in front: old events 2 and 3 and existing events 3 and 4 give 2, 3, 4, where 3
// is the existing entry.
LiveOpsCommonProgress MergeOldProgress(LiveOpsCommonProgress existingProgress,
                                       const LiveOpsCommonProgress& oldProgress) {
  std::vector<seasons::LiveOpsFinishedEvent> missingEvents = oldProgress.FinishedEvents;
  std::erase_if(missingEvents,
                [&](const auto& event) { return existingProgress.FindFinishedEvent(event.Id) != nullptr; });
  existingProgress.FinishedEvents.insert(existingProgress.FinishedEvents.begin(), missingEvents.begin(),
                                         missingEvents.end());
  // The exception to that preference: the earlier install date is kept, whichever side it comes
  // from.
  existingProgress.InstallDateLong = std::min(existingProgress.InstallDateLong, oldProgress.InstallDateLong);
  existingProgress.IsOldUser |= oldProgress.IsOldUser;
  if (existingProgress.CurrentEventId == seasons::NoEvent)
    existingProgress.CurrentEventId = oldProgress.CurrentEventId;
  if (existingProgress.StartEventState == game::LiveOpsEventState::Idle)
    existingProgress.StartEventState = oldProgress.StartEventState;
  return existingProgress;
}

void ReplaceWithOldProgress(core::IDataProvider& store,
                            seasons::SudokuLiveOpsProgressCollection& eventProgress,
                            const SeasonalProgress& oldProgress) {
  // Delete the existing progress first, because MigrateToVardLiveOps does nothing if there is any.
  store.Delete(CommonProgressKey);
  seasons::LiveOpsController::MigrateToVardLiveOps(store, eventProgress, oldProgress.Common,
                                                   oldProgress.Event, oldProgress.Postcards, oldProgress.Map);
}
}  // namespace

void ImportSeasonalProgress(SeasonalProgress oldProgress, core::IDataProvider& store) {
  seasons::SudokuLiveOpsProgressCollection eventProgress(store);
  const bool isEventAlreadyStored =
      eventProgress.GetProgress<seasons::LiveOpsEventProgress>(oldProgress.Common.CurrentEventId).has_value();
  // Leaves Event, Postcards and Map empty, so that the migration gets no old data for an event
  // that already has stored progress.
  if (isEventAlreadyStored) oldProgress = {.Common = oldProgress.Common};
  // Must come before ReplaceWithOldProgress, which deletes this key.
  const auto existingProgress = store.TryGetValue<LiveOpsCommonProgress>(CommonProgressKey);
  ReplaceWithOldProgress(store, eventProgress, oldProgress);
  if (existingProgress)
    store.SetValue(CommonProgressKey, MergeOldProgress(*existingProgress, oldProgress.Common));
}

}  // namespace migration
