// The content of "levels/win_rates.json": for each difficulty, the average win rates in per cent and the name
// of the package with the rates of individual levels.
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
  std::string DataFilePath;  // base name of the package, and the name of the resource in it
};

struct WinRateStorageReduced final : content::IFilesPathProvider {
  using Table = std::map<base::LevelDifficulty, WinRateReducedData>;
  static std::optional<WinRateStorageReduced> Parse(std::string_view json);

  std::vector<std::string> GetAllFileNames() const override;
  std::string FolderName() const override { return Folder; }
  std::string GetFileName(base::GameMode mode, base::LevelDifficulty difficulty) const;  // can be empty
  // If `Classic` is empty or `Killer` has no such difficulty, returns the rate of ordinary levels from the
  // other table. Returns UnknownWinRate if that has none, either.
  float GetMeanValue(base::GameMode mode, base::GameType gameType, base::LevelDifficulty difficulty) const;

  std::string Folder;
  Table Classic;  // for all modes except killer
  Table Killer;
};

// Returns the win rate of a level. `json` is the content of the package for the level's difficulty.
float FindLevelWinRate(std::string_view json, int levelId, base::GameType gameType);

}  // namespace win_rate
