// How many of a hundred players solve a level: its own rate once the packages have been copied, else the mean
// of its difficulty.
#pragma once

#include "features/win_rate/rules/win_rate_storage.h"
#include "game/window/window_features.h"

namespace win_rate {

class WinRateController final : public game::IWinRateController {
 public:
  // Begins to copy the packages into `directory`, and deletes those of earlier versions.
  WinRateController(engine::Engine& engine, WinRateStorageReduced storage, base::Path directory);

  // UnknownWinRate for a difficulty that no table has.
  float GetWinRate(base::GameMode mode, base::GameType gameType, base::LevelDifficulty difficulty,
                   int levelId) const override;

 private:
  base::Path LocalPath(const std::string& name) const { return _directory / (name + "_v3.vdr"); }

  WinRateStorageReduced _storage;
  base::Path _directory;
  content::StreamingAssetsMover _mover;
};

}  // namespace win_rate
