// Loads the levels that come with the game, and their settings, from a folder of level packs.
#pragma once

#include "game/levels/packs/board_storage.h"
#include "game/levels/packs/level_order_files.h"
#include "game/levels/packs/level_settings.h"

namespace game {

// The names of the level files, and the number of levels in each pack. `tools/pack-levels` uses these
// definitions to create the files.
struct LevelPacks {
  static constexpr int SplitFactor = 500;
  // Contains the number of levels in each collection: {"classic":{"Easy":2000,…},…}.
  static constexpr std::string_view IndexFile = "levels.json";
  static constexpr std::string_view SettingsFile = "settings.json";
  static constexpr std::string_view PatternsFile = "jigsaw/patterns.json";
  using Index = std::map<std::string, std::map<base::LevelDifficulty, int>>;
  static std::string PackFile(std::string_view collectionName, base::LevelDifficulty difficulty, int pack);
  static base::Path OrderFile(LevelOrder order, base::LevelDifficulty difficulty);
};

class BoardStorageProvider {
 public:
  using Storages = std::map<base::GameMode, ILevelStorage*>;

  explicit BoardStorageProvider(const base::Path& folder);

  // The ordinary levels, and those of the daily challenge.
  Storages NormalGameStorage();
  Storages DcGameStorage();
  // Levels that only developers can start.
  Storages DeveloperLevels();

  std::vector<DifficultyOrderFile> GetLevelOrderFiles(LevelOrder order) const;
  const LevelSettings& Settings() const { return _settings; }

 private:
  std::vector<base::Path> ListPackFiles(std::string_view collectionName, base::LevelDifficulty difficulty,
                                        int levelCount) const;
  BoardStorage CreateStorage(const LevelPacks::Index& index, std::string_view collectionName,
                             base::GameMode mode) const;

  base::Path _folder;
  LevelSettings _settings;
  std::map<std::string_view, BoardStorage> _storages;  // by the name of the collection
};

}  // namespace game
