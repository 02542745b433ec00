// Provides the percentage of players who solve a level. The rates of individual levels are copied from the
// game's assets on the first launch. Until then, uses the average rate for the level's difficulty.
#pragma once

#include "features/win_rate/rules/win_rate_storage.h"
#include "game/window/window_features.h"

namespace win_rate {

class WinRateController final : public game::IWinRateController {
 public:
  // Starts copying the win rate packages from the game's assets into `directory`, and deletes copies made by
  // earlier versions.
  WinRateController(engine::Engine& engine, WinRateStorageReduced storage, base::Path directory);

  // Returns UnknownWinRate if there is no rate for this difficulty.
  float GetWinRate(base::GameMode mode, base::GameType gameType, base::LevelDifficulty difficulty,
                   int levelId) const override;

 private:
  base::Path GetLocalPath(const std::string& name) const { return _directory / (name + "_v3.vdr"); }

  WinRateStorageReduced _storage;
  base::Path _directory;
  content::StreamingAssetsMover _fileMover;
};

}  // namespace win_rate
