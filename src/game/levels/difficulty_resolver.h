// How many games of each difficulty the player has won of late: what their level is judged by.
#pragma once

#include <map>
#include <memory>
#include <set>

#include "base/terms/game_terms.h"

namespace game {

class CommonSaveManager;
class LevelDataUtils;

// A difficulty without a win has no entry.
using CompletedGames = std::map<base::LevelDifficulty, int>;

class IDifficultyResolver {
 public:
  virtual ~IDifficultyResolver() = default;
  // Of ordinary games in every mode. Days below 0: of all time; an empty filter: of every difficulty. Throws
  // std::out_of_range for 0 days.
  virtual CompletedGames GetCompletedGames(int lastNDays,
                                           const std::set<base::LevelDifficulty>& filter) const = 0;
  virtual void SetGameMode(base::GameMode mode) = 0;  // classic until then
  virtual base::LevelDifficulty GetDefaultDifficulty() const = 0;
};

class DifficultyResolverHelper {
 public:
  DifficultyResolverHelper(const CommonSaveManager& games, LevelDataUtils& difficulties)
      : _games(games), _difficulties(difficulties) {}

  // Counts every game as what it was called.
  std::unique_ptr<IDifficultyResolver> GetDefaultResolver() const;
  // Where the extreme levels have come, a classic game from before them counts one difficulty higher.
  std::unique_ptr<IDifficultyResolver> GetResolver() const;

 private:
  const CommonSaveManager& _games;
  LevelDataUtils& _difficulties;
};

}  // namespace game
