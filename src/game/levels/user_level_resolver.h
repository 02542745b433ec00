// The difficulty of levels that the player doesn't choose: that of their wins in the last week.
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

// All of it outlives the resolvers.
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
  // Of the last days and the supported difficulties.
  CompletedGames GetCompletedGames() const;
  // The difficulty that was won most, or the hardest if that was won nearly as often. With too few wins the
  // default; under "new_common_user_skill" any win will do, and the answer is remembered for `type`.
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
  virtual base::LevelDifficulty GetNextDifficulty() = 0;  // drawn around that, anew each time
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

// For the puzzle of the day.
struct StandardLevelDifficultyResolver final : FavoriteLevelDifficultyResolver {
  explicit StandardLevelDifficultyResolver(const UserLevelServices& services)
      : FavoriteLevelDifficultyResolver(services, UserSkillType::Standard,
                                        services.Sources.GetDefaultResolver()) {}
};

// For the daily challenge.
struct SudokuDcLevelDifficultyResolver final : FavoriteLevelDifficultyResolver {
  explicit SudokuDcLevelDifficultyResolver(const UserLevelServices& services)
      : FavoriteLevelDifficultyResolver(services, UserSkillType::Dc, services.Sources.GetResolver()) {}
};

// For tournaments and races, which bring their own way of counting.
struct TournamentsLevelDifficultyResolver final : FavoriteLevelDifficultyResolver {
  TournamentsLevelDifficultyResolver(const UserLevelServices& services,
                                     std::unique_ptr<IDifficultyResolver> source)
      : FavoriteLevelDifficultyResolver(services, UserSkillType::Standard, std::move(source)) {}
};

// After a win: a pause would leave nothing to judge the player by.
void RememberUserLevel(const UserLevelServices& services);

}  // namespace game
