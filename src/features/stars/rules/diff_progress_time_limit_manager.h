// Provides the time limits, in minutes, for the star awarded for a fast win.
#pragma once

#include <map>

#include "base/terms/game_terms.h"
#include "content/shipped/streaming_assets_mover.h"

namespace stars {

class DiffProgressTimeLimitManager final : private content::IFilesPathProvider {
 public:
  // Starts copying the packages with the time limits from the game's assets into `directory`.
  DiffProgressTimeLimitManager(engine::Engine& engine, base::Path directory);

  int GetTimeLimitForLevel(int levelId, base::LevelDifficulty difficulty) const;

 private:
  std::vector<std::string> GetAllFileNames() const override;
  std::string FolderName() const override { return {}; }

  base::Path _directory;
  mutable std::map<base::LevelDifficulty, std::vector<int>>
      _limitsByDifficulty;  // the index is the level id − 1
  content::StreamingAssetsMover _fileMover;
};

}  // namespace stars
