// The minutes within which a level earns its star for time: from a package for each difficulty up to Evil,
// and a default wherever that says nothing.
#pragma once

#include <map>

#include "base/terms/game_terms.h"
#include "content/shipped/streaming_assets_mover.h"

namespace stars {

class DiffProgressTimeLimitManager final : private content::IFilesPathProvider {
 public:
  // Begins to copy the packages into `directory`.
  DiffProgressTimeLimitManager(engine::Engine& engine, base::Path directory);

  int GetTimeLimitForLevel(int levelId, base::LevelDifficulty difficulty) const;

 private:
  std::vector<std::string> GetAllFileNames() const override;
  std::string FolderName() const override { return {}; }

  base::Path _directory;
  mutable std::map<base::LevelDifficulty, std::vector<int>> _minutes;  // by id − 1
  content::StreamingAssetsMover _mover;
};

}  // namespace stars
