// Selects the difficulty of levels that the player doesn't choose. It depends on the player's wins in the
// last week.
//
//   SudokuDcLevelDifficultyResolver resolver(ProjectContext::Get<UserLevelServices>());
//   days.GetNextLevel(GameType::DailyChallenge, mode, resolver.GetNextDifficulty());
#pragma once

#include "game/levels/difficulty_resolver.h"
#include "game/levels/probability_algorithm.h"
#include "game/levels/user_skill_data.h"

namespace core {
class GameProfileManager;
class IConfigController;
}  // namespace core

namespace game {

// The objects must exist longer than the resolvers.
struct UserLevelServices {
  const DifficultyResolverHelper& Sources;
  const LevelDataUtils& Difficulties;
  const ProbabilityAlgorithmData& Weights;
  UserSkillDataSerializationController& Skills;
  const core::GameProfileManager& Profile;
  const core::IConfigController& Config;
};

class UserLevelResolverBase {
 public:
  static constexpr int LastNDays = 7;

  UserLevelResolverBase(const UserLevelServices& services, std::unique_ptr<IDifficultyResolver> source)
      : _services(services), _source(std::move(source)) {}

  base::LevelDifficulty DefaultDifficulty() const { return _source->GetDefaultDifficulty(); }
  // Counts the wins of the last week, for the supported difficulties.
  CompletedGames GetCompletedGames() const;
  // Returns the difficulty that suits the player. This is the one with the most wins, or the hardest one with
  // wins if it has at least 80 % as many. If there are too few wins, returns the default difficulty. If the
  // remote value "new_common_user_skill" is 1, a single win this week is enough for a player with several
  // wins in total, and the last result for `type` is used in a week without wins.
  base::LevelDifficulty GetUserLevel(const CompletedGames& games, UserSkillType type);

 protected:
  const UserLevelServices& Services() const { return _services; }

 private:
  UserLevelServices _services;
  std::unique_ptr<IDifficultyResolver> _source;
};

class ILevelDifficultyResolver {
 public:
  virtual ~ILevelDifficultyResolver() = default;
  virtual base::LevelDifficulty UserLevel() = 0;
  virtual base::LevelDifficulty GetNextDifficulty() = 0;  // chosen at random, usually close to UserLevel()
};

class FavoriteLevelDifficultyResolver : public ILevelDifficultyResolver, public UserLevelResolverBase {
 public:
  FavoriteLevelDifficultyResolver(const UserLevelServices& services, UserSkillType skillType,
                                  std::unique_ptr<IDifficultyResolver> source)
      : UserLevelResolverBase(services, std::move(source)), _skillType(skillType) {}

  base::LevelDifficulty UserLevel() override { return GetUserLevel(GetCompletedGames(), _skillType); }
  base::LevelDifficulty GetNextDifficulty() override;

 private:
  UserSkillType _skillType;
};

// Used for the puzzle of the day.
struct StandardLevelDifficultyResolver final : FavoriteLevelDifficultyResolver {
  explicit StandardLevelDifficultyResolver(const UserLevelServices& services)
      : FavoriteLevelDifficultyResolver(services, UserSkillType::Standard,
                                        services.Sources.GetDefaultResolver()) {}
};

// Used for the daily challenge.
struct SudokuDcLevelDifficultyResolver final : FavoriteLevelDifficultyResolver {
  explicit SudokuDcLevelDifficultyResolver(const UserLevelServices& services)
      : FavoriteLevelDifficultyResolver(services, UserSkillType::Dc, services.Sources.GetResolver()) {}
};

// Used for tournaments and timed events, which define how the player's wins are counted.
struct TournamentsLevelDifficultyResolver final : FavoriteLevelDifficultyResolver {
  TournamentsLevelDifficultyResolver(const UserLevelServices& services,
                                     std::unique_ptr<IDifficultyResolver> source)
      : FavoriteLevelDifficultyResolver(services, UserSkillType::Standard, std::move(source)) {}
};

// Called after each win, so that the suitable difficulty is still known after a long break.
void RememberUserLevel(const UserLevelServices& services);

}  // namespace game
