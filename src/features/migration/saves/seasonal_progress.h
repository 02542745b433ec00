// Passes the player's progress in the seasonal events of the earlier application to the seasons feature.
#pragma once

#include "core/saves/data_provider.h"
#include "features/seasons/wire/progress.h"

namespace migration {

struct SeasonalProgress {
  seasons::LiveOpsCommonProgress Common;
  // These three belong to the current event.
  std::optional<seasons::LiveOpsEventProgress> Event;
  std::optional<seasons::LiveOpsPostcardLevelsProgress> Postcards;
  std::optional<seasons::MapProgress> Map;
};

// Call this before the seasons feature starts. If the feature has already run before, for example after a
// failed import, the old progress is added to its own. The event that is being played then stays the current
// one.
void HandOverSeasons(SeasonalProgress old, core::IDataProvider& store);

}  // namespace migration
