#include "features/migration/saves/seasonal_progress.h"

#include "features/seasons/live_ops_controller.h"
#include "features/seasons/rules/common_progress.h"
#include "features/seasons/rules/progress_collection.h"

namespace migration {

namespace {
using seasons::LiveOpsCommonProgress;

LiveOpsCommonProgress WithOldEvents(LiveOpsCommonProgress existing, const LiveOpsCommonProgress& old) {
  std::vector<seasons::LiveOpsFinishedEvent> earlier = old.FinishedEvents;
  std::erase_if(earlier, [&](const auto& event) { return existing.FindFinishedEvent(event.Id) != nullptr; });
  existing.FinishedEvents.insert(existing.FinishedEvents.begin(), earlier.begin(), earlier.end());
  existing.InstallDateLong = std::min(existing.InstallDateLong, old.InstallDateLong);
  existing.IsOldUser |= old.IsOldUser;
  if (existing.CurrentEventId == seasons::NoEvent) existing.CurrentEventId = old.CurrentEventId;
  if (existing.StartEventState == game::LiveOpsEventState::Idle)
    existing.StartEventState = old.StartEventState;
  return existing;
}
}  // namespace

void HandOverSeasons(SeasonalProgress old, core::IDataProvider& store) {
  constexpr std::string_view Key = seasons::LiveOpsSubControllerCommonProgress::CommonProgressKey;
  seasons::SudokuLiveOpsProgressCollection collection(store);
  if (collection.GetProgress<seasons::LiveOpsEventProgress>(old.Common.CurrentEventId))
    old = {.Common = old.Common};
  const auto existing = store.TryGetValue<LiveOpsCommonProgress>(Key);
  // Delete the existing progress first, because MigrateToVardLiveOps does nothing if there is any.
  store.Delete(Key);
  seasons::LiveOpsController::MigrateToVardLiveOps(store, collection, old.Common, old.Event, old.Postcards,
                                                   old.Map);
  if (existing) store.SetValue(Key, WithOldEvents(*existing, old.Common));
}

}  // namespace migration
