// Reads streaks, records and seasonal events from the old iOS app's key-value tables.
#pragma once

#include "core/saves/data_provider.h"
#include "features/migration/ios/old_database.h"
#include "features/seasons/wire/progress.h"

namespace migration {

inline constexpr std::array OldIosDifficulties{base::LevelDifficulty::Easy, base::LevelDifficulty::Medium,
                                               base::LevelDifficulty::Hard, base::LevelDifficulty::Expert,
                                               base::LevelDifficulty::Evil};

void MigrateTrends(const SettingsDTO& oldSettings, core::IDataProvider& store);

struct OldSeasons {
  seasons::LiveOpsCommonProgress Common;
  std::optional<seasons::LiveOpsEventProgress> RunningStartEvent;
  std::vector<SeasonalAwardDTO> Awards;  // only those that become medals

  static OldSeasons Read(const SettingsDTO& seasonalSettings, std::vector<SeasonalAwardDTO> awards,
                         base::DateTime installDate);
  void Store(core::IDataProvider& store) const;
};

}  // namespace migration
