// Calculates the stars that the player earns in an ordinary level. Only used on phones.
#pragma once

#include "base/scope.h"
#include "core/settings/profiles.h"
#include "features/stars/rules/diff_progress_storage.h"
#include "features/stars/rules/diff_progress_time_limit_manager.h"
#include "game/analytics/feature_analytics.h"
#include "game/flow/hooks/feature_games.h"
#include "game/levels/saves/save_managers.h"

namespace stars {

class DiffProgressController final : public game::IDifficultyProgressController {
 public:
  struct Services {
    DiffProgressStorage& Storage;
    const DiffProgressTimeLimitManager* TimeLimits;  // null if the player's group has no stars
    game::IProgressSaveManager& SavedGames;
    const core::GameProfileManager& Profile;
    game::LevelEventsProvider& Events;
  };
  explicit DiffProgressController(const Services& services) : _services(services) {}

  bool IsActive() const override { return _services.Profile.TotalFinishedLevels() > 0; }
  void Subscribe(game::LevelController& level, base::GameType gameType) override;
  void Unsubscribe() override;

  // --- game screen
  bool NeedShowStarsInLevel() const override { return _isInLevel && _services.Storage.HasStars(); }
  int Streak() const override { return _services.Storage.Streak(); }
  int TypeOfPopup() const override { return _services.Storage.Type() == DiffProgressType::Stars_1 ? 1 : 2; }
  int GetTimeLimit(int levelId, base::LevelDifficulty difficulty) const override;

  // --- win screen
  bool NeedShowStarsOnWinScreen() const { return _hasStarsToShow; }
  int LastResolvedLevelStars() const { return _services.Storage.LastResolvedLevelStars(); }
  // Prevents the next win screen from showing the old stars again.
  void ClearStarsToShow() { _hasStarsToShow = false; }
  // Returns default values until the current level is solved.
  const game::FeatureAnalytics::DifficultyProgress& Analytics() const { return _analytics; }

  // --- list of difficulties
  bool NeedShowProgressIcon() const { return IsActive() && _services.Storage.HasStars(); }
  bool NeedShowProgressForDifficulty(base::LevelDifficulty difficulty) const {
    return difficulty == _services.Storage.ActiveDifficulty();
  }
  LevelAndProgress GetLevelAndProgress(base::LevelDifficulty difficulty) const {
    return _services.Storage.GetLevelAndProgress(difficulty);
  }

 private:
  void OnLevelFailed(const std::shared_ptr<game::ILevelMetaInfo>& failedLevel);
  void OnLevelSolved(game::BoardModel& board);
  void UpdateAnalytics(base::LevelDifficulty difficulty);

  Services _services;
  bool _isInLevel = false;
  bool _hasStarsToShow = false;
  game::FeatureAnalytics::DifficultyProgress _analytics;
  base::Scope _levelSubscriptions;
  // Restores the streak after a second chance.
  base::Subscription _streakRestoration;
};

}  // namespace stars
