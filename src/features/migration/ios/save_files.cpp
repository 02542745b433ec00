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
  GameProgressDTO progress{.Version = LoadNumber<int>(&bytes[0]),
                           .Time = LoadNumber<std::int64_t>(&bytes[4]),
                           .Hints = LoadNumber<int>(&bytes[12]),
                           .Mistakes = LoadNumber<int>(&bytes[16]),
                           .HintsCount = LoadNumber<int>(&bytes[20])};
  for (std::size_t cellIndex = 0; cellIndex < progress.Cells.size(); ++cellIndex) {
    const auto record = bytes.subspan(HeaderSize + cellIndex * CellDataDTO::SizeOf, CellDataDTO::SizeOf);
    const std::size_t column = cellIndex / BoardSize, row = cellIndex % BoardSize;
    CellDataDTO& cell = progress.Cells[row * BoardSize + column];
    cell.Number = record[0];
    cell.IsConstant = record[1];
    std::ranges::copy(record.subspan(2), cell.Notes.begin());
  }
  return progress;
}

std::optional<game::LevelConfig> RestorePuzzle(const GameProgressDTO& progress, game::LevelConfig level) {
  constexpr int LargestDigit = 9;
  game::Digits fixedDigits{}, solution{};
  if (level.CellsData.size() != fixedDigits.size() || level.CellsVisibilityData.size() != fixedDigits.size())
    return std::nullopt;
  bool isSamePuzzle = true;
  for (std::size_t i = 0; i < fixedDigits.size(); ++i) {
    const CellDataDTO& cell = progress.Cells[i];
    if (cell.Number > LargestDigit) return std::nullopt;
    if (cell.IsConstant == 1) fixedDigits[i] = cell.Number;
    // A constant cell contains either a digit of the original puzzle or a correct digit that a hint has
    // entered.
    const bool isFixed = fixedDigits[i] != 0;
    const bool isFixedInLevel = level.CellsVisibilityData[i] != 0;
    const bool fitsLevel = isFixed ? fixedDigits[i] == level.CellsData[i] : !isFixedInLevel;
    if (!fitsLevel) isSamePuzzle = false;
  }
  if (isSamePuzzle) return level;
  constexpr int MaxSolutions = 2;
  const bool isUnique = game::CountSolutions(fixedDigits, MaxSolutions, &solution) == 1;
  if (!isUnique) return std::nullopt;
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
    const int hintMark = isHinted ? config.MaxNumber : 0;
    saveData.Cells.push_back(cell.Number + hintMark);
    int& notes = saveData.Edits.emplace_back();
    for (std::size_t i = 0; i < cell.Notes.size(); ++i) {
      if (cell.Notes[i] == 0) continue;
      const int note = static_cast<int>(i) + 1;
      const int bitOfNote = 1 << note;
      notes |= bitOfNote;
      ++saveData.Analytics.NotesFilled;
    }
  }
  constexpr float TimeUnitsPerSecond = 10'000;
  const float secondsPlayed = static_cast<float>(progress.Time) / TimeUnitsPerSecond;
  saveData.Statistics.TimePlayed = secondsPlayed;
  saveData.Statistics.LastActionTime = secondsPlayed;
  return saveData;
}

}  // namespace migration
