// Starts the level of a day, or asks the player whether to continue a saved one.
#pragma once

#include "base/scope.h"
#include "features/daily/host/level_locker.h"
#include "game/core/play/level_services.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/flow/start/start_level_controller.h"
#include "game/levels/difficulty/user_level_resolver.h"
#include "game/levels/selection/next_level_providers.h"

namespace ui {
class WindowsManager;
}

namespace daily {

class IDailyChallengeAppStateSender;

class DailyLevelStarter {
 public:
  struct Services {
    const game::UserLevelServices& UserLevel;
    game::ILevelProvider& Levels;  // the levels of the daily challenge
    game::IDcSaveManager& Saves;
    game::ILastGameResultStore& LastResult;
    game::StartLevelController& Start;
    core::IDataProvider& Store;
    ui::WindowsManager& ClientWindows;  // for the question whether to continue
  };
  // The starter raises CloseDailyUI of `appStateSender` before a level opens, and AppPopupStateChanged when
  // the question opens or closes.
  DailyLevelStarter(const Services& services, IDailyChallengeAppStateSender& appStateSender);

  // If the day's level was saved, asks the player whether to continue it. Continues it without asking if the
  // player has tapped the banner.
  void Start(const game::DcLevelInfo& levelInfo);
  // For testing: starts the given level as today's challenge.
  void StartDebug(int id, base::LevelDifficulty difficulty);

  base::LevelDifficulty UserLevel() { return _difficultyResolver.UserLevel(); }
  const std::string& LevelId() const { return _levelId; }  // id of the level that was started last
  void SetLevelId(std::string gameId) { _levelId = std::move(gameId); }

 private:
  std::optional<game::LevelConfig> ChooseLevel(base::DateTime date);
  void StartSavedOrNewGame(const std::optional<game::LevelProgress>& savedGame,
                           const game::DcLevelInfo& levelInfo);
  void AskToContinueOrRestart(const game::LevelProgress& savedGame, const game::DcLevelInfo& levelInfo);
  void StartGame(const game::LevelProgress& levelProgress, const game::DcLevelInfo& levelInfo,
                 std::string_view startScreen);

  Services _services;
  IDailyChallengeAppStateSender& _appStateSender;
  game::SudokuDcLevelDifficultyResolver _difficultyResolver;
  game::SequentialLevelProvider _levelProvider;
  SudokuDcLevelLocker _locker;
  std::string _levelId;
  base::Scope _scope;
};

}  // namespace daily
