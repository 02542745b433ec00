// Provides the tournaments module with the current user, and notifies it when the player wins a level. Also
// starts a level if the module requests it.
#pragma once

#include "base/terms/game_terms.h"
#include "features/tournaments/host.h"
#include "game/flow/start/start_level_controller.h"
#include "game/levels/difficulty/user_level_resolver.h"
#include "game/levels/selection/level_provider.h"

namespace tournaments {

class TournamentsAppStateSender final : public ITournamentsAppStateSender {
 public:
  struct Services {
    const content::IApplication& Application;
    game::ILevelProvider& Levels;
    game::StartLevelController& LevelController;
    const game::UserLevelServices& UserLevel;
    const ITournamentsUiAdapter& UiAdapter;
  };
  explicit TournamentsAppStateSender(const Services& services);

  AuthUserInfo GetAuthUserInfo() override;
  int ScoreGroup() const override { return 1; }  // this game doesn't group players by skill
  // Continues the saved game. If there is none, starts a new level of a difficulty that suits the player.
  void PlayLevelRequested(engine::Node& button) override;

  // Reports a won level if its game type and difficulty count for tournaments.
  void LevelCompleted(const base::LevelSignalData& level);
  void LevelCompleted(int score) { OnLevelCompleted.Invoke(score); }

 private:
  Services _services;
  game::TournamentsLevelDifficultyResolver _difficultyResolver;
  AuthUserInfo _user;
};

}  // namespace tournaments
