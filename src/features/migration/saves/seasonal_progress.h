// Passes the player's seasonal event progress from the old app to the seasons feature.
#pragma once

#include "core/saves/data_provider.h"
#include "features/seasons/wire/progress.h"
#include "features/seasons/wire/stage_based_progress.h"

namespace migration {

struct SeasonalProgress {
  seasons::LiveOpsCommonProgress Common;
  // The following three fields belong to the current event.
  std::optional<seasons::LiveOpsEventProgress> Event;
  std::optional<seasons::LiveOpsPostcardLevelsProgress> Postcards;
  std::optional<seasons::MapProgress> Map;
};

// Call this before the seasons feature starts. Merges the old progress into any existing progress, but keeps
// the event that the player is playing.
void ImportSeasonalProgress(SeasonalProgress oldProgress, core::IDataProvider& store);

}  // namespace migration
