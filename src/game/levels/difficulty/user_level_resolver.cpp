/*
 * Estimates the player's level from their wins at each difficulty. The counts come from the
 * difficulty resolver. Too few wins give the default difficulty, otherwise the most-won or the
 * hardest-won one is chosen. If the remote setting is on, the estimate passes through the skill
 * store, so it is still there after a week without wins. GetNextDifficulty() then uses the level
 * to select the weights for a random choice.
 */
#include "game/levels/difficulty/user_level_resolver.h"

#include <algorithm>

#include "base/terms/keys.h"
#include "core/settings/config_controller.h"
#include "core/settings/profiles.h"
#include "game/levels/difficulty/level_data_utils.h"

namespace game {

using base::LevelDifficulty;

namespace {
constexpr int MinWins = 3;

int CountAllWins(const CompletedGames& games) {
  int winCount = 0;
  for (const auto& [difficulty, count] : games) winCount += count;
  return winCount;
}

int CountWins(const CompletedGames& games, LevelDifficulty difficulty) {
  const auto wins = games.find(difficulty);
  return wins == games.end() ? 0 : wins->second;
}

// Returns Easy if no harder difficulty was won.
LevelDifficulty FindHardestWonDifficulty(const CompletedGames& games, LevelDifficulty hardestSupported) {
  LevelDifficulty difficulty = hardestSupported;
  // GetPreviousDifficulty() returns Easy at the bottom of its list and for unlisted difficulties,
  // so the loop ends.
  while (difficulty != LevelDifficulty::Easy && CountWins(games, difficulty) <= 0)
    difficulty = LevelDataUtils::GetPreviousDifficulty(difficulty);
  return difficulty;
}

// Returns the difficulty that suits the player (see GetUserLevel()). `games` must contain at least one win.
LevelDifficulty FindSuitableDifficulty(const CompletedGames& games,
                                       const std::vector<LevelDifficulty>& supported) {
  // On a tie, max_element() keeps the first entry in the order of the map. For an empty map it
  // returns end(), which must not be dereferenced, so the callers check for wins first.
  const auto& [mostWonDifficulty, mostWins] =
      *std::ranges::max_element(games, {}, &CompletedGames::value_type::second);
  if (supported.empty()) return mostWonDifficulty;
  // The supported difficulties must be sorted from easy to hard, because the search starts at the
  // last one.
  const LevelDifficulty hardestWonDifficulty = FindHardestWonDifficulty(games, supported.back());
  const bool hasWonHarderThanEasy = hardestWonDifficulty != LevelDifficulty::Easy;
  if (!hasWonHarderThanEasy) return mostWonDifficulty;

  constexpr int MinWinsInPercent = 80;
  // If Medium has the most wins, 10, then 8 wins at Hard give 800 >= 800 and select Hard. With 7
  // wins, 700 is too few, and Medium stays.
  const bool hasSimilarWins = 100 * CountWins(games, hardestWonDifficulty) >= MinWinsInPercent * mostWins;
  return hasSimilarWins ? hardestWonDifficulty : mostWonDifficulty;
}
}  // namespace

CompletedGames UserLevelResolverBase::GetCompletedGames() const {
  const auto& supported = _services.Difficulties.SupportedDifficulties;
  return _difficultyResolver->GetCompletedGames(LastNDays, {supported.begin(), supported.end()});
}

bool UserLevelResolverBase::RemembersUserLevel() const {
  return core::ConfigHelper(_services.Config).GetIntLikeBool(base::ExtendedParams::CommonUserSkill, 0) == 1;
}

void UserLevelResolverBase::RememberUserLevel(const CompletedGames& games, UserSkillType type) {
  const bool hasEnoughWins = _services.Profile.TotalFinishedMainLevels() >= MinWins;
  const bool hasRecentWins = CountAllWins(games) > 0;
  // Without recent wins there is nothing to calculate from, so the stored difficulty is left
  // alone.
  if (!RemembersUserLevel() || !hasEnoughWins || !hasRecentWins) return;
  _services.Skills.SetPrevSkillByType(
      type, FindSuitableDifficulty(games, _services.Difficulties.SupportedDifficulties));
}

LevelDifficulty UserLevelResolverBase::GetUserLevel(const CompletedGames& games, UserSkillType type) {
  const bool isRemembered = RemembersUserLevel();
  // With the setting on, one recent win is enough for a new estimate, provided that the total has
  // reached MinWins.
  const int winCount = isRemembered ? _services.Profile.TotalFinishedMainLevels() : CountAllWins(games);
  if (winCount < MinWins) return DefaultDifficulty();
  if (!isRemembered) return FindSuitableDifficulty(games, _services.Difficulties.SupportedDifficulties);
  // Storing comes before reading, so that recent wins already affect the result.
  RememberUserLevel(games, type);
  const LevelDifficulty rememberedLevel = _services.Skills.GetPrevSkillByType(type);
  // Nothing may be stored yet, for example if the player has three older wins but none in the last
  // week.
  return rememberedLevel == LevelDifficulty::Undefined ? DefaultDifficulty() : rememberedLevel;
}

LevelDifficulty FavoriteLevelDifficultyResolver::GetNextDifficulty() {
  return DifficultyProbabilityAlgorithm::Get(UserLevel(), Services().Weights,
                                             Services().Difficulties.SupportedDifficulties);
}

// Counts the games once and stores the same result for all three types. If the remote setting is
// off, RememberUserLevel() returns without storing anything.
void UpdateStoredUserLevels(const UserLevelServices& services) {
  UserLevelResolverBase resolver(services, services.DifficultyResolvers.GetResolver());
  const CompletedGames games = resolver.GetCompletedGames();
  for (const auto type : {UserSkillType::Standard, UserSkillType::Dc, UserSkillType::Lo})
    resolver.RememberUserLevel(games, type);
}

}  // namespace game
