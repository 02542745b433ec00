// Counts the player's recent wins at each difficulty, to find the difficulty that suits them.
#pragma once

#include <map>
#include <memory>
#include <set>

#include "base/terms/game_terms.h"

namespace game {

class CommonSaveManager;
class LevelDataUtils;

// Difficulties without a win have no entry.
using CompletedGames = std::map<base::LevelDifficulty, int>;

class IDifficultyResolver {
 public:
  virtual ~IDifficultyResolver() = default;
  // Counts the wins in ordinary levels during the last `lastNDays` days, or all wins if the number is
  // negative. Throws std::out_of_range if it is 0.
  //
  // Only counts the difficulties in `filter`, or all of them if it is empty. But a resolver from
  // GetResolver() may ignore `filter` and always count the supported difficulties.
  virtual CompletedGames GetCompletedGames(int lastNDays,
                                           const std::set<base::LevelDifficulty>& filter) const = 0;
  // Sets the mode for which a difficulty is selected. It is classic by default.
  virtual void SetGameMode(base::GameMode mode) = 0;
  virtual base::LevelDifficulty GetDefaultDifficulty() const = 0;
};

class DifficultyResolverHelper {
 public:
  DifficultyResolverHelper(const CommonSaveManager& saveManager, const LevelDataUtils& difficulties)
      : _saveManager(saveManager), _difficulties(difficulties) {}

  // The returned resolver counts each win towards the difficulty that the level had.
  std::unique_ptr<IDifficultyResolver> GetDefaultResolver() const;
  // Like GetDefaultResolver(), but wins from before the "Extreme" levels became available count towards the
  // next harder difficulty. This doesn't apply to killer mode.
  std::unique_ptr<IDifficultyResolver> GetResolver() const;

 private:
  const CommonSaveManager& _saveManager;
  const LevelDataUtils& _difficulties;
};

}  // namespace game
