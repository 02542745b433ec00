// Imports an iOS player's progress in seasonal events.
#pragma once

#include "core/saves/data_provider.h"
#include "features/migration/ios/old_database.h"
#include "features/seasons/wire/progress.h"

namespace migration {

struct OldSeasons {
  seasons::LiveOpsCommonProgress Common;
  std::optional<seasons::LiveOpsEventProgress> RunningStartEvent;
  std::vector<SeasonalAwardDTO> Awards;  // only those that become medals

  static OldSeasons Read(const SettingsDTO& seasonalSettings, std::vector<SeasonalAwardDTO> awards,
                         base::DateTime installDate);
  void Store(core::IDataProvider& store) const;
};

}  // namespace migration
