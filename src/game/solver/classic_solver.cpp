// The board is kept as sets of cells, one set a digit: the cells that may still hold it. A set is three
// lanes of a vector register, one lane for each band of three rows, so that one operation works on the
// whole board; three digits run side by side to keep the processor's units busy.
//
// One sweep applies these rules to all nine digits, without a single branch or table:
//  - A digit stands once in each row and each box of a band. Seen from afar that is a 3×3 square of "row
//    of box" fields in which the digit takes one field of each row and column. A field that is in no such
//    choice of three loses its cells. The same holds upright, for the columns of a stack.
//  - A digit with one place in a row takes that cell from all others; a cell with one digit left takes
//    that digit from its row.
// Together these are all singles, pointing and claiming. When a sweep changes nothing, one digit of a cell
// with two is assumed: half of such guesses are right, and a wrong one decides the cell as well.
//
// On one busy core of a 3 GHz server processor: over 400,000 puzzles a second with 18 to 20 givens, most of
// which need no guess or one and twelve sweeps; 16,000 a second of those found to need the most guesses.
#include "game/solver/classic_solver.h"

#include <bit>

namespace game {
namespace {

// Lane b holds the rows 3b to 3b + 2, ten bits each: nine cells and a spare bit, which keeps sums and
// differences of one row from running into the next. The fourth lane stays empty.
using Bands = std::uint32_t __attribute__((vector_size(16)));

constexpr std::uint32_t FirstColumn = 1 | 1 << 10 | 1 << 20;
constexpr std::uint32_t AllCells = FirstColumn * 0b111111111;
constexpr std::uint32_t SpareBits = FirstColumn << 9;
constexpr std::uint32_t BoxEdges = FirstColumn * 0b001001001;
constexpr std::uint32_t OneRow = 0b111111111;
constexpr std::uint32_t StackEdges = 0b001001001;
constexpr Bands FullBoard{AllCells, AllCells, AllCells, 0};

bool IsEmpty(Bands bands) {
  using Halves = std::uint64_t __attribute__((vector_size(16)));
  const Halves halves = reinterpret_cast<Halves>(bands);
  return (halves[0] | halves[1]) == 0;
}

// Three digits at once. The other operand is a trio as well, or the same for all three.
struct Trio {
  Bands of[3];
};
template <class Operation>
inline Trio Each(Operation operation) {
  return {operation(0), operation(1), operation(2)};
}
inline Trio operator&(const Trio& a, const Trio& b) {
  return Each([&](int i) { return a.of[i] & b.of[i]; });
}
inline Trio operator|(const Trio& a, const Trio& b) {
  return Each([&](int i) { return a.of[i] | b.of[i]; });
}
inline Trio operator-(const Trio& a, const Trio& b) {
  return Each([&](int i) { return a.of[i] - b.of[i]; });
}
template <class Same>
inline Trio operator&(const Trio& a, Same b) {
  return Each([&](int i) { return a.of[i] & b; });
}
template <class Same>
inline Trio operator|(const Trio& a, Same b) {
  return Each([&](int i) { return a.of[i] | b; });
}
template <class Same>
inline Trio operator+(const Trio& a, Same b) {
  return Each([&](int i) { return a.of[i] + b; });
}
template <class Same>
inline Trio operator-(const Trio& a, Same b) {
  return Each([&](int i) { return a.of[i] - b; });
}
inline Trio operator~(const Trio& a) {
  return Each([&](int i) { return ~a.of[i]; });
}
inline Trio operator<<(const Trio& a, int by) {
  return Each([&](int i) { return a.of[i] << by; });
}
inline Trio operator>>(const Trio& a, int by) {
  return Each([&](int i) { return a.of[i] >> by; });
}

// The next band in the place of each, and the one after that.
inline Trio NextBand(const Trio& a) {
  return Each([&](int i) { return __builtin_shufflevector(a.of[i], a.of[i], 1, 2, 0, 3); });
}
inline Trio LastBand(const Trio& a) {
  return Each([&](int i) { return __builtin_shufflevector(a.of[i], a.of[i], 2, 0, 1, 3); });
}

// All cells of the rows in which there is any.
inline Trio WholeRows(const Trio& cells) {
  const Trio rows = (cells + AllCells) & SpareBits;
  return rows - (rows >> 9);
}

// Leaves a digit only the fields that a choice of three can use. Of a 3×3 square, a field is usable when
// the two other rows have the two other columns between them: crosswise in one way or the other. `near`
// and `far` are these crossings for columns that lie one and two steps apart.
inline Trio KeepUsableRows(const Trio& cells) {
  const Trio fields = (cells | cells >> 1 | cells >> 2) & BoxEdges;
  const Trio a = fields >> 10 | fields << 20;
  const Trio b = fields >> 20 | fields << 10;
  const Trio near = (a & b >> 3) | (a >> 3 & b);
  const Trio far = (a & b >> 6) | (a >> 6 & b);
  const Trio usable = fields & (near >> 3 | near << 6 | far << 3);
  return cells & ((usable << 3) - usable);
}

inline Trio KeepUsableColumns(const Trio& cells) {
  const Trio fields = (cells | cells >> 10 | cells >> 20) & OneRow;
  const Trio a = NextBand(fields);
  const Trio b = LastBand(fields);
  const Trio near = (a & b >> 1) | (a >> 1 & b);
  const Trio far = (a & b >> 2) | (a >> 2 & b);
  const Trio usable = (near >> 1 & StackEdges) | (near & StackEdges) << 2 | (far & StackEdges) << 1;
  return cells & (usable | usable << 10 | usable << 20);
}

// The cells with at least one, two and three digits left.
struct Counts {
  Bands one{}, two{}, three{};
  void Add(Bands cells) {
    three |= two & cells;
    two |= one & cells;
    one |= cells;
  }
};

struct Cell {
  int lane;
  int bit;
  std::uint32_t Mask() const { return 1u << bit; }
  std::uint32_t Row() const { return OneRow << bit / 10 * 10; }
};

Cell CellAt(int index) {
  return {index / 27, index / 9 % 3 * 10 + index % 9};
}

// From the band with most choice.
Cell AnyOf(Bands cells) {
  int lane = 0;
  for (int other : {1, 2})
    if (std::popcount(cells[other]) > std::popcount(cells[lane])) lane = other;
  return {lane, std::countr_zero(cells[lane])};
}

struct Board {
  Trio digits[3];

