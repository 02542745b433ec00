// The levels of one game mode, grouped by difficulty. Daily challenges have a separate storage.
#pragma once

#include <map>
#include <set>

#include "game/levels/packs/board_collection.h"

namespace game {

class ILevelStorage {
 public:
  virtual ~ILevelStorage() = default;
  virtual std::set<base::LevelDifficulty> GetAvailableDifficulties() const = 0;
  virtual std::optional<LevelConfig> TryGetLevel(const LevelProperties& criteria) = 0;
  virtual std::optional<SelectedLevel> TryGetLevelFilteredOrAny(base::LevelDifficulty difficulty,
                                                                std::span<const int> exclude) = 0;
  // Returns −1 if there are no levels of this difficulty.
  virtual int GetFirstLevelId(base::LevelDifficulty difficulty) const = 0;
};

class BoardStorage final : public ILevelStorage {
 public:
  // If a difficulty has several collections, they are searched in this order.
  explicit BoardStorage(std::vector<BoardCollectionSettings> collections);

  std::set<base::LevelDifficulty> GetAvailableDifficulties() const override;
  std::optional<LevelConfig> TryGetLevel(const LevelProperties& criteria) override;
  std::optional<SelectedLevel> TryGetLevelFilteredOrAny(base::LevelDifficulty difficulty,
                                                        std::span<const int> exclude) override;
  int GetFirstLevelId(base::LevelDifficulty difficulty) const override;

 private:
  std::map<base::LevelDifficulty, std::vector<BoardCollection>> _boards;
};

}  // namespace game
