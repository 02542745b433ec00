// Gives the seasonal events what the player had done in the earlier application.
#pragma once

#include "core/saves/data_provider.h"
#include "features/seasons/wire/progress.h"

namespace migration {

struct SeasonalProgress {
  seasons::LiveOpsCommonProgress Common;
  // Of its current event.
  std::optional<seasons::LiveOpsEventProgress> Event;
  std::optional<seasons::LiveOpsPostcardLevelsProgress> Postcards;
  std::optional<seasons::MapProgress> Map;
};

// Before the seasons start. If they have run before, as after an import that failed, the old progress is
// added to theirs, and the event that is being played stays the current one.
void HandOverSeasons(SeasonalProgress old, core::IDataProvider& store);

}  // namespace migration
