#include "features/migration/saves/seasonal_progress.h"

#include "features/seasons/live_ops_controller.h"
#include "features/seasons/rules/common_progress.h"
#include "features/seasons/rules/progress_collection.h"

namespace migration {

namespace {
using seasons::LiveOpsCommonProgress;

LiveOpsCommonProgress WithOldEvents(LiveOpsCommonProgress present, const LiveOpsCommonProgress& old) {
  std::vector<seasons::LiveOpsFinishedEvent> earlier = old.FinishedEvents;
  std::erase_if(earlier, [&](const auto& event) { return present.FindFinishedEvent(event.Id) != nullptr; });
  present.FinishedEvents.insert(present.FinishedEvents.begin(), earlier.begin(), earlier.end());
  present.InstallDateLong = std::min(present.InstallDateLong, old.InstallDateLong);
  present.IsOldUser |= old.IsOldUser;
  if (present.CurrentEventId == seasons::NoEvent) present.CurrentEventId = old.CurrentEventId;
  if (present.StartEventState == game::LiveOpsEventState::Idle) present.StartEventState = old.StartEventState;
  return present;
}
}  // namespace

void HandOverSeasons(SeasonalProgress old, core::IDataProvider& store) {
  constexpr std::string_view Key = seasons::LiveOpsSubControllerCommonProgress::CommonProgressKey;
  seasons::SudokuLiveOpsProgressCollection collection(store);
  if (collection.GetProgress<seasons::LiveOpsEventProgress>(old.Common.CurrentEventId))
    old = {.Common = old.Common};
  const auto present = store.TryGetValue<LiveOpsCommonProgress>(Key);
  store.Delete(Key);  // with it the seasons take nothing
  seasons::LiveOpsController::MigrateToVardLiveOps(store, collection, old.Common, old.Event, old.Postcards,
                                                   old.Map);
  if (present) store.SetValue(Key, WithOldEvents(*present, old.Common));
}

}  // namespace migration
