// For each digit, the solver stores the set of cells that can still contain it. A set occupies three lanes of
// a vector register, one for each band of three rows. So one operation works on the whole board. Three digits
// are processed side by side, because the processor can then execute more instructions in parallel.
//
// One sweep applies these rules to all nine digits:
//  - In a band, a digit occurs once in each row and once in each box. Divide the band into a 3 × 3 square of
//    fields, each with the three cells that a row and a box have in common. The digit must then be in one
//    field of each row and of each column of this square. Fields that aren't part of any such combination
//    lose the digit. The same rule is applied to the columns of a stack, which is three boxes on top of each
//    other.
//  - If a digit has only one possible cell in a row, the other digits are removed from that cell. If a cell
//    has only one possible digit, that digit is removed from the rest of its row.
//
// Together, these rules find everything that people call singles, pointing pairs and claiming pairs. When
// they find nothing more, the solver makes a guess, normally for a digit with two possible cells. Half of
// these guesses are right, and a wrong guess shows that the other cell is right. The first guesses have the
// greatest influence on the search. So if a puzzle takes long, the solver compares many possible guesses
// before it makes one of the first.
//
// Speed on one core of a server, in puzzles per second: 550,000 for puzzles with 17 to 20 given digits, most
// of which need at most one guess and about 15 sweeps. 33,000 for the puzzles that need the most guesses.
// 10,000 for puzzles that were selected because they are difficult for exactly this method of guessing.
#include "game/solver/classic_solver.h"

#include <bit>

#include "game/solver/bands.h"

namespace game {
namespace {

using namespace solver;

// Applies the first rule above to the rows of each band. A field consists of the three cells that a row and a
// box have in common. It keeps the digit only if the other two rows of the band can contain the digit in the
// other two boxes, one in each. `near` and `far` contain these pairs of fields for boxes that are one and two
// steps apart.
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
  const Trio b = PreviousBand(fields);
  const Trio near = (a & b >> 1) | (a >> 1 & b);
  const Trio far = (a & b >> 2) | (a >> 2 & b);
  const Trio usable = (near >> 1 & StackEdges) | (near & StackEdges) << 2 | (far & StackEdges) << 1;
  return cells & (usable | usable << 10 | usable << 20);
}

// The cells with at least one possible digit, and those with at least two.
struct Counts {
  Bands one{}, two{};
  void Add(Bands cells) {
    two |= one & cells;
    one |= cells;
  }
};

// Counts a digit's possible cells in many groups of cells at once. `one` marks the groups with at least one
// possible cell, `two` those with at least two, and `three` those with at least three.
struct Places {
  Trio one, two, three;

  template <class Move>
  Places Moved(Move move) const {
    return {move(one), move(two), move(three)};
  }
  Trio ExactlyTwo() const { return two & ~three; }
};
inline Places operator+(const Places& a, const Places& b) {
  return {a.one | b.one, a.two | b.two | (a.one & b.one),
          a.three | b.three | (a.two & b.one) | (a.one & b.two)};
}

// If a digit has exactly two possible cells in a row, column or box, these cells are linked: one of them must
// contain the digit.
enum Unit { InRow, InColumn, InBox };
using Links = std::array<Trio, 3>;  // the linked cells, for each kind of unit

inline Links FindLinks(const Trio& cells) {
  const Trio afterFirst = cells & (cells - FirstColumn);
  const Trio afterSecond = afterFirst & ((afterFirst | SpareBits) - FirstColumn);
  const Trio rows = WholeRows(afterFirst) & ~WholeRows(afterSecond);

  // Columns and boxes both consist of groups of three stacked cells, so count the cells in these groups
  // first.
  const Trio top = cells & OneRow, middle = cells >> 10 & OneRow, bottom = cells >> 20;
  const Places thirds{top | middle | bottom, (top & middle) | ((top | middle) & bottom),
                      top & middle & bottom};
  const Trio columns = (thirds + thirds.Moved(NextBand) + thirds.Moved(PreviousBand)).ExactlyTwo();
  const auto beside = [&](int by) { return thirds.Moved([by](const Trio& each) { return each >> by; }); };
  const Trio edges = (thirds + beside(1) + beside(2)).ExactlyTwo() & StackEdges;
  const Trio boxes = (edges << 3) - edges;
  return {cells & rows, cells & (columns | columns << 10 | columns << 20),
          cells & (boxes | boxes << 10 | boxes << 20)};
}

struct Cell {
  int lane;
  int bit;
  std::uint32_t Mask() const { return 1u << bit; }
  std::uint32_t Row() const { return OneRow << bit / 10 * 10; }
  // Returns the other cells of the row, column or box.
  Bands Others(Unit unit) const {
    const int column = bit % 10;
    Bands others{};
    if (unit == InColumn) others = FullBoard & FirstColumn << column;
    if (unit == InRow) others[lane] = Row();
    if (unit == InBox) others[lane] = FirstColumn * 0b111 << column / 3 * 3;
    others[lane] &= ~Mask();
    return others;
  }
};

Cell CellAt(int index) {
  return {index / 27, index / 9 % 3 * 10 + index % 9};
}

Cell FirstOf(Bands cells) {
  const int lane = cells[0] ? 0 : cells[1] ? 1 : 2;
  return {lane, std::countr_zero(cells[lane])};
}

Cell TakeFirst(Bands& cells) {
  const Cell cell = FirstOf(cells);
  cells[cell.lane] &= ~cell.Mask();
  return cell;
}

// The assumption that a cell contains a digit. The search tries both possibilities: that it is true and that
// it is false.
struct Guess {
  int digit;
  Cell cell;
};

enum class State { Changed, Still, Dead, Solved };

struct Board {
  Trio digits[3];
  Bands open;  // the cells that had more than one possible digit in the last sweep

