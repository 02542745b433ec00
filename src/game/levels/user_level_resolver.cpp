#include "game/levels/user_level_resolver.h"

#include <algorithm>

#include "base/terms/keys.h"
#include "core/settings/gameplay_rules.h"
#include "core/settings/profiles.h"
#include "game/levels/level_data_utils.h"

namespace game {

using base::LevelDifficulty;

namespace {
constexpr int MinWins = 3;

int CountAll(const CompletedGames& games) {
  int all = 0;
  for (const auto& [difficulty, count] : games) all += count;
  return all;
}

// Returns the difficulty that suits the player, based on `games`, which must contain at least one win. If two
// difficulties have the same number of wins, the easier one is used.
LevelDifficulty FindSuitableDifficulty(const CompletedGames& games,
                                       const std::vector<LevelDifficulty>& supported) {
  const auto& [mostWon, most] = *std::ranges::max_element(games, {}, &CompletedGames::value_type::second);
  if (supported.empty()) return mostWon;
  for (LevelDifficulty hardest = supported.back(); hardest != LevelDifficulty::Easy;
       hardest = LevelDataUtils::GetPreviousDifficulty(hardest)) {
    const auto won = games.find(hardest);
    if (won != games.end() && won->second > 0) return 5 * won->second >= 4 * most ? hardest : mostWon;
  }
  return mostWon;
}
}  // namespace

CompletedGames UserLevelResolverBase::GetCompletedGames() const {
  const auto& supported = _services.Difficulties.SupportedDifficulties;
  return _source->GetCompletedGames(LastNDays, {supported.begin(), supported.end()});
}

LevelDifficulty UserLevelResolverBase::GetUserLevel(const CompletedGames& games, UserSkillType type) {
  const auto& supported = _services.Difficulties.SupportedDifficulties;
  const int wins = CountAll(games);
  if (core::ConfigHelper(_services.Config).GetIntLikeBool(base::ExtendedParams::CommonUserSkill, 0) != 1)
    return wins < MinWins ? DefaultDifficulty() : FindSuitableDifficulty(games, supported);

  if (_services.Profile.TotalFinishedMainLevels() < MinWins) return DefaultDifficulty();
  if (wins > 0) _services.Skills.SetPrevSkillByType(type, FindSuitableDifficulty(games, supported));
  const LevelDifficulty level = _services.Skills.GetPrevSkillByType(type);
  return level == LevelDifficulty::Undefined ? DefaultDifficulty() : level;
}

LevelDifficulty FavoriteLevelDifficultyResolver::GetNextDifficulty() {
  return DifficultyProbabilityAlgorithm::Get(UserLevel(), Services().Weights,
                                             Services().Difficulties.SupportedDifficulties);
}

void RememberUserLevel(const UserLevelServices& services) {
  UserLevelResolverBase player(services, services.Sources.GetResolver());
  const CompletedGames games = player.GetCompletedGames();
  for (const auto type : {UserSkillType::Standard, UserSkillType::Dc, UserSkillType::Lo})
    player.GetUserLevel(games, type);
}

}  // namespace game
