// The levels that come with the game, out of the folder with their packs, and what is laid down about their
// difficulties.
#pragma once

#include "game/levels/board_storage.h"
#include "game/levels/level_order_files.h"
#include "game/levels/level_settings.h"

namespace game {

// How the packs are called and cut. Whoever makes them keeps to it.
struct LevelPacks {
  static constexpr int SplitFactor = 500;
  // How many levels each collection has: {"classic":{"Easy":2000,…},…}.
  static constexpr std::string_view IndexFile = "levels.json";
  static constexpr std::string_view SettingsFile = "settings.json";
  static constexpr std::string_view PatternsFile = "jigsaw/patterns.json";
  using Index = std::map<std::string, std::map<base::LevelDifficulty, int>>;
  static std::string PackFile(std::string_view collections, base::LevelDifficulty difficulty, int pack);
  static base::Path OrderFile(LevelOrder order, base::LevelDifficulty difficulty);
};

class BoardStorageProvider {
 public:
  using Storages = std::map<base::GameMode, ILevelStorage*>;

  explicit BoardStorageProvider(const base::Path& folder);

  // What the game offers.
  Storages NormalGameStorage();
  Storages DcGameStorage();
  // The variants that only developers can start.
  Storages OtherVariants();

  std::vector<DifficultyOrderFile> GetLevelOrderFiles(LevelOrder order) const;
  const LevelSettings& Settings() const { return _settings; }

 private:
  BoardStorage Open(const LevelPacks::Index& index, std::string_view collections, base::GameMode mode) const;

  base::Path _folder;
  LevelSettings _settings;
  std::map<base::GameMode, BoardStorage> _storages;
  BoardStorage _daily;
};

}  // namespace game
