#include "tools/make-levels/other_sizes.h"

#include <algorithm>
#include <bit>
#include <numeric>
#include <stdexcept>

#include "base/text.h"
#include "tools/make-levels/exact_cover.h"

// TrySized() first fills a board at random, always continuing with the cell that has the fewest possible
// symbols. Then it hides opposite cells in pairs. Afterwards, it must still be possible to solve the board by
// repeatedly filling a cell in which only one symbol is possible.

namespace make_levels {
namespace {

constexpr std::string_view SizedColumns = "id\tcells";

// Returns the indices of a cell's row, column and box. The zones are numbered in this order: first all rows,
// then all columns, then all boxes.
std::array<int, 3> ZonesOfSized(const OtherSize& size, int cell) {
  const int side = size.Side(), x = cell % side, y = cell / side;
  return {y, side + x, 2 * side + y / size.boxHeight * size.boxHeight + x / size.boxWidth};
}

class SizedBoard {
 public:
  SizedBoard(const OtherSize& size, const std::vector<int>& givens)
      : cells(givens.size()), _size(size), _used(3 * size.Side()) {
    for (int cell = 0; cell < size.Cells(); ++cell)
      if (givens[cell]) Toggle(cell, givens[cell]);
  }

  bool FillAtRandom(base::Random& random) {
    const int cell = FindCellWithFewestSymbols();
    if (cell < 0) return true;
    if (--_stepsLeft < 0) return false;
    std::vector<int> symbols;
    for (unsigned symbolBits = PossibleSymbols(cell); symbolBits; symbolBits &= symbolBits - 1)
      symbols.push_back(std::countr_zero(symbolBits));
    random.Shuffle(symbols);
    for (const int symbol : symbols) {
      Toggle(cell, symbol);
      if (FillAtRandom(random)) return true;
      Toggle(cell, symbol);
    }
    return false;
  }

  bool FillWithSingles() {
    for (int cell; (cell = FindCellWithFewestSymbols()) >= 0;
         Toggle(cell, std::countr_zero(PossibleSymbols(cell))))
      if (!std::has_single_bit(PossibleSymbols(cell))) return false;
    return true;
  }

  std::vector<int> cells;

 private:
  // Returns the possible symbols as a bit mask, in which bit s stands for symbol s.
  unsigned PossibleSymbols(int cell) const {
    unsigned symbolBits = (2u << _size.Side()) - 2;
    for (const int zone : ZonesOfSized(_size, cell)) symbolBits &= ~_used[zone];
    return symbolBits;
  }
  void Toggle(int cell, int symbol) {
    cells[cell] ^= symbol;
    for (const int zone : ZonesOfSized(_size, cell)) _used[zone] ^= 1u << symbol;
  }
  // Returns the empty cell with the fewest possible symbols, or −1 if all cells are filled.
  int FindCellWithFewestSymbols() const {
    int best = -1;
    for (int cell = 0; cell < _size.Cells(); ++cell)
      if (!cells[cell] &&
          (best < 0 || std::popcount(PossibleSymbols(cell)) < std::popcount(PossibleSymbols(best))))
        best = cell;
    return best;
  }

  const OtherSize& _size;
  std::vector<unsigned> _used;
  int _stepsLeft = 5000;
};

base::Path PathOfSized(const base::Path& folder, const LevelKind& shelf, const OtherSize& size) {
  return folder / (NameOf(shelf, size.difficulty) + ".txt");
}

SizedLevel ParseSized(const std::string& line, int id, const OtherSize& size) {
  const std::string start = std::to_string(id) + "\t";
  if (!line.starts_with(start) || std::ssize(line) != std::ssize(start) + size.Cells())
    throw std::runtime_error(base::Format("expected the id {0} and {1} cells", id, size.Cells()));
  SizedLevel level;
  for (const char character : line.substr(start.size())) {
    const auto cell = ParseCell(character, size.Side());
    level.solution.push_back(cell.digit);
    level.givens.push_back(cell.isGiven ? cell.digit : 0);
  }
  return level;
}

}  // namespace

std::optional<SizedLevel> TrySized(const OtherSize& size, base::Random& random) {
  SizedBoard full(size, std::vector<int>(size.Cells()));
  if (!full.FillAtRandom(random)) return std::nullopt;
  SizedLevel level{full.cells, full.cells};
  std::vector<int> order(size.Cells() / 2);
  std::iota(order.begin(), order.end(), 0);
  random.Shuffle(order);
  for (int givens = size.Cells(); const int cell : order) {
    std::vector<int> fewer = level.givens;
    fewer[cell] = fewer[size.Cells() - 1 - cell] = 0;
    if (!SizedBoard(size, fewer).FillWithSingles()) continue;
    level.givens = std::move(fewer);
    givens -= 2;
    if (givens <= size.givens) return level;
  }
  return std::nullopt;
}

std::string FaultInSized(const OtherSize& size, const SizedLevel& level) {
  const int side = size.Side();
  if (size.Cells() - std::ranges::count(level.givens, 0) != size.givens) return "too many or too few givens";
  // The exact cover problem has one item for each cell, and one for each symbol in each row, column and box.
  ExactCover cover(4 * size.Cells());
  std::vector<std::pair<int, int>> options;
  for (int cell = 0; cell < size.Cells(); ++cell)
    for (int symbol = 1; symbol <= side; ++symbol) {
      if (level.givens[cell] && level.givens[cell] != symbol) continue;
      std::vector<int> items{cell};
      for (const int zone : ZonesOfSized(size, cell))
        items.push_back(size.Cells() + zone * side + symbol - 1);
      cover.AddOption(items);
      options.emplace_back(cell, symbol);
    }
  std::vector<int> chosen;
  const int solutions = cover.CountSolutions(2, &chosen);
  if (solutions != 1) return solutions ? "several solutions" : "no solution";
  const bool isWritten = std::ranges::all_of(
      chosen, [&](int option) { return level.solution[options[option].first] == options[option].second; });
  return isWritten ? "" : "the stored solution is wrong";
}

std::vector<SizedLevel> ReadSized(const base::Path& folder, const LevelKind& shelf, const OtherSize& size) {
  const base::Path path = PathOfSized(folder, shelf, size);
  if (!base::FileExists(path)) return {};
  std::vector<std::string> lines = base::Split(base::ReadText(path).value_or(""), '\n');
  if (lines[0] != SizedColumns)
    throw std::runtime_error(path.string() + ": line 1: the columns must be id and cells");
  if (lines.back().empty()) lines.pop_back();
  std::vector<SizedLevel> levels;
  for (int id = 1; id < std::ssize(lines); ++id) try {
      levels.push_back(ParseSized(lines[id], id, size));
    } catch (const std::runtime_error& error) {
      throw std::runtime_error(base::Format("{0}: line {1}: {2}", path.string(), id + 1, error.what()));
    }
  return levels;
}

bool WriteSized(const base::Path& folder, const LevelKind& shelf, const OtherSize& size,
                const std::vector<SizedLevel>& levels) {
  std::string text = std::string(SizedColumns) + "\n";
  for (int id = 1; const SizedLevel& level : levels) {
    text += std::to_string(id++) + "\t";
    for (int cell = 0; cell < size.Cells(); ++cell)
      text += ToCharacter({level.solution[cell], level.givens[cell] != 0});
    text += "\n";
  }
  const base::Path path = PathOfSized(folder, shelf, size);
  return base::MakeFolder(path.parent_path()) && base::WriteFileSafely(path, text);
}

}  // namespace make_levels
