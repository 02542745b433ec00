/*
 * Creates, checks, reads and writes Sudoku levels whose side length comes from a SpecialSize.
 * SpecialSizeBoard keeps a bit mask of used symbols for each row, column and box, and serves both
 * to fill a board and to test whether hidden cells can be found again. The check of a finished
 * level doesn't use that class, but turns the givens into an exact cover problem. In the text
 * files, a level's id must match its position, and malformed content throws std::runtime_error.
 */
#include "tools/make-levels/fast_and_giant_levels.h"

#include <algorithm>
#include <bit>
#include <numeric>
#include <stdexcept>

#include "base/text.h"
#include "tools/make-levels/exact_cover.h"

// TryCreateSpecialSizeLevel() first fills a board at random, then hides opposite cells in pairs, as long as
// the board can be solved by repeatedly filling a cell in which only one symbol is possible.

namespace make_levels {
namespace {

constexpr std::string_view ColumnNames = "id\tcells";

// Returns a cell's row, column and box. These zones are numbered consecutively: first all rows, then all
// columns, then all boxes.
std::array<int, 3> ZonesOf(const SpecialSize& size, int cell) {
  const int side = size.Side(), row = cell / side, column = cell % side;
  // A row has side / boxWidth boxes, which equals boxHeight. On a 6 × 6 board with boxes 3 wide
  // and 2 high, cell 22 is in row 3, column 4 and box 1 * 2 + 1 = 3, so its zones are 3, 10 and
  // 15.
  const int boxesPerRow = size.boxHeight;
  const int box = row / size.boxHeight * boxesPerRow + column / size.boxWidth;
  return {row, side + column, 2 * side + box};
}

class SpecialSizeBoard {
 public:
  SpecialSizeBoard(const SpecialSize& size, const std::vector<int>& givens)
      : cells(givens.size()), _size(size), _usedSymbols(3 * size.Side()) {
    // Givens are entered one by one so that the masks in _usedSymbols match the cells. They must
    // not repeat a symbol in a zone, because the two bits would cancel out.
    for (int cell = 0; cell < size.CellCount(); ++cell)
      if (givens[cell] != 0) EnterOrRemove(cell, givens[cell]);
  }

  // Tries the symbols of the most restricted cell in random order, and goes back when none fits.
  // On success the board stays filled. On failure, all symbols entered here are removed again.
  bool FillAtRandom(base::Random& random) {
    const int cell = FindCellWithFewestSymbols();
    if (cell < 0) return true;
    // The budget is shared by the whole recursion and never refilled. Once it is used up, the
    // pending calls fail quickly too, which ends an unlucky search.
    if (--_remainingSteps < 0) return false;
    std::vector<int> symbols;
    // Each round clears the lowest bit: 0b100100 gives the symbol 2, then 5.
    for (unsigned symbolBits = PossibleSymbols(cell); symbolBits; symbolBits &= symbolBits - 1)
      symbols.push_back(std::countr_zero(symbolBits));
    random.Shuffle(symbols);
    for (const int symbol : symbols) {
      EnterOrRemove(cell, symbol);
      if (FillAtRandom(random)) return true;
      EnterOrRemove(cell, symbol);
    }
    return false;
  }

  // Fills cells in which only one symbol is possible. Returns true if this fills the whole board.
  bool FillWithSingles() {
    // Never guesses, so a filled board also proves that the givens have only one solution. On
    // failure the board stays partly filled.
    for (;;) {
      const int cell = FindCellWithFewestSymbols();
      if (cell < 0) return true;
      const unsigned symbolBits = PossibleSymbols(cell);
      // Also false for an empty mask, when no symbol fits. If the most restricted cell has several
      // symbols, no other empty cell has just one, so there is nothing left to fill.
      if (!std::has_single_bit(symbolBits)) return false;
      EnterOrRemove(cell, std::countr_zero(symbolBits));
    }
  }

  std::vector<int> cells;

