// The levels of one game mode, grouped by difficulty. Daily challenges have a separate storage.
#pragma once

#include <map>
#include <set>

#include "game/levels/packs/board_collection.h"

namespace game {

class BoardStorage {
 public:
  // If a difficulty has several collections, they are searched in this order.
  explicit BoardStorage(std::vector<BoardCollectionSettings> collections);

  std::set<base::LevelDifficulty> GetAvailableDifficulties() const;
  std::optional<LevelConfig> TryGetLevel(const LevelProperties& criteria);
  // Returns a random level that isn't in `exclude`. If all levels are, returns any of them.
  std::optional<SelectedLevel> TryGetLevelFilteredOrAny(base::LevelDifficulty difficulty,
                                                        std::span<const int> exclude);
  int GetFirstLevelId(base::LevelDifficulty difficulty) const;  // −1 if there are no levels

 private:
  std::map<base::LevelDifficulty, std::vector<BoardCollection>> _boards;
};

using ILevelStorage = BoardStorage;

}  // namespace game