  Bands& Of(int digit) { return digits[digit / 3].of[digit % 3]; }
  int DigitAt(Cell cell) {
    int digit = 0;
    while (!(Of(digit)[cell.lane] & cell.Mask())) ++digit;
    return digit;
  }
  void Place(int digit, Cell cell) {
    std::uint32_t own = Of(digit)[cell.lane];
    own &= ~cell.Row() | cell.Mask();
    for (int other = 0; other < 9; ++other) Of(other)[cell.lane] &= ~cell.Mask();
    Of(digit)[cell.lane] = own;
  }
};

class Search {
 public:
  explicit Search(int limit) : _limit(limit) {}

  void Run(Board board);
  int Found() const { return _found; }
  Board& First() { return _first; }

 private:
  enum class State { Changed, Still, Dead };
  struct Guess {
    int digit;
    Cell cell;
  };
  static State Sweep(Board& board, Counts& counts, Bands& settled);
  static Bands MostLinked(const Board& board, Bands pairs);
  static Guess ChooseGuess(Board& board, const Counts& counts);

  int _limit;
  int _found = 0;
  Board _first;
};

Search::State Search::Sweep(Board& board, Counts& counts, Bands& settled) {
  counts = {};
  settled = Bands{};
  Bands changed{};
  Trio alone[3];  // the cells that are a digit's only place in their row
  for (int i = 0; i < 3; ++i) {
    const Trio before = board.digits[i];
    // The digits of the trios before this one have their cells already.
    const Trio cells = KeepUsableColumns(KeepUsableRows(before & ~settled));
    alone[i] = cells & ~WholeRows(cells & (cells - FirstColumn));
    board.digits[i] = cells;
    for (int j = 0; j < 3; ++j) {
      changed |= cells.of[j] ^ before.of[j];
      counts.Add(cells.of[j]);
      settled |= alone[i].of[j];
    }
  }
  if (!IsEmpty(counts.one ^ FullBoard)) return State::Dead;

  const Bands single = counts.one & ~counts.two;
  for (int i = 0; i < 3; ++i) {
    const Trio before = board.digits[i];
    const Trio cells = before & (alone[i] | ~settled);
    const Trio only = cells & single;
    board.digits[i] = cells & (only | ~WholeRows(only));
    for (int j = 0; j < 3; ++j) changed |= board.digits[i].of[j] ^ before.of[j];
  }
  return IsEmpty(changed) ? State::Still : State::Changed;
}

// Of the cells with two digits those that share most with others of their kind: there a guess goes far.
Bands Search::MostLinked(const Board& board, Bands pairs) {
  Counts links;
  for (const Trio& cells : board.digits) {
    const Trio own = cells & pairs;
    const Trio inRows = own & WholeRows(own & ((own | SpareBits) - FirstColumn));
    const Trio columns = (own | own >> 10 | own >> 20) & OneRow;
    const Trio elsewhere = NextBand(columns) | LastBand(columns);
    const Trio inColumns = own & (elsewhere | elsewhere << 10 | elsewhere << 20);
    for (int j = 0; j < 3; ++j) {
      links.Add(inRows.of[j]);
      links.Add(inColumns.of[j]);
    }
  }
  for (const Bands& linked : {links.three, links.two, links.one})
    if (!IsEmpty(linked)) return linked;
  return pairs;
}

// A cell with two digits, else a digit with two places in a row: half of such guesses are right.
Search::Guess Search::ChooseGuess(Board& board, const Counts& counts) {
  const Bands pairs = counts.two & ~counts.three;
  if (!IsEmpty(pairs)) {
    const Cell cell = AnyOf(MostLinked(board, pairs));
    return {board.DigitAt(cell), cell};
  }
  for (int i = 0; i < 3; ++i) {
    const Trio& cells = board.digits[i];
    const Trio afterFirst = cells & (cells - FirstColumn);
    const Trio afterSecond = afterFirst & ((afterFirst | SpareBits) - FirstColumn);
    const Trio two = cells & WholeRows(afterFirst) & ~WholeRows(afterSecond);
    for (int j = 0; j < 3; ++j)
      if (!IsEmpty(two.of[j])) return {3 * i + j, AnyOf(two.of[j])};
  }
  return {board.DigitAt(AnyOf(counts.two)), AnyOf(counts.two)};
}

void Search::Run(Board board) {
  while (_found < _limit) {
    Counts counts;
    Bands settled;
    State state;
    do state = Sweep(board, counts, settled);
    while (state == State::Changed);
    if (state == State::Dead) return;

    if (IsEmpty(counts.two)) {
      // A digit could still fill two cells of a row in place of one that has none.
      if (IsEmpty(settled ^ FullBoard) && _found++ == 0) _first = board;
      return;
    }
    const auto [digit, cell] = ChooseGuess(board, counts);
    Board guess = board;
    guess.Place(digit, cell);
    Run(guess);
    board.Of(digit)[cell.lane] &= ~cell.Mask();
  }
}

}  // namespace

int CountSolutions(const Digits& givens, int limit, Digits* first) {
  Board board;
  for (int digit = 0; digit < 9; ++digit) board.Of(digit) = FullBoard;
  for (int index = 0; index < 81; ++index)
    if (givens[index]) board.Place(givens[index] - 1, CellAt(index));

  Search search(limit);
  search.Run(board);
  if (search.Found() && first)
    for (int index = 0; index < 81; ++index)
      (*first)[index] = static_cast<std::uint8_t>(search.First().DigitAt(CellAt(index)) + 1);
  return search.Found();
}

std::optional<Digits> ReadDigits(std::string_view text) {
  Digits digits{};
  if (text.size() != digits.size()) return std::nullopt;
  for (std::size_t i = 0; i < text.size(); ++i) {
    const char c = text[i] == '.' ? '0' : text[i];
    if (c < '0' || c > '9') return std::nullopt;
    digits[i] = static_cast<std::uint8_t>(c - '0');
  }
  return digits;
}

}  // namespace game
