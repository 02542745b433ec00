// Starts today's puzzle, or continues the saved game.
#pragma once

#include "features/puzzle_of_the_day/rules/data.h"
#include "features/puzzle_of_the_day/rules/level_locker.h"
#include "game/flow/start/start_level_controller.h"
#include "game/levels/difficulty/user_level_resolver.h"

namespace puzzle_of_the_day {

// Picks the level for a day, which is the same on every device. If there are no levels of this difficulty,
// uses the next easier one.
std::optional<SudokuOfTheDayLevelData> PickLevel(const SudokuOfTheDayData::Levels& levels,
                                                 base::LevelDifficulty difficulty, std::int64_t dayTimestamp);

class SudokuOfTheDayLevelStarter {
 public:
  struct Services {
    SudokuOfTheDayData& Data;
    const SudokuOfTheDayModel& Model;
    game::ISudokuOfTheDaySaveManager& Saves;
    game::ILevelProvider& Levels;
    game::StartLevelController& Start;
    const game::UserLevelServices& UserLevel;
    core::IDataProvider& Store;
  };
  explicit SudokuOfTheDayLevelStarter(const Services& services);

  void StartLevel();
  // PrepareCrossSceneData() and GetLevelConfig() throw an exception if there is no level.
  game::CrossSceneData PrepareCrossSceneData();
  game::LevelConfig GetLevelConfig(base::LevelDifficulty difficulty);

 private:
  Services _services;
  game::StandardLevelDifficultyResolver _difficultyResolver;
  SudokuOfTheDayLevelLocker _levelLocker;
};

}  // namespace puzzle_of_the_day
