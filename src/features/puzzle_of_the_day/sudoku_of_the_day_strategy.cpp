#include "features/puzzle_of_the_day/sudoku_of_the_day_strategy.h"

#include "game/flow/kinds/level_meta_infos.h"
#include "game/levels/saves/save_managers.h"

namespace puzzle_of_the_day {

using game::As;
using game::ILevelMetaInfo;
using game::SudokuOfTheDayLevelInfo;

void SudokuOfTheDayStrategy::OnLevelFailed(const game::LevelData* /*data*/, const ILevelMetaInfo* info,
                                           float /*progress*/) {
  ClearProgress({}, info);
}

void SudokuOfTheDayStrategy::SaveProgress(const ILevelMetaInfo* info, const game::BoardModel& model) {
  if (As<SudokuOfTheDayLevelInfo>(info)) _saves.SaveLevelProgress(model);
}

std::optional<game::LevelProgress> SudokuOfTheDayStrategy::LoadLevelProgress(
    const game::LevelConfig& /*config*/, const ILevelMetaInfo* info) {
  return As<SudokuOfTheDayLevelInfo>(info) ? _saves.LoadLevelProgress() : std::nullopt;
}

void SudokuOfTheDayStrategy::ClearProgress(const game::LevelConfig& /*config*/, const ILevelMetaInfo* info) {
  if (As<SudokuOfTheDayLevelInfo>(info)) _saves.ClearSavedProgress();
}

void SudokuOfTheDayStrategy::ChangedSaveOnNewGame(const game::LevelConfig& config,
                                                  const ILevelMetaInfo* info) {
  if (LoadLevelProgress(config, info)) ClearProgress(config, info);
}

}  // namespace puzzle_of_the_day
