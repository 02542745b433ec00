#include "features/puzzle_of_the_day/rules/save_manager.h"

#include "base/terms/constants.h"
#include "game/core/board/board_model.h"
#include "game/core/level/level_progress.h"

namespace puzzle_of_the_day {
namespace {

// Returns true if the saved board belongs to this level's puzzle. A game update may have given the level's id
// to another puzzle.
bool BelongsToLevel(const game::LevelData& saved, const game::LevelConfig& level) {
  for (std::size_t cell = 0; cell < level.CellsData.size(); ++cell) {
    const bool isGiven = level.CellsVisibilityData[cell] != 0;
    if (isGiven && saved.Cells[cell] != level.CellsData[cell]) return false;
  }
  return true;
}

}  // namespace

void SudokuOfTheDaySaveManager::SaveLevelProgress(const game::BoardModel& board) {
  _serialization.Data().SavedLevel = {
      .TimeStamp = static_cast<std::uint64_t>(_model.TodayTimestamp()),
      .LevelId = static_cast<std::uint16_t>(board.Config().LevelId),
      .Difficulty = static_cast<std::uint8_t>(board.Config().Difficulty),
      .LevelData = game::LevelProgressSerializer::SerializeLevelData(board.Data()).value_or(base::Bytes())};
  _serialization.SaveData();
}

std::optional<game::LevelProgress> SudokuOfTheDaySaveManager::LoadLevelProgress() {
  const auto& saved = _serialization.Data().SavedLevel;
  const bool wasSavedToday = saved.TimeStamp == static_cast<std::uint64_t>(_model.TodayTimestamp());
  if (!wasSavedToday) return {};
  const auto level = _levelProvider.TryGetLevelData(
      base::GameModeHelper::CurrentGameMode,
      {.id = saved.LevelId, .difficulty = static_cast<base::LevelDifficulty>(saved.Difficulty)});
  if (!level) return {};
  game::LevelProgress progress{
      .Mode = base::GameMode::Classic,
      .Difficulty = level->Difficulty,
      .Id = level->LevelId,
      .Data = game::LevelProgressSerializer::TryDeserializeLevelData(saved.LevelData),
      .Level = level,
      .Version = std::string(base::ModuleConstants::Version)};
  const auto error = game::FixProgressIfNeed(progress);
  const bool isBoardUsable = !error && BelongsToLevel(*progress.Data, *level);
  if (!isBoardUsable) progress.Data = nullptr;
  return progress;
}

void SudokuOfTheDaySaveManager::ClearSavedProgress() {
  _serialization.Data().SavedLevel.TimeStamp = 0;
  _serialization.SaveData();
}

}  // namespace puzzle_of_the_day
