// Tells the module who the player is and which games they win, and starts one when it asks.
#pragma once

#include "base/terms/game_terms.h"
#include "features/tournaments/host.h"
#include "game/flow/start/start_level_controller.h"
#include "game/levels/level_provider.h"
#include "game/levels/user_level_resolver.h"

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
  int ScoreGroup() const override { return 1; }  // the game doesn't tell players apart by skill
  // Goes on with the saved game, or starts one of the difficulty that the player usually wins.
  void PlayLevelRequested(engine::Node& button) override;

  void LevelCompleted(const base::LevelSignalData& level);  // if its kind and difficulty count
  void LevelCompleted(int score) { OnLevelCompleted.Invoke(score); }

 private:
  Services _services;
  game::TournamentsLevelDifficultyResolver _difficulties;
  AuthUserInfo _user;
};

}  // namespace tournaments
