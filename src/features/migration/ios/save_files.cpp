#include "features/migration/ios/save_files.h"

#include <algorithm>

#include "base/little_endian.h"
#include "base/text.h"
#include "features/migration/steps/exceptions.h"
#include "game/solver/classic_solver.h"

namespace migration {

std::optional<GameProgressDTO> GameProgressDTO::FromBytes(std::span<const std::uint8_t> bytes) {
  constexpr std::size_t HeaderSize = 24, BoardSize = 9;
  using base::LoadNumber;
  if (bytes.size() != SizeOf) return std::nullopt;
  GameProgressDTO progress{LoadNumber<int>(&bytes[0]), LoadNumber<std::int64_t>(&bytes[4]),
                           LoadNumber<int>(&bytes[12]), LoadNumber<int>(&bytes[16]),
                           LoadNumber<int>(&bytes[20])};
  for (std::size_t cellIndex = 0; cellIndex < progress.Cells.size(); ++cellIndex) {
    const auto record = bytes.subspan(HeaderSize + cellIndex * CellDataDTO::SizeOf, CellDataDTO::SizeOf);
    const std::size_t column = cellIndex / BoardSize, row = cellIndex % BoardSize;
    CellDataDTO& cell = progress.Cells[row * BoardSize + column];
    cell = {record[0], record[1]};
    std::ranges::copy(record.subspan(2), cell.Notes.begin());
  }
  return progress;
}

std::optional<game::LevelConfig> RestorePuzzle(const GameProgressDTO& progress, game::LevelConfig level) {
  game::Digits fixedDigits{}, solution{};
  if (level.CellsData.size() != fixedDigits.size() || level.CellsVisibilityData.size() != fixedDigits.size())
    return std::nullopt;
  bool isSamePuzzle = true;
  for (std::size_t i = 0; i < fixedDigits.size(); ++i) {
    const CellDataDTO& cell = progress.Cells[i];
    if (cell.Number > fixedDigits.size() / 9) return std::nullopt;
    if (cell.IsConstant == 1) fixedDigits[i] = cell.Number;
    // A constant cell contains either a digit of the original puzzle or a correct digit that a hint has
    // entered.
    const int expectedDigit = fixedDigits[i] == 0 ? level.CellsVisibilityData[i] : level.CellsData[i];
    if (fixedDigits[i] != expectedDigit) isSamePuzzle = false;
  }
  if (isSamePuzzle) return level;
  if (game::CountSolutions(fixedDigits, 2, &solution) != 1) return std::nullopt;
  level.CellsVisibilityData.assign(fixedDigits.begin(), fixedDigits.end());
  level.CellsData.assign(solution.begin(), solution.end());
  return level;
}

std::string GetProgressFileName(base::GameType type, base::DateTime day) {
  if (type == base::GameType::DailyChallenge)
    return base::Format("save_dc_{0}_{1}_{2}", day.Year(), day.Month(), day.Day());
  return type == base::GameType::Default ? "save_st" : "seasonal_save";
}

serialization::LevelSaveData ToLevelData(const GameProgressDTO& progress, const game::LevelConfig& config) {
  if (config.CellsVisibilityData.size() != progress.Cells.size())
    throw MigrationException("The board has another size");
  serialization::LevelSaveData saveData;
  for (const CellDataDTO& cell : progress.Cells) {
    if (cell.Number > config.MaxNumber) throw MigrationException("A cell holds no digit of this board");
    const bool isHinted =
        cell.IsConstant == 1 && cell.Number > 0 && config.CellsVisibilityData[saveData.Cells.size()] == 0;
    saveData.Cells.push_back(cell.Number + (isHinted ? config.MaxNumber : 0));
    int& notes = saveData.Edits.emplace_back();
    for (std::size_t i = 0; i < cell.Notes.size(); ++i) {
      if (cell.Notes[i] == 0) continue;
      notes |= 2 << i;
      ++saveData.Analytics.NotesFilled;
    }
  }
  saveData.Statistics.TimePlayed = saveData.Statistics.LastActionTime =
      static_cast<float>(progress.Time) / 10000;
  return saveData;
}

}  // namespace migration
