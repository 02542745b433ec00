#include "features/migration/android/cell_converters.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "base/number_text.h"
#include "base/text.h"
#include "features/migration/saves/saved_game.h"
#include "features/migration/steps/exceptions.h"
#include "game/levels/level_provider.h"

namespace migration {

namespace {
constexpr BoardType BoardTypes[]{{6, 2, 3}, {9, 3, 3}, {16, 4, 4}};
constexpr std::string_view CagesDelimiter = "---cages_delimiter---";

int NumberIn(std::string_view text, int minimum = std::numeric_limits<int>::min(),
             int maximum = std::numeric_limits<int>::max()) {
  const auto number = base::ParseNumber<int>(text);
  if (!number || *number < minimum || *number > maximum)
    throw MigrationException("'" + std::string(text) + "' is not a valid number for this board");
  return *number;
}

std::vector<std::string> PiecesOf(std::string_view text, char separator) {
  std::vector<std::string> pieces = base::Split(text, separator);
  std::erase(pieces, "");
  return pieces;
}

CellData ParseCell(std::string_view text, int side) {
  const std::vector<std::string> fields = base::Split(text, '|');
  if (fields.size() < 4) throw MigrationException("A cell is incomplete");
  CellData cell{
      .Value = NumberIn(fields[0], 0, side), .Editable = fields[2] == "1", .Hinted = fields[3] == "1"};
  for (const std::string& note : PiecesOf(fields[1], ','))
    if (note != "-") cell.Note.push_back(NumberIn(note, 1, side));
  if (fields.size() > 4 && cell.Value != 0) cell.Score = NumberIn(fields[4]);
  cell.AutoCompleted = fields.size() > 5 && fields[5] == "1";
  if (fields.size() > 6) cell.AutoCompleteChainIndex = NumberIn(fields[6]);
  return cell;
}

CellsCollection ParseFull(std::string_view text) {
  const std::vector<std::string> pieces = PiecesOf(base::Replace(std::string(text.substr(1)), "(", ")"), ')');
  for (const BoardType& type : BoardTypes) {
    const auto count = static_cast<std::size_t>(type.CountCells());
    if (pieces.size() != count && pieces.size() != count + 1) continue;
    CellsCollection board{.Type = type};
    for (std::size_t i = 0; i < count; ++i) board.Cells.push_back(ParseCell(pieces[i], type.Size));
    if (pieces.size() > count)
      board.Cells[static_cast<std::size_t>(NumberIn(pieces.back(), 0, type.CountCells() - 1))].Selected =
          true;
    return board;
  }
  throw MigrationException("No board has this number of cells");
}

// Reads the puzzle's given digits, one character per cell. Digits above 9 are written as letters.
void AddGivens(std::string_view characters, CellsCollection& board) {
  for (const char& character : characters) {
    int value = 0;
    const auto read = std::from_chars(&character, &character + 1, value, board.Type.Size + 1);
    if (read.ec != std::errc()) throw MigrationException("A cell contains an invalid digit");
    board.Cells.push_back({.Value = value, .Editable = value == 0});
  }
}

CellsCollection ParseLite(std::string_view text) {
  const std::vector<std::string> rows = base::Split(text, ',');
  const auto* type = std::ranges::find(BoardTypes, std::ssize(rows), &BoardType::Size);
  CellsCollection board{.Type = type == std::end(BoardTypes) ? BoardTypes[1] : *type};
  const auto side = static_cast<std::size_t>(board.Type.Size);
  if (board.Type.Size == 9)
    AddGivens(text.substr(0, side * side), board);
  else if (std::ranges::all_of(rows, [side](const std::string& row) { return row.size() == side; }))
    for (const std::string& row : rows) AddGivens(row, board);
  if (board.Cells.size() != side * side) throw MigrationException("No board has this number of cells");
  return board;
}

game::LevelConfig PuzzleOf(const SudokuGameDTO& old, const CellsCollection& board) {
  const int side = board.Type.Size;
  game::LevelConfig config{.Mode = DbDataConvertersAndroid::GameMode(old.type),
                           .Difficulty = DbDataConvertersAndroid::GameComplexity(old.complexity),
                           .MaxMistakesCount = 3,
                           .LevelId = old.levelId,
                           .CellsData = ParseSolution(old.solution),
                           .Height = side,
                           .Width = side,
                           .NonetHeight = side / board.Type.CountSectorsV,
                           .NonetWidth = side / board.Type.CountSectorsH,
                           .Groups = board.Groups};
  if (config.CellsData.empty()) throw MigrationException("The solution is missing");
  config.MaxNumber = std::ranges::max(config.CellsData);
  for (const CellData& cell : board.Cells)
    config.CellsVisibilityData.push_back(cell.Editable ? 0 : cell.Value);
  return config;
}

serialization::LevelSaveData StateOf(const CellsCollection& board) {
  serialization::LevelSaveData state;
  for (const CellData& cell : board.Cells) {
    const int index = static_cast<int>(state.Cells.size());
    if (cell.Selected) state.SelectedCellPosition = {index % board.Type.Size, index / board.Type.Size};
    state.Cells.push_back(cell.Value);
    int& notes = state.Edits.emplace_back();
    for (const int note : cell.Note) notes ^= 1 << note;
  }
  return state;
}

void CopyCounters(const SudokuGameDTO& old, serialization::LevelSaveData& state) {
  state.Statistics = {.Mistakes = old.mistakesCountAll,
                      .AllMistakes = old.mistakesCountAll,
                      .TimePlayed = static_cast<float>(old.time / 1000.0),
                      .LastActionTime = static_cast<float>(std::nearbyint(old.scoreTime / 1000.0)),
                      .Score = old.score};
  state.Analytics = {.Erases = old.erases,
                     .HintClicks = old.hintsZero,
                     .NotesFilled = old.notesFilled,
                     .PencilOffCount = old.pencilOff,
                     .PencilOnCount = old.pencilOn,
                     .Undos = old.undoes,
                     .Attempts = old.attempt};
}

void Restart(game::LevelConfig& config, serialization::LevelSaveData& state, game::ILevelProvider& days) {
  const auto original =
      days.TryGetLevelData(config.Mode, {.id = config.LevelId, .difficulty = config.Difficulty});
  if (!original) throw MigrationException("The puzzle of this daily challenge was not found");
  config.CellsData = original->CellsData;
  config.Groups = original->Groups;
  state.Cells = config.CellsVisibilityData = original->CellsVisibilityData;
  state.Edits.assign(state.Cells.size(), 0);
}
}  // namespace

CellsCollection ParseCells(std::string_view text) {
  const std::size_t delimiter = text.find(CagesDelimiter);
  if (text.find(")(") == std::string_view::npos) return ParseLite(text.substr(0, delimiter));
  if (delimiter == 0) throw MigrationException("The cells are missing");
  CellsCollection board = ParseFull(text.substr(0, delimiter));
  if (delimiter == std::string_view::npos) return board;
  for (const std::string& cage : PiecesOf(text.substr(delimiter + CagesDelimiter.size()), '|')) {
    auto& group = board.Groups.emplace_back();
    for (const std::string& cell : PiecesOf(cage, ','))
      group.push_back(NumberIn(cell, 0, board.Type.CountCells() - 1));
  }
  return board;
}

std::vector<int> ParseSolution(std::string_view text) {
  std::vector<int> values;
  if (text.find(',') == std::string_view::npos)
    for (const char& digit : text) values.push_back(NumberIn({&digit, 1}));
  else
    for (const std::string& item : base::Split(text, ',')) values.push_back(NumberIn(item));
  return values;
}

SavedProgressDTO ConvertSavedGame(const SudokuGameDTO& old, bool isInNotesMode, game::ILevelProvider& days) {
  const CellsCollection board = ParseCells(old.cells);
  const base::GameType type = DbDataConvertersAndroid::GameType(old.dcDate, old.seasonId);
  game::LevelConfig config = PuzzleOf(old, board);
  serialization::LevelSaveData state = StateOf(board);
  state.EditEnabled = isInNotesMode;
  state.HintsCount = old.hintsLeft;
  state.LocalSettings.ErrorsLimit = old.mistakesLimit == 1;
  if (type == base::GameType::DailyChallenge && old.mistakesLimit == 0 && old.mistakesCount > 2)
    Restart(config, state, days);
  else
    CopyCounters(old, state);
  return EncodeGame(config, state, type);
}

}  // namespace migration
