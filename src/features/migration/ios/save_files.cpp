/*
 * Reads the binary save of a level in progress and converts it into level save data. FromBytes
 * splits the bytes into fields and rearranges the cells, but doesn't judge their values.
 * RestorePuzzle then finds out which puzzle the save belongs to. ToLevelData comes last, because
 * it needs the givens of that puzzle to tell a given from a digit that a hint entered.
 */
#include "features/migration/ios/save_files.h"

#include <algorithm>
#include <bit>

#include "base/little_endian.h"
#include "base/text.h"
#include "features/migration/steps/exceptions.h"
#include "game/solver/classic_solver.h"

namespace migration {

std::optional<GameProgressDTO> GameProgressDTO::FromBytes(std::span<const std::uint8_t> bytes) {
  constexpr std::size_t HeaderSize = 24, BoardSize = 9;
  using base::LoadNumber;
  // The exact size, 24 + 81 * 11 = 915, keeps the reads below inside the span, so the loop needs
  // no checks of its own.
  if (bytes.size() != SizeOf) return std::nullopt;
  GameProgressDTO progress{.Version = LoadNumber<int>(&bytes[0]),
                           .Time = LoadNumber<std::int64_t>(&bytes[4]),
                           .Hints = LoadNumber<int>(&bytes[12]),
                           .Mistakes = LoadNumber<int>(&bytes[16]),
                           .HintsCount = LoadNumber<int>(&bytes[20])};
  for (std::size_t cellIndex = 0; cellIndex < progress.Cells.size(); ++cellIndex) {
    const auto record = bytes.subspan(HeaderSize + cellIndex * CellDataDTO::SizeOf, CellDataDTO::SizeOf);
    // The file runs down the columns, while Cells runs along the rows. Record 11 has column 1 and
    // row 2, so it lands in Cells[2 * 9 + 1], which is Cells[19].
    const std::size_t column = cellIndex / BoardSize, row = cellIndex % BoardSize;
    CellDataDTO& cell = progress.Cells[row * BoardSize + column];
    cell.Number = record[0];
    cell.IsConstant = record[1];
    std::ranges::copy(record.subspan(2), cell.Notes.begin());
  }
  return progress;
}

namespace {
// Returns the digits that the player couldn't change, or std::nullopt if the file contains an invalid digit.
std::optional<game::Digits> ReadFixedDigits(const GameProgressDTO& progress) {
  constexpr int LargestDigit = 9;
  game::Digits fixedDigits{};
  for (std::size_t i = 0; i < fixedDigits.size(); ++i) {
    const CellDataDTO& cell = progress.Cells[i];
    // The limit applies to the player's own digits too, so one bad cell rejects the whole save.
    if (cell.Number > LargestDigit) return std::nullopt;
    if (cell.IsConstant == 1) fixedDigits[i] = cell.Number;
  }
  return fixedDigits;
}

// `givensAndHints` are the digits that the player couldn't change. In the right level, all of them match the
// solution, because hints only enter correct digits.
bool IsPuzzleOfLevel(const game::Digits& givensAndHints, const game::LevelConfig& level) {
  const std::vector<int>& givens = level.CellsVisibilityData;
  const std::vector<int>& solution = level.CellsData;
  for (std::size_t i = 0; i < givensAndHints.size(); ++i) {
    const bool isEmpty = givensAndHints[i] == 0;
    // A given of the level that isn't fixed in the save means another puzzle. The opposite case, a
    // fixed digit where the level has no given, may be a hint and only has to match the solution.
    const bool isGivenMissing = isEmpty && givens[i] != 0;
    const bool isWrongDigit = !isEmpty && givensAndHints[i] != solution[i];
    if (isGivenMissing || isWrongDigit) return false;
  }
  return true;
}

// Returns the cell's digit, plus `largestDigit` if a hint has entered it.
int PackDigit(const CellDataDTO& cell, bool isGiven, int largestDigit) {
  const bool isFixed = cell.IsConstant == 1 && cell.Number > 0;
  // With a largest digit of 9, a hinted 4 is stored as 13, while a given 4 or one that the player
  // typed stays 4.
  const bool isHinted = isFixed && !isGiven;
  return isHinted ? cell.Number + largestDigit : cell.Number;
}

// Returns the notes of a cell as bits: bit 1 for the digit 1, bit 2 for the digit 2 and so on.
int PackNotes(const CellDataDTO& cell) {
  int notes = 0;
  for (std::size_t i = 0; i < cell.Notes.size(); ++i) {
    const int digit = static_cast<int>(i) + 1;
    if (cell.Notes[i] != 0) notes |= 1 << digit;
  }
  return notes;
}
}  // namespace

std::optional<game::LevelConfig> RestorePuzzle(const GameProgressDTO& progress, game::LevelConfig level) {
  constexpr std::size_t CellCount = std::tuple_size_v<game::Digits>;
  std::vector<int>& givens = level.CellsVisibilityData;
  std::vector<int>& solution = level.CellsData;
  if (solution.size() != CellCount || givens.size() != CellCount) return std::nullopt;
  const auto fixedDigits = ReadFixedDigits(progress);
  if (!fixedDigits) return std::nullopt;
  // Returning the level untouched keeps its own givens, so ToLevelData can still recognise hints.
  // Below, all fixed digits become givens, and hints can no longer be told apart.
  if (IsPuzzleOfLevel(*fixedDigits, level)) return level;
  // Two solutions already prove that the puzzle is ambiguous, so there is no need to count
  // further.
  constexpr int MaxSolutions = 2;
  game::Digits foundSolution{};
  const bool isUnique = game::CountSolutions(*fixedDigits, MaxSolutions, &foundSolution) == 1;
  if (!isUnique) return std::nullopt;
  givens.assign(fixedDigits->begin(), fixedDigits->end());
  solution.assign(foundSolution.begin(), foundSolution.end());
  return level;
}

std::string GetProgressFileName(base::GameType type, base::DateTime day) {
  if (type == base::GameType::DailyChallenge)
    return base::Format("save_dc_{0}_{1}_{2}", day.Year(), day.Month(), day.Day());
  return type == base::GameType::Default ? "save_st" : "seasonal_save";
}

serialization::LevelSaveData ToLevelData(const GameProgressDTO& progress, const game::LevelConfig& config) {
  const std::vector<int>& givens = config.CellsVisibilityData;
  if (givens.size() != progress.Cells.size())
    throw MigrationException("The saved game and its puzzle have different numbers of cells");
  serialization::LevelSaveData saveData;
  for (const CellDataDTO& cell : progress.Cells) {
    if (cell.Number > config.MaxNumber)
      throw MigrationException("A cell contains a digit that is too large for this board");
    // The size before push_back is the index of the current cell, so Cells must grow by exactly
    // one per pass.
    const std::size_t cellIndex = saveData.Cells.size();
    const bool isGiven = givens[cellIndex] != 0;
    saveData.Cells.push_back(PackDigit(cell, isGiven, config.MaxNumber));
    const int notes = PackNotes(cell);
    saveData.Edits.push_back(notes);
    saveData.Analytics.NotesFilled += std::popcount(static_cast<unsigned>(notes));
  }
  constexpr float TimeUnitsPerSecond = 10'000;
  // A Time of 615,000 gives 61.5 seconds.
  const float secondsPlayed = static_cast<float>(progress.Time) / TimeUnitsPerSecond;
  saveData.Statistics.TimePlayed = secondsPlayed;
  saveData.Statistics.LastActionTime = secondsPlayed;
  return saveData;
}

}  // namespace migration
