#include "game/levels/difficulty/difficulty_resolver.h"

#include <stdexcept>

#include "base/runtime.h"
#include "base/time_utils.h"
#include "game/levels/difficulty/level_data_utils.h"
#include "game/levels/saves/played_levels.h"

namespace game {

using base::GameMode;
using base::LevelDifficulty;

namespace {
// Returns the Unix timestamp of `days` days ago, or 0 if `days` is negative, which means all time.
std::int64_t FindStartOfLastDays(int days) {
  if (days == 0) throw std::out_of_range("Cannot be zero (lastNDays)");
  return days < 0 ? 0 : base::ToUnixTimestamp(base::Runtime::Current().clock->UtcNow().AddDays(-days));
}

CompletedGames FilterDifficulties(const std::set<LevelDifficulty>& filter, CompletedGames games) {
  const auto isExcluded = [&](const auto& winsAtDifficulty) {
    return !filter.contains(winsAtDifficulty.first);
  };
  if (!filter.empty()) std::erase_if(games, isExcluded);
  return games;
}

class DifficultyResolverDefault : public IDifficultyResolver {
 public:
  DifficultyResolverDefault(const CommonSaveManager& saveManager, const LevelDataUtils& difficulties)
      : _saveManager(saveManager), _difficulties(difficulties) {}

  CompletedGames GetCompletedGames(int lastNDays, const std::set<LevelDifficulty>& filter) const override {
    return FilterDifficulties(filter, _saveManager.CountCompletedLevels(FindStartOfLastDays(lastNDays)));
  }
  void SetGameMode(GameMode mode) override { _mode = mode; }
  LevelDifficulty GetDefaultDifficulty() const override {
    return _mode == GameMode::Killer ? _difficulties.KillerDefaultDifficulty
                                     : _difficulties.ClassicDefaultDifficulty;
  }

 protected:
  const CommonSaveManager& _saveManager;
  const LevelDataUtils& _difficulties;
  GameMode _mode = GameMode::Classic;
};

class DifficultyResolverSeparated final : public DifficultyResolverDefault {
 public:
  using DifficultyResolverDefault::DifficultyResolverDefault;

  CompletedGames GetCompletedGames(int lastNDays, const std::set<LevelDifficulty>& filter) const override {
    if (_mode == GameMode::Killer) return DifficultyResolverDefault::GetCompletedGames(lastNDays, filter);
    const std::set supported(_difficulties.SupportedDifficulties.begin(),
                             _difficulties.SupportedDifficulties.end());
    const std::int64_t periodStart = FindStartOfLastDays(lastNDays);
    const std::int64_t extremeLevelsStart = _difficulties.ExtremeLevelUnixTimestamp();
    CompletedGames games = FilterDifficulties(
        supported, _saveManager.CountCompletedLevels(std::max(periodStart, extremeLevelsStart)));
    for (const auto& [difficulty, count] :
         FilterDifficulties(supported, _saveManager.CountCompletedLevels(periodStart, extremeLevelsStart)))
      games[LevelDataUtils::GetNextDifficulty(difficulty)] += count;
    return games;
  }
};
}  // namespace

std::unique_ptr<IDifficultyResolver> DifficultyResolverHelper::GetDefaultResolver() const {
  return std::make_unique<DifficultyResolverDefault>(_saveManager, _difficulties);
}

std::unique_ptr<IDifficultyResolver> DifficultyResolverHelper::GetResolver() const {
  if (_difficulties.GetLevelsPack() != LevelsPack::DefaultExtreme) return GetDefaultResolver();
  return std::make_unique<DifficultyResolverSeparated>(_saveManager, _difficulties);
}

}  // namespace game
