// What "levels/win_rates.json" says: for each difficulty the mean win rates, and the package with those of
// its levels. All rates are percent.
#pragma once

#include <map>
#include <optional>
#include <string>

#include "base/terms/game_terms.h"
#include "content/shipped/streaming_assets_mover.h"

namespace win_rate {

constexpr float UnknownWinRate = -1;

struct WinRateReducedData {
  float MeanValueDefault = 0;
  float MeanValueDc = 0;
  float MeanValueLo = 0;
  std::string DataFilePath;  // the base name of the package, and the name of its resource
};

struct WinRateStorageReduced final : content::IFilesPathProvider {
  using Table = std::map<base::LevelDifficulty, WinRateReducedData>;
  static std::optional<WinRateStorageReduced> Parse(std::string_view json);

  std::vector<std::string> GetAllFileNames() const override;
  std::string FolderName() const override { return Folder; }
  std::string GetFileName(base::GameMode mode, base::LevelDifficulty difficulty) const;  // may be empty
  float GetMeanValue(base::GameMode mode, base::GameType gameType, base::LevelDifficulty difficulty) const;

  std::string Folder;
  Table Classic;  // also for every mode but killer
  Table Killer;
};

// Of one level, from the text in a difficulty's package.
float FindLevelWinRate(std::string_view json, int levelId, base::GameType gameType);

}  // namespace win_rate
