// Opens today's puzzle: the saved game, or else the level that was handed out today, or else the one that the
// date picks for the player's difficulty.
#pragma once

#include "features/puzzle_of_the_day/rules/data.h"
#include "features/puzzle_of_the_day/rules/level_locker.h"
#include "game/flow/start/start_level_controller.h"
#include "game/levels/user_level_resolver.h"

namespace puzzle_of_the_day {

// The same on every device. A difficulty without rows gives way to the next easier one; none when even the
// easiest has none.
std::optional<SudokuOfTheDayLevelData> PickLevel(const SudokuOfTheDayData::Levels& levels,
                                                 base::LevelDifficulty difficulty, std::int64_t day);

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
  // These throw when there is no level to play, and the start then ends in the menu.
  game::CrossSceneData PrepareCrossSceneData();
  game::LevelConfig GetLevelConfig(base::LevelDifficulty difficulty);

 private:
  Services _services;
  game::StandardLevelDifficultyResolver _difficultyResolver;
  SudokuOfTheDayLevelLocker _levelLocker;
};

}  // namespace puzzle_of_the_day