  Bands& Of(int digit) { return digits[digit / 3].of[digit % 3]; }
  int DigitAt(Cell cell) {
    int digit = 0;
    while (!(Of(digit)[cell.lane] & cell.Mask())) ++digit;
    return digit;
  }
  void Place(Guess guess) {
    const auto [digit, cell] = guess;
    const std::uint32_t own = Of(digit)[cell.lane] & (~cell.Row() | cell.Mask());
    for (int other = 0; other < 9; ++other) Remove({other, cell});
    Of(digit)[cell.lane] = own;
  }
  void Remove(Guess guess) { Of(guess.digit)[guess.cell.lane] &= ~guess.cell.Mask(); }

  State Sweep();
  State Settle(int mostSweeps = 81 * 9) {
    State state;
    do state = Sweep();
    while (state == State::Changed && --mostSweeps > 0);
    // The last rule of a sweep can remove digits, and the first rule hasn't checked the result yet. So
    // confirm a solution with another sweep.
    if (state == State::Solved) return Sweep();
    return state;
  }
  int CandidatesLeft() const;
};

State Board::Sweep() {
  Counts counts;
  Counts settled;
  Trio onlyInRow[3];  // the cells that are a digit's only possible cell in their row
  for (int i = 0; i < 3; ++i) {
    digits[i] = KeepUsableColumns(KeepUsableRows(digits[i]));
    onlyInRow[i] = digits[i] & ~WholeRows(digits[i] & (digits[i] - FirstColumn));
    for (int j = 0; j < 3; ++j) {
      counts.Add(digits[i].of[j]);
      settled.Add(onlyInRow[i].of[j]);
    }
  }
  if (!IsEmpty((counts.one ^ FullBoard) | settled.two)) return State::Dead;
  if (IsEmpty(settled.one ^ FullBoard)) return State::Solved;

  Bands changed{};
  open = counts.two;
  for (int i = 0; i < 3; ++i) {
    const Trio before = digits[i];
    const Trio cells = before & (onlyInRow[i] | ~settled.one);
    const Trio only = cells & ~open;
    digits[i] = cells & (only | ~WholeRows(only));
    for (int j = 0; j < 3; ++j) changed |= digits[i].of[j] ^ before.of[j];
  }
  if (!IsEmpty(changed)) return State::Changed;
  return IsEmpty(open) ? State::Dead : State::Still;
}

// Counts how many possible digits are left in all cells, by adding up the bits in groups of two, four and
// eight. Eight bits are enough for the sums of all nine digits.
int Board::CandidatesLeft() const {
  Bands bytes{};
  for (const Trio& cells : digits) {
    const Trio twos = cells - (cells >> 1 & 0x55555555u);
    for (const Bands fours : ((twos & 0x33333333u) + (twos >> 2 & 0x33333333u)).of)
      bytes += (fours + (fours >> 4)) & 0x0F0F0F0Fu;
  }
  const Bands halves = (bytes & 0x00FF00FFu) + (bytes >> 8 & 0x00FF00FFu);
  const std::uint32_t sum = halves[0] + halves[1] + halves[2];
  return static_cast<int>((sum & 0xFFFF) + (sum >> 16));
}

// Guesses a digit for the cell in which the most digits have a link (see FindLinks()). Placing a digit in a
// cell removes the other digits from it, and this decides all of their links at once.
Guess GuessQuickly(Board& board) {
  constexpr int MostLinks = 5;
  Trio ends[3];
  Bands linked[MostLinks]{};  // [n]: the cells in which more than n digits have a link
  for (int i = 0; i < 3; ++i) {
    const Links links = FindLinks(board.digits[i]);
    ends[i] = links[InRow] | links[InColumn] | links[InBox];
    for (const Bands& cells : ends[i].of) {
      for (int n = MostLinks - 1; n > 0; --n) linked[n] |= linked[n - 1] & cells;
      linked[0] |= cells;
    }
  }
  for (int n = MostLinks - 1; n >= 0; --n) {
    if (IsEmpty(linked[n])) continue;
    const Cell cell = FirstOf(linked[n]);
    for (int digit = 0;; ++digit)
      if (ends[digit / 3].of[digit % 3][cell.lane] & cell.Mask()) return {digit, cell};
  }
  const Cell cell = FirstOf(board.open);
  return {board.DigitAt(cell), cell};
}

// Calls `visit` for guesses with exactly two possibilities: for one end of each link, and for one digit of
// each cell that has two possible digits.
template <class Visit>
void ForEachEvenGuess(Board board, Visit visit) {
  Counts counts;
  Bands crowded{};
  for (int digit = 0; digit < 9; ++digit) {
    crowded |= counts.two & board.Of(digit);
    counts.Add(board.Of(digit));
  }
  for (Bands pairs = counts.two & ~crowded; !IsEmpty(pairs);) {
    const Cell cell = TakeFirst(pairs);
    visit(Guess{board.DigitAt(cell), cell});
  }
  for (int i = 0; i < 3; ++i) {
    const Links links = FindLinks(board.digits[i]);
    for (int j = 0; j < 3; ++j) {
      Bands taken{};
      for (const Unit unit : {InRow, InColumn, InBox}) {
        for (Bands ends = links[unit].of[j] & ~taken; !IsEmpty(ends);) {
          const Cell cell = TakeFirst(ends);
          if (IsEmpty(ends & cell.Others(unit))) continue;
          ends &= ~cell.Others(unit);
          visit(Guess{3 * i + j, cell});
        }
        taken |= links[unit].of[j];
      }
    }
  }
}

// Tries the guesses of ForEachEvenGuess(). For each of them, it assumes first that the guess is right and
// then that it is wrong, and follows both assumptions for a few sweeps. Returns the guess that removes the
// most digits in both cases.
Guess GuessCarefully(Board& board) {
  constexpr int Sweeps = 3;
  constexpr int GainOfADeadEnd = 100;
  const int candidates = board.CandidatesLeft();
  const auto gain = [&](Board& tried) {
    return tried.Settle(Sweeps) == State::Dead ? GainOfADeadEnd : candidates - tried.CandidatesLeft();
  };
  Guess best = GuessQuickly(board);
  int bestGain = 0;
  ForEachEvenGuess(board, [&](Guess guess) {
    Board with = board, without = board;
    with.Place(guess);
    without.Remove(guess);
    if (const int both = gain(with) * gain(without); both > bestGain) {
      bestGain = both;
      best = guess;
    }
  });
  return best;
}

struct Search {
  int maxSolutions;
  long guessesLeft;
  int found = 0;
  Board first{};

