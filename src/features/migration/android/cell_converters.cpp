/*
 * Turns one game that the old app saved as text into a row for the save database. ConvertSavedGame
 * parses the cells into a CellsCollection and derives two things from it: the fixed puzzle
 * (LevelConfig) and the player's state on it (LevelSaveData). It then either copies the old
 * counters or restarts a daily puzzle, and serializes the result. Text that fits no board throws
 * MigrationException, which lets the caller drop a single game and go on.
 */
#include "features/migration/android/cell_converters.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "base/number_text.h"
#include "base/text.h"
#include "features/migration/saves/saved_game.h"
#include "features/migration/steps/exceptions.h"
#include "game/levels/selection/level_provider.h"

namespace migration {

namespace {
// Size, then boxes side by side, then boxes on top of each other. A 6x6 board has 2 across and 3
// down, so a box is 6 / 2 = 3 cells wide and 6 / 3 = 2 high.
constexpr BoardType SmallBoard{6, 2, 3}, StandardBoard{9, 3, 3}, GiantBoard{16, 4, 4};
constexpr BoardType BoardTypes[]{SmallBoard, StandardBoard, GiantBoard};
// ParseLite recognizes these two sizes by their number of comma-separated rows. The 9x9 board is
// absent because its lite text is one run of digits.
constexpr BoardType BoardTypesWithCommasBetweenRows[]{SmallBoard, GiantBoard};
constexpr int MistakesUntilLost = 3;
constexpr std::string_view CagesDelimiter = "---cages_delimiter---";

int ParseNumberInRange(std::string_view text, int minimum = std::numeric_limits<int>::min(),
                       int maximum = std::numeric_limits<int>::max()) {
  const auto number = base::ParseNumber<int>(text);
  if (!number || *number < minimum || *number > maximum)
    throw MigrationException("'" + std::string(text) + "' is not a valid number for this board");
  return *number;
}

std::vector<std::string> SplitNonEmpty(std::string_view text, char separator) {
  std::vector<std::string> parts = base::Split(text, separator);
  std::erase(parts, "");
  return parts;
}

CellData ParseCell(std::string_view text, int boardSize) {
  enum Field : std::size_t { Digit, Notes, IsEditable, IsHinted, Score, IsAutoCompleted, ChainIndex };
  const std::vector<std::string> fields = base::Split(text, '|');
  const auto hasField = [&](Field field) { return fields.size() > field; };
  // The first four fields are required. The later three may be absent and then keep the defaults
  // of CellData.
  if (!hasField(IsHinted)) throw MigrationException("A cell is incomplete");
  CellData cell{.Value = ParseNumberInRange(fields[Digit], 0, boardSize),
                .Editable = fields[IsEditable] == "1",
                .Hinted = fields[IsHinted] == "1"};
  // "1,3,-" yields the notes 1 and 3. A 0 is rejected here, so bit 0 stays unused in MakeSaveData.
  for (const std::string& note : SplitNonEmpty(fields[Notes], ','))
    if (note != "-") cell.Note.push_back(ParseNumberInRange(note, 1, boardSize));
  // The score of an empty cell isn't even parsed, so odd text there can't reject the board.
  if (hasField(Score) && cell.Value != 0) cell.Score = ParseNumberInRange(fields[Score]);
  cell.AutoCompleted = hasField(IsAutoCompleted) && fields[IsAutoCompleted] == "1";
  if (hasField(ChainIndex)) cell.AutoCompleteChainIndex = ParseNumberInRange(fields[ChainIndex]);
  return cell;
}

// Splits a string such as "(a)(b)(c)" into "a", "b" and "c".
std::vector<std::string> SplitParentheses(std::string_view text) {
  // "(a)(b)" loses its first parenthesis and becomes "a))b)", whose empty parts are dropped. The
  // text must not be empty, because substr(1) would throw std::out_of_range; ParseCells checks
  // this.
  const std::string withoutFirstParenthesis(text.substr(1));
  return SplitNonEmpty(base::Replace(withoutFirstParenthesis, "(", ")"), ')');
}

// The number of groups decides the board: 36, 81 or 256 cells, or one more if the selected cell
// follows. For example, 82 groups are a 9x9 board whose last group is an index such as 40, the
// cell in the middle.
CellsCollection ParseFull(std::string_view cellDescriptions) {
  const std::vector<std::string> cells = SplitParentheses(cellDescriptions);
  for (const BoardType& boardType : BoardTypes) {
    const auto cellCount = static_cast<std::size_t>(boardType.CountCells());
    const bool hasSelectedCell = cells.size() == cellCount + 1;
    if (cells.size() != cellCount && !hasSelectedCell) continue;
    CellsCollection board{.Type = boardType};
    for (std::size_t i = 0; i < cellCount; ++i) board.Cells.push_back(ParseCell(cells[i], boardType.Size));
    if (hasSelectedCell) {
      const int selectedCell = ParseNumberInRange(cells.back(), 0, boardType.CountCells() - 1);
      board.Cells[static_cast<std::size_t>(selectedCell)].Selected = true;
    }
    return board;
  }
  throw MigrationException("No board has " + std::to_string(cells.size()) + " cells");
}

// Reads the given digits, one character for each cell. Digits above 9 are written as letters.
void AddGivens(std::string_view characters, CellsCollection& board) {
  for (const char& character : characters) {
    int value = 0;
    // The base is one more than the size, so from_chars itself rejects digits that are too large.
    // A 6x6 board uses base 7 and refuses '7', while a 16x16 board uses base 17, in which 'g' is
    // 16.
    const auto read = std::from_chars(&character, &character + 1, value, board.Type.Size + 1);
    if (read.ec != std::errc()) throw MigrationException("A cell contains an invalid digit");
    board.Cells.push_back({.Value = value, .Editable = value == 0});
  }
}

CellsCollection ParseLite(std::string_view givens) {
  const std::vector<std::string> rows = base::Split(givens, ',');
  const auto* boardType =
      std::ranges::find(BoardTypesWithCommasBetweenRows, std::ssize(rows), &BoardType::Size);
  const bool hasCommasBetweenRows = boardType != std::end(BoardTypesWithCommasBetweenRows);
  CellsCollection board{.Type = hasCommasBetweenRows ? *boardType : StandardBoard};
  const auto size = static_cast<std::size_t>(board.Type.Size);
  const auto isCompleteRow = [size](const std::string& row) { return row.size() == size; };
  if (!hasCommasBetweenRows)
    AddGivens(givens.substr(0, size * size), board);
  else if (std::ranges::all_of(rows, isCompleteRow))
    for (const std::string& row : rows) AddGivens(row, board);
  // Catches a 9x9 text with fewer than 81 digits, and also a 6x6 or 16x16 board with a row of the
  // wrong length, for which no cells were added.
  if (board.Cells.size() != size * size) throw MigrationException("The board has the wrong number of cells");
  return board;
}

game::LevelConfig MakeLevelConfig(const SudokuGameDTO& oldGame, const CellsCollection& board) {
  const int size = board.Type.Size;
  game::LevelConfig config{.Mode = DbDataConvertersAndroid::GameMode(oldGame.type),
                           .Difficulty = DbDataConvertersAndroid::GameComplexity(oldGame.complexity),
                           .MaxMistakesCount = MistakesUntilLost,
                           .LevelId = oldGame.levelId,
                           .CellsData = ParseSolution(oldGame.solution),
                           .Height = size,
                           .Width = size,
                           .NonetHeight = size / board.Type.CountSectorsV,
                           .NonetWidth = size / board.Type.CountSectorsH,
                           .Groups = board.Groups};
  // std::ranges::max has undefined behavior on an empty range, so this check must come first.
  if (config.CellsData.empty()) throw MigrationException("The solution is missing");
  config.MaxNumber = std::ranges::max(config.CellsData);
  constexpr int NoGiven = 0;
  // Digits that the player entered sit in editable cells. They count as empty here and survive in
  // the save data from MakeSaveData.
  for (const CellData& cell : board.Cells)
    config.CellsVisibilityData.push_back(cell.Editable ? NoGiven : cell.Value);
  return config;
}

serialization::LevelSaveData MakeSaveData(const CellsCollection& board) {
  serialization::LevelSaveData saveData;
  for (const CellData& cell : board.Cells) {
    const int index = static_cast<int>(saveData.Cells.size());
    // Column first, then row: on a 9x9 board, index 13 becomes {4, 1}.
    if (cell.Selected) saveData.SelectedCellPosition = {index % board.Type.Size, index / board.Type.Size};
    saveData.Cells.push_back(cell.Value);
    // Toggle the bits, so that a digit that is listed twice isn't noted.
    int& noteBits = saveData.Edits.emplace_back();
    // Notes 1 and 3 give 2 ^ 8 = 10, while 1 and 1 give 0.
    for (const int notedDigit : cell.Note) noteBits ^= 1 << notedDigit;
  }
  return saveData;
}

void CopyCounters(const SudokuGameDTO& oldGame, serialization::LevelSaveData& saveData) {
  constexpr double MillisecondsPerSecond = 1000;
  const double secondsPlayed = oldGame.time / MillisecondsPerSecond;
  const double secondsUntilLastScore = oldGame.scoreTime / MillisecondsPerSecond;
  saveData.Statistics = {.Mistakes = oldGame.mistakesCountAll,
                         .AllMistakes = oldGame.mistakesCountAll,
                         .TimePlayed = static_cast<float>(secondsPlayed),
                         .LastActionTime = static_cast<float>(std::nearbyint(secondsUntilLastScore)),
                         .Score = oldGame.score};
  saveData.Analytics = {.Erases = oldGame.erases,
                        .HintClicks = oldGame.hintsZero,
                        .NotesFilled = oldGame.notesFilled,
                        .PencilOffCount = oldGame.pencilOff,
                        .PencilOnCount = oldGame.pencilOn,
                        .Undos = oldGame.undoes,
                        .Attempts = oldGame.attempt};
}

// Replaces the solution, cages, givens and cells with those of the level provider and clears the
// notes. Board dimensions, MaxNumber and the selected cell stay as parsed. The statistics need no
// reset, because ConvertSavedGame skips CopyCounters in this case.
void RestartWithOriginalPuzzle(game::LevelConfig& config, serialization::LevelSaveData& saveData,
                               game::ILevelProvider& dailyLevels) {
  const auto original =
      dailyLevels.TryGetLevelData(config.Mode, {.id = config.LevelId, .difficulty = config.Difficulty});
  if (!original) throw MigrationException("The puzzle of this daily challenge was not found");
  config.CellsData = original->CellsData;
  config.Groups = original->Groups;
  const std::vector<int>& givens = original->CellsVisibilityData;
  constexpr int NoNotes = 0;
  config.CellsVisibilityData = givens;
  saveData.Cells = givens;
  saveData.Edits.assign(givens.size(), NoNotes);
}

// "0,1|9" gives the cages {0, 1} and {9}. The numbers are cell indexes, 0 to 80 on a 9x9 board.
std::vector<std::vector<int>> ParseCages(std::string_view text, int cellCount) {
  std::vector<std::vector<int>> cages;
  for (const std::string& cageText : SplitNonEmpty(text, '|')) {
    std::vector<int>& cage = cages.emplace_back();
    for (const std::string& cell : SplitNonEmpty(cageText, ','))
      cage.push_back(ParseNumberInRange(cell, 0, cellCount - 1));
  }
  return cages;
}
}  // namespace

CellsCollection ParseCells(std::string_view text) {
  const std::size_t endOfCells = text.find(CagesDelimiter);
  const std::string_view cells = text.substr(0, endOfCells);
  // Two neighbouring groups mark the full format, because the lite format has no parentheses.
  const bool isFullFormat = text.find(")(") != std::string_view::npos;
  if (!isFullFormat) return ParseLite(cells);
  if (cells.empty()) throw MigrationException("The cells are missing");
  CellsCollection board = ParseFull(cells);
  const bool hasCages = endOfCells != std::string_view::npos;
  if (hasCages)
    board.Groups = ParseCages(text.substr(endOfCells + CagesDelimiter.size()), board.Type.CountCells());
  return board;
}

// Without a comma, each character is one digit, so "534" gives 5, 3, 4. Numbers above 9 need
// commas, as in "10,3,16". An empty text gives an empty list, which MakeLevelConfig rejects.
std::vector<int> ParseSolution(std::string_view text) {
  std::vector<int> values;
  if (text.find(',') == std::string_view::npos)
    for (const char& digit : text) values.push_back(ParseNumberInRange({&digit, 1}));
  else
    for (const std::string& number : base::Split(text, ',')) values.push_back(ParseNumberInRange(number));
  return values;
}

SavedProgressDTO ConvertSavedGame(const SudokuGameDTO& oldGame, bool isInNotesMode,
                                  game::ILevelProvider& dailyLevels) {
  const CellsCollection board = ParseCells(oldGame.cells);
  const base::GameType type = DbDataConvertersAndroid::GameType(oldGame.dcDate, oldGame.seasonId);
  game::LevelConfig config = MakeLevelConfig(oldGame, board);
  serialization::LevelSaveData saveData = MakeSaveData(board);
  saveData.EditEnabled = isInNotesMode;
  saveData.HintsCount = oldGame.hintsLeft;
  // A value other than 0 or 1 counts as neither on nor off: the limit stays disabled and the game
  // isn't restarted.
  const bool isMistakesLimitOn = oldGame.mistakesLimit == 1;
  const bool isMistakesLimitOff = oldGame.mistakesLimit == 0;
  saveData.LocalSettings.ErrorsLimit = isMistakesLimitOn;
  const bool wouldBeLostWithLimit = isMistakesLimitOff && oldGame.mistakesCount >= MistakesUntilLost;
  if (type == base::GameType::DailyChallenge && wouldBeLostWithLimit)
    RestartWithOriginalPuzzle(config, saveData, dailyLevels);
  else
    CopyCounters(oldGame, saveData);
  return SerializeSavedGame(config, saveData, type);
}

}  // namespace migration
