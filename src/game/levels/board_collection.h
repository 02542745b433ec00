// The levels of one difficulty: ids without a gap, a pack file for each so many of them. Classic and killer
// packs have a resource for each level, of which one is read at a time; packs of other variants are read
// whole, once.
#pragma once

#include <optional>
#include <set>
#include <span>

#include "game/core/level/level_properties.h"
#include "game/levels/stored_board.h"

namespace game {

struct BoardCollectionSettings {
  base::GameMode Mode = base::GameMode::Classic;
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
  int MaxNumber = 9;
  int Width = 9;
  int Height = 9;
  int NonetWidth = 3;  // of modes with boxes
  int NonetHeight = 3;
  std::vector<base::Path> BoardDataFiles;  // by pack number
  int StartIndex = 1;                      // the first id
  int LevelsCount = 0;
  int SplitFactor = 100;  // ids in a pack
  bool IsUsedSerializer = true;
  // Jigsaw: the table of regions, and the finer grades of the boards that count.
  base::Path PatternsJson;
  int FromDifficulty = 0;
  int ToDifficulty = std::numeric_limits<int>::max();
};

// A random level, and whether it comes again because all of them were excluded.
struct DealtLevel {
  LevelConfig Config;
  bool AnyGot = false;
};

class BoardCollection {
 public:
  explicit BoardCollection(BoardCollectionSettings settings) : _settings(std::move(settings)) {}

  const BoardCollectionSettings& Settings() const { return _settings; }
  bool HasFactor(int difficultyFactor) const {
    return difficultyFactor >= _settings.FromDifficulty && difficultyFactor <= _settings.ToDifficulty;
  }
  // Without an id the first level that is at hand.
  std::optional<LevelConfig> TryGetLevel(const LevelProperties& properties);
  // Damaged levels are passed over; none only when all are.
  std::optional<DealtLevel> TryGetLevelFilteredOrAny(std::span<const int> exclude);

 private:
  std::optional<int> FindPack(int id) const;
  std::optional<LevelConfig> Draw(std::span<const int> exclude);
  std::optional<StoredBoard> LoadLevelFromPack(int pack, int id);
  void GiveUpPack(int pack);
  void LoadLevelPack(int pack);
  std::optional<LevelConfig> GetLevelConfig(const StoredBoard& board) const;

  BoardCollectionSettings _settings;
  std::vector<StoredBoard> _data;  // of all whole packs that were read
  std::set<int> _loadedPacks;
  std::set<int> _damaged;  // ids that are not drawn again
  JigsawPatterns _patterns;
};

// A uniformly random id from `from` up to but without `toExclusive` that is not excluded; -1 when all are.
int GetRandomWithExclude(int from, int toExclusive, std::span<const int> exclude);

}  // namespace game