  // The first `carefulLevels` guesses on each path of the search are selected by GuessCarefully().
  void Run(Board board, int carefulLevels) {
    while (found < maxSolutions && guessesLeft >= 0) {
      const State state = board.Settle();
      if (state == State::Solved && found++ == 0) first = board;
      if (state != State::Still) return;
      --guessesLeft;
      const Guess guess = carefulLevels-- > 0 ? GuessCarefully(board) : GuessQuickly(board);
      Board with = board;
      with.Place(guess);
      Run(with, carefulLevels);
      board.Remove(guess);
    }
  }
};

}  // namespace

int CountSolutions(const Digits& givens, int limit, Digits* first) {
  Board board{};
  for (int digit = 0; digit < 9; ++digit) board.Of(digit) = FullBoard;
  for (int index = 0; index < 81; ++index)
    if (givens[index]) board.Place({givens[index] - 1, CellAt(index)});

  // Most puzzles are solved after a few quick guesses. If the search takes longer, its first guesses were
  // bad. It then starts again, with one more careful guess and a higher limit.
  long guesses = 24;
  for (int carefulLevels = 0;; ++carefulLevels, guesses *= 32) {
    Search search{limit, guesses};
    search.Run(board, carefulLevels);
    if (search.guessesLeft < 0) continue;
    if (search.found && first)
      for (int index = 0; index < 81; ++index)
        (*first)[index] = static_cast<std::uint8_t>(search.first.DigitAt(CellAt(index)) + 1);
    return search.found;
  }
}

std::optional<Digits> ParseDigits(std::string_view text) {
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
