#include "game/levels/packs/board_storage.h"

namespace game {

using base::LevelDifficulty;

BoardStorage::BoardStorage(std::vector<BoardCollectionSettings> collections) {
  for (auto& settings : collections) {
    const LevelDifficulty difficulty = settings.Difficulty;
    _boards[difficulty].emplace_back(std::move(settings));
  }
}

std::set<LevelDifficulty> BoardStorage::GetAvailableDifficulties() const {
  std::set<LevelDifficulty> difficulties;
  for (const auto& [difficulty, collections] : _boards) difficulties.insert(difficulty);
  return difficulties;
}

std::optional<LevelConfig> BoardStorage::TryGetLevel(const LevelProperties& criteria) {
  for (auto& [difficulty, collections] : _boards) {
    if (criteria.difficulty && *criteria.difficulty != difficulty) continue;
    for (BoardCollection& collection : collections) {
      if (criteria.difficultyFactor && !collection.ContainsDifficultyFactor(*criteria.difficultyFactor))
        continue;
      if (auto level = collection.TryGetLevel(criteria)) return level;
    }
  }
  return {};
}

std::optional<SelectedLevel> BoardStorage::TryGetLevelFilteredOrAny(LevelDifficulty difficulty,
                                                                    std::span<const int> exclude) {
  const auto collectionsOfDifficulty = _boards.find(difficulty);
  if (collectionsOfDifficulty == _boards.end()) return {};
  for (BoardCollection& collection : collectionsOfDifficulty->second)
    if (auto level = collection.TryGetLevelFilteredOrAny(exclude)) return level;
  return {};
}

int BoardStorage::GetFirstLevelId(LevelDifficulty difficulty) const {
  const auto collectionsOfDifficulty = _boards.find(difficulty);
  return collectionsOfDifficulty == _boards.end()
             ? -1
             : collectionsOfDifficulty->second.front().Settings().StartIndex;
}

}  // namespace game
