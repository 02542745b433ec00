// Provides the percentage of players who solve a level. Uses the average of the difficulty until the rates of
// individual levels have been copied on the first launch.
#pragma once

#include "features/win_rate/rules/win_rate_storage.h"
#include "game/window/window_features.h"

namespace win_rate {

class WinRateController final : public game::IWinRateController {
 public:
  // Starts copying the packages into `directory`, and deletes copies left by earlier versions.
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
