/*
 * Counts the player's wins at each difficulty over a number of days and supplies the default
 * difficulty for the game mode. The helper chooses between two resolvers by the current pack. The
 * plain one takes the counts as the save manager returns them. The other one splits the period at
 * the time when the extreme levels came and moves the earlier wins up by one difficulty. The mode
 * is Classic until SetGameMode() is called, so it must be set before a Killer query.
 */
#include "game/levels/difficulty_resolver.h"

#include <stdexcept>

#include "base/runtime.h"
#include "base/time_utils.h"
#include "game/levels/level_data_utils.h"
#include "game/levels/save_database.h"

namespace game {

using base::GameMode;
using base::LevelDifficulty;

namespace {
// Returns the Unix timestamp of `days` days ago, or 0 if `days` is negative, which means all time.
std::int64_t StartOfLastDays(int days) {
  // Zero is rejected because it would give a period that starts now and so contains no games.
  if (days == 0) throw std::out_of_range("Cannot be zero (lastNDays)");
  return days < 0 ? 0 : base::ToUnixTimestamp(base::Runtime::Current().clock->UtcNow().AddDays(-days));
}

CompletedGames Only(const std::set<LevelDifficulty>& filter, CompletedGames games) {
  // An empty filter must be skipped, as it would otherwise erase every entry.
  if (!filter.empty()) std::erase_if(games, [&](const auto& won) { return !filter.contains(won.first); });
  return games;
}

// Holds references only, so the save manager and the difficulties must outlive the resolver.
class DifficultyResolverDefault : public IDifficultyResolver {
 public:
  DifficultyResolverDefault(const CommonSaveManager& games, const LevelDataUtils& difficulties)
      : _games(games), _difficulties(difficulties) {}

  CompletedGames GetCompletedGames(int lastNDays, const std::set<LevelDifficulty>& filter) const override {
    return Only(filter, _games.CountCompletedLevels(StartOfLastDays(lastNDays)));
  }
  void SetGameMode(GameMode mode) override { _mode = mode; }
  LevelDifficulty GetDefaultDifficulty() const override {
    return _mode == GameMode::Killer ? _difficulties.KillerDefaultDifficulty
                                     : _difficulties.ClassicDefaultDifficulty;
  }

 protected:
  const CommonSaveManager& _games;
  const LevelDataUtils& _difficulties;
  GameMode _mode = GameMode::Classic;
};

// Replaces only the counting. The default difficulty and the mode are inherited.
class DifficultyResolverSeparated final : public DifficultyResolverDefault {
 public:
  using DifficultyResolverDefault::DifficultyResolverDefault;

  CompletedGames GetCompletedGames(int lastNDays, const std::set<LevelDifficulty>& filter) const override {
    // Killer wins are not moved up, so the plain count is enough.
    if (_mode == GameMode::Killer) return DifficultyResolverDefault::GetCompletedGames(lastNDays, filter);
    const std::set supported(_difficulties.SupportedDifficulties.begin(),
                             _difficulties.SupportedDifficulties.end());
    const std::int64_t start = StartOfLastDays(lastNDays);
    const std::int64_t change = _difficulties.ExtremeLevelUnixTimestamp();
    // If the period starts at 100 and the change was at 160, this counts from 160 on, and the loop
    // below handles 100 to 160. If the change came before the period, this count covers the whole
    // period.
    CompletedGames games = Only(supported, _games.CountCompletedLevels(std::max(start, change)));
    // Three earlier wins at Hard and two later ones at Expert give Expert 5. The filter has to
    // come before the shift, because GetNextDifficulty() turns an unlisted difficulty into Legend.
    for (const auto& [difficulty, count] : Only(supported, _games.CountCompletedLevels(start, change)))
      games[LevelDataUtils::GetNextDifficulty(difficulty)] += count;
    return games;
  }
};
}  // namespace

std::unique_ptr<IDifficultyResolver> DifficultyResolverHelper::GetDefaultResolver() const {
  return std::make_unique<DifficultyResolverDefault>(_games, _difficulties);
}

std::unique_ptr<IDifficultyResolver> DifficultyResolverHelper::GetResolver() const {
  // Only this pack needs the split. With the others, both functions of the helper return the same
  // kind of resolver.
  if (_difficulties.GetLevelsPack() != LevelsPack::DefaultExtreme) return GetDefaultResolver();
  return std::make_unique<DifficultyResolverSeparated>(_games, _difficulties);
}

}  // namespace game