 private:
  // Returns the possible symbols as a bit mask.
  unsigned PossibleSymbols(int cell) const {
    // Sets the bits 1 to Side(): for 6 symbols, 128 - 2 = 126. Bit 0 stays clear, because 0 marks
    // an empty cell.
    const unsigned allSymbols = (2u << _size.Side()) - 2;
    unsigned possibleSymbols = allSymbols;
    for (const int zone : ZonesOf(_size, cell)) possibleSymbols &= ~_usedSymbols[zone];
    return possibleSymbols;
  }
  // Enters the symbol if the cell is empty. Removes it if the cell contains it.
  void EnterOrRemove(int cell, int symbol) {
    // With XOR the same call enters and removes: 0 ^ 5 is 5, and 5 ^ 5 is 0. Calling it with
    // another symbol than the one in the cell would corrupt both the cell and the masks.
    cells[cell] ^= symbol;
    for (const int zone : ZonesOf(_size, cell)) _usedSymbols[zone] ^= 1u << symbol;
  }
  // Returns the empty cell with the fewest possible symbols, or −1 if all cells are filled.
  int FindCellWithFewestSymbols() const {
    int cellWithFewest = -1, fewestSymbols = 0;
    for (int cell = 0; cell < _size.CellCount(); ++cell) {
      if (cells[cell] != 0) continue;
      const int symbolCount = std::popcount(PossibleSymbols(cell));
      if (cellWithFewest >= 0 && symbolCount >= fewestSymbols) continue;
      cellWithFewest = cell;
      fewestSymbols = symbolCount;
    }
    return cellWithFewest;
  }

