// Selects the difficulty if the player doesn't choose it. It depends on the levels that they won in the last
// week.
//
//   SudokuDcLevelDifficultyResolver resolver(ProjectContext::Get<UserLevelServices>());
//   days.GetNextLevel(GameType::DailyChallenge, mode, resolver.GetNextDifficulty());
#pragma once

#include "game/levels/difficulty/difficulty_resolver.h"
#include "game/levels/difficulty/probability_algorithm.h"
#include "game/levels/difficulty/user_skill_data.h"

namespace core {
class GameProfileManager;
class IConfigController;
}  // namespace core

namespace game {

// The objects that the resolvers need. They must outlive the resolvers.
struct UserLevelServices {
  const DifficultyResolverHelper& DifficultyResolvers;
  const LevelDataUtils& Difficulties;
  const ProbabilityAlgorithmData& Weights;
  UserSkillDataSerializationController& Skills;
  const core::GameProfileManager& Profile;
  const core::IConfigController& Config;
};

class UserLevelResolverBase {
 public:
  static constexpr int LastNDays = 7;

  UserLevelResolverBase(const UserLevelServices& services,
                        std::unique_ptr<IDifficultyResolver> difficultyResolver)
      : _services(services), _difficultyResolver(std::move(difficultyResolver)) {}

  base::LevelDifficulty DefaultDifficulty() const { return _difficultyResolver->GetDefaultDifficulty(); }
  // Counts the wins of the last week at each supported difficulty.
  CompletedGames GetCompletedGames() const;
  // Returns the difficulty that suits the player. If `games` contains fewer than three wins, this is the
  // default difficulty. Otherwise, it is the one with the most wins in `games`. But if the hardest difficulty
  // that they have won has at least 80 % as many wins, returns that one.
  //
  // If "new_common_user_skill" is 1 in the remote configuration, there are two differences. The player needs
  // three wins in total, not three in `games`. And the result is stored for `type`. While `games` is empty,
  // the stored difficulty is returned.
  base::LevelDifficulty GetUserLevel(const CompletedGames& games, UserSkillType type);
  // Stores the difficulty that suits the player, if "new_common_user_skill" is 1. See GetUserLevel().
  void RememberUserLevel(const CompletedGames& games, UserSkillType type);

 protected:
  const UserLevelServices& Services() const { return _services; }

 private:
  bool RemembersUserLevel() const;

  UserLevelServices _services;
  std::unique_ptr<IDifficultyResolver> _difficultyResolver;
};

class FavoriteLevelDifficultyResolver : public UserLevelResolverBase {
 public:
  FavoriteLevelDifficultyResolver(const UserLevelServices& services, UserSkillType skillType,
                                  std::unique_ptr<IDifficultyResolver> difficultyResolver)
      : UserLevelResolverBase(services, std::move(difficultyResolver)), _skillType(skillType) {}

  base::LevelDifficulty UserLevel() { return GetUserLevel(GetCompletedGames(), _skillType); }
  base::LevelDifficulty GetNextDifficulty();  // random, usually close to UserLevel()

 private:
  UserSkillType _skillType;
};
using ILevelDifficultyResolver = FavoriteLevelDifficultyResolver;

// Selects the difficulty of a single level. The puzzle of the day uses this.
struct StandardLevelDifficultyResolver final : FavoriteLevelDifficultyResolver {
  explicit StandardLevelDifficultyResolver(const UserLevelServices& services)
      : FavoriteLevelDifficultyResolver(services, UserSkillType::Standard,
                                        services.DifficultyResolvers.GetDefaultResolver()) {}
};

// Selects the difficulty of the daily challenge.
struct SudokuDcLevelDifficultyResolver final : FavoriteLevelDifficultyResolver {
  explicit SudokuDcLevelDifficultyResolver(const UserLevelServices& services)
      : FavoriteLevelDifficultyResolver(services, UserSkillType::Dc,
                                        services.DifficultyResolvers.GetResolver()) {}
};

// Selects the difficulty of the ordinary levels that tournaments and live events start.
struct TournamentsLevelDifficultyResolver final : FavoriteLevelDifficultyResolver {
  TournamentsLevelDifficultyResolver(const UserLevelServices& services,
                                     std::unique_ptr<IDifficultyResolver> difficultyResolver)
      : FavoriteLevelDifficultyResolver(services, UserSkillType::Standard, std::move(difficultyResolver)) {}
};

// Call this after each win. Stores the difficulty that suits the player, for use after a long break.
void UpdateStoredUserLevels(const UserLevelServices& services);

}  // namespace game