  // Only a reference, so the size must outlive the board.
  const SpecialSize& _size;
  std::vector<unsigned> _usedSymbols;  // indexed by zone
  int _remainingSteps = 5000;
};

base::Path PathOfSpecialSizeFile(const base::Path& folder, const LevelKind& kind, const SpecialSize& size) {
  return folder / (NameOf(kind, size.difficulty) + ".txt");
}

SpecialSizeLevel ParseSpecialSizeLevel(const std::string& line, int id, const SpecialSize& size) {
  const std::string idColumn = std::to_string(id) + "\t";
  // The line must have exactly one character per cell after the id and the tab. Checking the id
  // also detects missing or reordered lines.
  if (!line.starts_with(idColumn) || std::ssize(line) != std::ssize(idColumn) + size.CellCount())
    throw std::runtime_error(base::Format("expected the id {0} and {1} cells", id, size.CellCount()));
  SpecialSizeLevel level;
  for (const char character : line.substr(idColumn.size())) {
    const auto cell = ParseCell(character, size.Side());
    level.solution.push_back(cell.digit);
    level.givens.push_back(cell.isGiven ? cell.digit : 0);
  }
  return level;
}

struct Placement {
  int cell;
  int symbol;
};

// A given cell gets one placement, and a hidden cell gets one for each symbol. A 6 × 6 level with
// 14 givens has 14 + 22 * 6 = 146. The position in the result is also the option number in the
// exact cover problem.
std::vector<Placement> FindPlacementsAllowedByGivens(const SpecialSize& size,
                                                     const std::vector<int>& givens) {
  std::vector<Placement> placements;
  for (int cell = 0; cell < size.CellCount(); ++cell)
    for (int symbol = 1; symbol <= size.Side(); ++symbol) {
      const bool isOtherSymbolGiven = givens[cell] != 0 && givens[cell] != symbol;
      if (!isOtherSymbolGiven) placements.push_back({cell, symbol});
    }
  return placements;
}

// Creates an exact cover problem in which each placement is an option. The items to cover are the cells, and
// all combinations of a symbol with a row, column or box.
ExactCover CreateExactCover(const SpecialSize& size, const std::vector<Placement>& placements) {
  // There is one item per cell, and Side() symbols in each of the 3 * Side() zones. For 6 × 6 this
  // is 36 + 18 * 6 = 144, or 4 * 36.
  ExactCover cover(4 * size.CellCount());
  for (const auto& [cell, symbol] : placements) {
    std::vector<int> items{cell};
    for (const int zone : ZonesOf(size, cell))
      items.push_back(size.CellCount() + zone * size.Side() + symbol - 1);
    cover.AddOption(items);
  }
  return cover;
}

}  // namespace

std::optional<SpecialSizeLevel> TryCreateSpecialSizeLevel(const SpecialSize& size, base::Random& random) {
  SpecialSizeBoard fullBoard(size, std::vector<int>(size.CellCount()));
  if (!fullBoard.FillAtRandom(random)) return std::nullopt;
  SpecialSizeLevel level{.solution = fullBoard.cells, .givens = fullBoard.cells};
  // Each cell of the first half stands for a pair: on a 6 × 6 board, cell 4 belongs to cell 31.
  // This needs an even number of cells, so that no cell is its own opposite.
  std::vector<int> cellsInFirstHalf(size.CellCount() / 2);
  std::iota(cellsInFirstHalf.begin(), cellsInFirstHalf.end(), 0);
  random.Shuffle(cellsInFirstHalf);
  int givenCount = size.CellCount();
  for (const int cell : cellsInFirstHalf) {
    const int oppositeCell = size.CellCount() - 1 - cell;
    std::vector<int> fewerGivens = level.givens;
    fewerGivens[cell] = fewerGivens[oppositeCell] = 0;
    const bool canBeSolved = SpecialSizeBoard(size, fewerGivens).FillWithSingles();
    // Keeps both givens for good. Trying the pair again later would be useless, since with even
    // fewer givens the board can't become easier to fill.
    if (!canBeSolved) continue;
    level.givens = std::move(fewerGivens);
    givenCount -= 2;
    // Pairs go from 36 to 14 givens in 11 steps, and from 256 to 132 in 62. An odd target would be
    // missed by one.
    if (givenCount <= size.givenCount) return level;
  }
  return std::nullopt;
}

std::string FindErrorInSpecialSizeLevel(const SpecialSize& size, const SpecialSizeLevel& level) {
  const auto givenCount = size.CellCount() - std::ranges::count(level.givens, 0);
  if (givenCount != size.givenCount) return "too many or too few givens";
  const std::vector<Placement> placements = FindPlacementsAllowedByGivens(size, level.givens);
  constexpr int MaxSolutions = 2;  // no need to count any further
  std::vector<int> placementsOfSolution;
  const int solutionCount =
      CreateExactCover(size, placements).CountSolutions(MaxSolutions, &placementsOfSolution);
  if (solutionCount == 0) return "no solution";
  if (solutionCount > 1) return "several solutions";
  // The options of a solution cover each cell once, so this compares the whole board. An option's
  // number is its index in placements.
  for (const int index : placementsOfSolution) {
    const auto& [cell, symbol] = placements[index];
    if (level.solution[cell] != symbol) return "the stored solution is wrong";
  }
  return "";
}

std::vector<SpecialSizeLevel> ReadSpecialSizeLevels(const base::Path& folder, const LevelKind& kind,
                                                    const SpecialSize& size) {
  const base::Path path = PathOfSpecialSizeFile(folder, kind, size);
  // A missing file counts as a collection without levels, not as an error.
  if (!base::FileExists(path)) return {};
  std::vector<std::string> lines = base::Split(base::ReadText(path).value_or(""), '\n');
  if (lines[0] != ColumnNames)
    throw std::runtime_error(path.string() + ": line 1: the columns must be id and cells");
  // The text ends with a line break, which leaves an empty string after the last level.
  if (lines.back().empty()) lines.pop_back();
  std::vector<SpecialSizeLevel> levels;
  // The header is at index 0, so the index of a line is also the expected id. Line numbers in
  // messages start at 1 and are therefore one higher.
  for (int id = 1; id < std::ssize(lines); ++id) {
    try {
      levels.push_back(ParseSpecialSizeLevel(lines[id], id, size));
    } catch (const std::runtime_error& error) {
      throw std::runtime_error(base::Format("{0}: line {1}: {2}", path.string(), id + 1, error.what()));
    }
  }
  return levels;
}

bool WriteSpecialSizeLevels(const base::Path& folder, const LevelKind& kind, const SpecialSize& size,
                            const std::vector<SpecialSizeLevel>& levels) {
  std::string text = std::string(ColumnNames) + "\n";
  // Ids are assigned from the order in the vector, so removing or moving a level changes the ids
  // of others.
  for (int id = 1; const SpecialSizeLevel& level : levels) {
    text += std::to_string(id) + "\t";
    for (int cell = 0; cell < size.CellCount(); ++cell)
      text += ToCharacter({.digit = level.solution[cell], .isGiven = level.givens[cell] != 0});
    text += "\n";
    ++id;
  }
  const base::Path path = PathOfSpecialSizeFile(folder, kind, size);
  return base::MakeFolder(path.parent_path()) && base::WriteFileSafely(path, text);
}

}  // namespace make_levels
