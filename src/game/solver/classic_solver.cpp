// For each digit, the solver stores the set of cells that can still contain it. A set fits into one vector
// register, so one operation works on the whole board. Three digits are processed side by side, which is
// faster.
//
// One sweep applies these rules to all nine digits:
//  - In three boxes side by side, each digit occurs once in each row and once in each box. If it is in one of
//    the three cells where a row crosses a box, the other two rows must contain it in the other two boxes. If
//    they can't, the digit is removed from the three cells. The same rule is applied to columns.
//  - If a digit has only one possible cell in a row, the other digits are removed from that cell. If a cell
//    has only one possible digit, that digit is removed from the rest of its row.
//
// When these rules find nothing more, the solver makes a guess, normally for a digit with two possible cells.
// If the guess is wrong, the other cell is right. If a puzzle takes a long time, the solver starts again and
// chooses the first guesses more carefully, because they matter most.
//
// Speed on one core of a server, in puzzles per second: 550,000 for puzzles with 17 to 20 given digits,
// 33,000 for those that need the most guesses, and 10,000 for those that are difficult for exactly this
// method of guessing.
#include "game/solver/classic_solver.h"

#include <bit>

#include "game/solver/bands.h"

namespace game {
namespace {

using namespace solver;

// Applies the first rule of the list at the top of this file to rows. `boxRows` has one bit for each place
// where a row crosses a box and the digit is possible. `adjacentPairs` shows whether the other two rows have
// such places in two neighbouring boxes, one in each. `distantPairs` shows this for the first and the last
// box.
inline ThreeCellSets RemoveCellsThatBlockOtherRows(const ThreeCellSets& cells) {
  constexpr int OneBox = 3;
  constexpr int TwoBoxes = 2 * OneBox;
  const ThreeCellSets boxRows = (cells | cells >> 1 | cells >> 2) & BoxEdges;
  const ThreeCellSets nextRow = boxRows >> BitsPerRow | boxRows << 2 * BitsPerRow;
  const ThreeCellSets rowAfterNext = boxRows >> 2 * BitsPerRow | boxRows << BitsPerRow;
  const ThreeCellSets adjacentPairs = (nextRow & rowAfterNext >> OneBox) | (nextRow >> OneBox & rowAfterNext);
  const ThreeCellSets distantPairs =
      (nextRow & rowAfterNext >> TwoBoxes) | (nextRow >> TwoBoxes & rowAfterNext);
  const ThreeCellSets usableBoxRows =
      boxRows & (adjacentPairs >> OneBox | adjacentPairs << TwoBoxes | distantPairs << OneBox);
  const ThreeCellSets usableCells = (usableBoxRows << OneBox) - usableBoxRows;
  return cells & usableCells;
}

// Applies the first rule of the list at the top of this file to columns.
inline ThreeCellSets RemoveCellsThatBlockOtherColumns(const ThreeCellSets& cells) {
  const ThreeCellSets boxColumns = (cells | cells >> BitsPerRow | cells >> 2 * BitsPerRow) & OneRow;
  const ThreeCellSets nextBand = NextBand(boxColumns);
  const ThreeCellSets previousBand = PreviousBand(boxColumns);
  const ThreeCellSets adjacentPairs = (nextBand & previousBand >> 1) | (nextBand >> 1 & previousBand);
  const ThreeCellSets distantPairs = (nextBand & previousBand >> 2) | (nextBand >> 2 & previousBand);
  const ThreeCellSets usableBoxColumns = (adjacentPairs >> 1 & StackEdges) |
                                         (adjacentPairs & StackEdges) << 2 | (distantPairs & StackEdges) << 1;
  const ThreeCellSets usableCells =
      usableBoxColumns | usableBoxColumns << BitsPerRow | usableBoxColumns << 2 * BitsPerRow;
  return cells & usableCells;
}

// The cells with at least one possible digit, and those with at least two.
struct DigitCounts {
  Bands atLeastOne{}, atLeastTwo{};
  void Add(Bands cells) {
    atLeastTwo |= atLeastOne & cells;
    atLeastOne |= cells;
  }
};

// Counts a digit's possible cells in many groups of cells at once.
struct CellCounts {
  ThreeCellSets atLeastOne, atLeastTwo, atLeastThree;

  template <class Transformation>
  CellCounts Transformed(Transformation transform) const {
    return {transform(atLeastOne), transform(atLeastTwo), transform(atLeastThree)};
  }
  ThreeCellSets ExactlyTwo() const { return atLeastTwo & ~atLeastThree; }
};
inline CellCounts operator+(const CellCounts& a, const CellCounts& b) {
  return {a.atLeastOne | b.atLeastOne, a.atLeastTwo | b.atLeastTwo | (a.atLeastOne & b.atLeastOne),
          a.atLeastThree | b.atLeastThree | (a.atLeastTwo & b.atLeastOne) | (a.atLeastOne & b.atLeastTwo)};
}

// If a digit has exactly two possible cells in a row, column or box, these cells are linked: one of them must
// contain the digit.
enum Unit { InRow, InColumn, InBox };
using Links = std::array<ThreeCellSets, 3>;  // the linked cells, for each kind of unit

inline Links FindLinks(const ThreeCellSets& cells) {
  const ThreeCellSets withoutFirstInRow = cells & (cells - FirstColumn);
  const ThreeCellSets withoutFirstTwoInRow =
      withoutFirstInRow & ((withoutFirstInRow | SpareBits) - FirstColumn);
  const ThreeCellSets linkedRows =
      FillRowsWithCells(withoutFirstInRow) & ~FillRowsWithCells(withoutFirstTwoInRow);

  // Columns and boxes both consist of groups of three stacked cells, so count the cells in these groups
  // first.
  const ThreeCellSets top = cells & OneRow, middle = cells >> BitsPerRow & OneRow,
                      bottom = cells >> 2 * BitsPerRow;
  const CellCounts columnsInBand{top | middle | bottom, (top & middle) | ((top | middle) & bottom),
                                 top & middle & bottom};
  const ThreeCellSets linkedColumns =
      (columnsInBand + columnsInBand.Transformed(NextBand) + columnsInBand.Transformed(PreviousBand))
          .ExactlyTwo();
  const auto shiftedColumns = [&](int offset) {
    return columnsInBand.Transformed([offset](const ThreeCellSets& columns) { return columns >> offset; });
  };
  const ThreeCellSets linkedBoxEdges =
      (columnsInBand + shiftedColumns(1) + shiftedColumns(2)).ExactlyTwo() & StackEdges;
  const ThreeCellSets linkedBoxes = (linkedBoxEdges << 3) - linkedBoxEdges;
  return {cells & linkedRows,
          cells & (linkedColumns | linkedColumns << BitsPerRow | linkedColumns << 2 * BitsPerRow),
          cells & (linkedBoxes | linkedBoxes << BitsPerRow | linkedBoxes << 2 * BitsPerRow)};
}

struct Cell {
  int lane;
  int bit;
  std::uint32_t Mask() const { return 1u << bit; }
  std::uint32_t Row() const { return OneRow << bit / BitsPerRow * BitsPerRow; }
  // Returns the other cells of the row, column or box.
  Bands Others(Unit unit) const {
    const int column = bit % BitsPerRow;
    Bands others{};
    if (unit == InColumn) others = FullBoard & FirstColumn << column;
    if (unit == InRow) others[lane] = Row();
    if (unit == InBox) others[lane] = FirstColumn * 0b111 << column / 3 * 3;
    others[lane] &= ~Mask();
    return others;
  }
};

Cell CellAt(int index) {
  const int row = index / 9;
  const int column = index % 9;
  return {row / 3, row % 3 * BitsPerRow + column};
}

Cell FindFirst(Bands cells) {
  const int lane = cells[0] ? 0 : cells[1] ? 1 : 2;
  return {lane, std::countr_zero(cells[lane])};
}

Cell RemoveFirst(Bands& cells) {
  const Cell cell = FindFirst(cells);
  cells[cell.lane] &= ~cell.Mask();
  return cell;
}

// The assumption that a cell contains a digit. The search also tries the opposite.
struct Guess {
  int digit;
  Cell cell;
};

enum class SweepResult { Changed, Unchanged, Contradiction, Solved };
// Each sweep that returns `Changed` removes at least one possible digit from a cell.
constexpr int MostPossibleSweeps = 81 * 9;

struct Board {
  ThreeCellSets digitSets[3];
  Bands openCells;  // the cells that had more than one possible digit in the last sweep

  Bands& CellsOf(int digit) { return digitSets[digit / 3].sets[digit % 3]; }
  int DigitAt(Cell cell) {
    int digit = 0;
    while (!(CellsOf(digit)[cell.lane] & cell.Mask())) ++digit;
    return digit;
  }
  void Place(Guess guess) {
    const auto [digit, cell] = guess;
    const std::uint32_t remainingCells = CellsOf(digit)[cell.lane] & (~cell.Row() | cell.Mask());
    for (int other = 0; other < 9; ++other) Remove({other, cell});
    CellsOf(digit)[cell.lane] = remainingCells;
  }
  void Remove(Guess guess) { CellsOf(guess.digit)[guess.cell.lane] &= ~guess.cell.Mask(); }

  SweepResult Sweep();
  SweepResult SweepUntilStable(int maxSweeps = MostPossibleSweeps) {
    SweepResult result;
    do result = Sweep();
    while (result == SweepResult::Changed && --maxSweeps > 0);
    // Confirm the solution with another sweep, because the rule for columns can remove digits after the rule
    // for rows has been applied.
    if (result == SweepResult::Solved) return Sweep();
    return result;
  }
  int CountCandidates() const;
};

SweepResult Board::Sweep() {
  DigitCounts digitCounts;
  DigitCounts rowSingleCounts;
  ThreeCellSets rowSingles[3];  // the cells that are a digit's only possible cell in their row
  for (int i = 0; i < 3; ++i) {
    digitSets[i] = RemoveCellsThatBlockOtherColumns(RemoveCellsThatBlockOtherRows(digitSets[i]));
    rowSingles[i] = digitSets[i] & ~FillRowsWithCells(digitSets[i] & (digitSets[i] - FirstColumn));
    for (int j = 0; j < 3; ++j) {
      digitCounts.Add(digitSets[i].sets[j]);
      rowSingleCounts.Add(rowSingles[i].sets[j]);
    }
  }
  if (!IsEmpty((digitCounts.atLeastOne ^ FullBoard) | rowSingleCounts.atLeastTwo))
    return SweepResult::Contradiction;
  if (IsEmpty(rowSingleCounts.atLeastOne ^ FullBoard)) return SweepResult::Solved;

  Bands changed{};
  openCells = digitCounts.atLeastTwo;
  for (int i = 0; i < 3; ++i) {
    const ThreeCellSets before = digitSets[i];
    const ThreeCellSets cells = before & (rowSingles[i] | ~rowSingleCounts.atLeastOne);
    const ThreeCellSets cellSingles = cells & ~openCells;
    digitSets[i] = cells & (cellSingles | ~FillRowsWithCells(cellSingles));
    for (int j = 0; j < 3; ++j) changed |= digitSets[i].sets[j] ^ before.sets[j];
  }
  if (!IsEmpty(changed)) return SweepResult::Changed;
  return IsEmpty(openCells) ? SweepResult::Contradiction : SweepResult::Unchanged;
}

// Counts the possible digits of all cells, by adding up the bits in groups of two, four and eight.
int Board::CountCandidates() const {
  constexpr std::uint32_t EverySecondBit = 0x55555555;
  constexpr std::uint32_t EverySecondPair = 0x33333333;
  constexpr std::uint32_t EverySecondHalfByte = 0x0F0F0F0F;
  constexpr std::uint32_t EverySecondByte = 0x00FF00FF;
  Bands sumsInBytes{};
  for (const ThreeCellSets& cells : digitSets) {
    const ThreeCellSets sumsInPairs = cells - (cells >> 1 & EverySecondBit);
    const ThreeCellSets sumsInHalfBytes =
        (sumsInPairs & EverySecondPair) + (sumsInPairs >> 2 & EverySecondPair);
    for (const Bands sums : sumsInHalfBytes.sets) sumsInBytes += (sums + (sums >> 4)) & EverySecondHalfByte;
  }
  const Bands sumsInHalves = (sumsInBytes & EverySecondByte) + (sumsInBytes >> 8 & EverySecondByte);
  const std::uint32_t sumOfBands = sumsInHalves[0] + sumsInHalves[1] + sumsInHalves[2];
  return static_cast<int>((sumOfBands & 0xFFFF) + (sumOfBands >> 16));
}

// Returns the first digit that is linked to another cell. There must be one.
inline int FindLinkedDigit(const ThreeCellSets (&linkedCells)[3], Cell cell) {
  int digit = 0;
  while (!(linkedCells[digit / 3].sets[digit % 3][cell.lane] & cell.Mask())) ++digit;
  return digit;
}

// If a digit has only two possible cells in a row, column or box, these cells are linked. This function finds
// the cell in which the most digits have a link, and guesses one of these digits. Each of the others must
// then be in the cell to which it is linked.
Guess GuessQuickly(Board& board) {
  constexpr int MaxLinks = 5;  // further links of a cell aren't counted
  ThreeCellSets linkedCells[3];
  Bands withMoreLinksThan[MaxLinks]{};  // [n]: the cells in which more than n digits have a link
  for (int i = 0; i < 3; ++i) {
    const Links links = FindLinks(board.digitSets[i]);
    linkedCells[i] = links[InRow] | links[InColumn] | links[InBox];
    for (const Bands& cells : linkedCells[i].sets) {
      for (int n = MaxLinks - 1; n > 0; --n) withMoreLinksThan[n] |= withMoreLinksThan[n - 1] & cells;
      withMoreLinksThan[0] |= cells;
    }
  }
  for (int n = MaxLinks - 1; n >= 0; --n) {
    if (IsEmpty(withMoreLinksThan[n])) continue;
    const Cell cell = FindFirst(withMoreLinksThan[n]);
    return {FindLinkedDigit(linkedCells, cell), cell};
  }
  const Cell cell = FindFirst(board.openCells);
  return {board.DigitAt(cell), cell};
}

// Calls `visit` for one digit of each cell that has exactly two possible digits.
template <class Visit>
void ForEachGuessBetweenTwoDigits(Board& board, Visit visit) {
  DigitCounts digitCounts;
  Bands cellsWithMoreThanTwoDigits{};
  for (int digit = 0; digit < 9; ++digit) {
    cellsWithMoreThanTwoDigits |= digitCounts.atLeastTwo & board.CellsOf(digit);
    digitCounts.Add(board.CellsOf(digit));
  }
  Bands cellsWithTwoDigits = digitCounts.atLeastTwo & ~cellsWithMoreThanTwoDigits;
  while (!IsEmpty(cellsWithTwoDigits)) {
    const Cell cell = RemoveFirst(cellsWithTwoDigits);
    visit(Guess{board.DigitAt(cell), cell});
  }
}

// Calls `visit` for one end of each link. Skips links that share a cell with an earlier link of the same
// digit.
template <class Visit>
void ForEachGuessBetweenLinkedCells(const Board& board, Visit visit) {
  for (int i = 0; i < 3; ++i) {
    const Links links = FindLinks(board.digitSets[i]);
    for (int j = 0; j < 3; ++j) {
      const int digit = 3 * i + j;
      Bands visitedCells{};
      for (const Unit unit : {InRow, InColumn, InBox}) {
        const Bands linkedCells = links[unit].sets[j];
        Bands unvisitedCells = linkedCells & ~visitedCells;
        while (!IsEmpty(unvisitedCells)) {
          const Cell cell = RemoveFirst(unvisitedCells);
          const Bands otherEnd = unvisitedCells & cell.Others(unit);
          if (IsEmpty(otherEnd)) continue;
          unvisitedCells &= ~otherEnd;
          visit(Guess{digit, cell});
        }
        visitedCells |= linkedCells;
      }
    }
  }
}

// Tries guesses with exactly two possibilities and follows both for a few sweeps. Returns the guess that
// removes the most digits in both cases.
Guess GuessCarefully(Board& board) {
  constexpr int SweepsPerTrial = 3;
  constexpr int ContradictionGain = 100;
  const int candidates = board.CountCandidates();
  const auto countRemovedCandidates = [&](Board& trialBoard) {
    const SweepResult result = trialBoard.SweepUntilStable(SweepsPerTrial);
    if (result == SweepResult::Contradiction) return ContradictionGain;
    return candidates - trialBoard.CountCandidates();
  };
  Guess bestGuess = GuessQuickly(board);
  int bestGain = 0;
  const auto tryGuess = [&](Guess guess) {
    Board boardIfRight = board, boardIfWrong = board;
    boardIfRight.Place(guess);
    boardIfWrong.Remove(guess);
    const int combinedGain = countRemovedCandidates(boardIfRight) * countRemovedCandidates(boardIfWrong);
    if (combinedGain <= bestGain) return;
    bestGain = combinedGain;
    bestGuess = guess;
  };
  ForEachGuessBetweenTwoDigits(board, tryGuess);
  ForEachGuessBetweenLinkedCells(board, tryGuess);
  return bestGuess;
}

struct SolutionSearch {
  int maxSolutions;
  long guessesLeft;
  int solutionCount = 0;
  Board firstSolution{};

  // GuessCarefully() selects the first `carefulLevels` guesses.
  void Run(Board board, int carefulLevels) {
    while (solutionCount < maxSolutions && guessesLeft >= 0) {
      const SweepResult result = board.SweepUntilStable();
      if (result == SweepResult::Solved) {
        if (solutionCount == 0) firstSolution = board;
        ++solutionCount;
      }
      if (result != SweepResult::Unchanged) return;
      --guessesLeft;
      const Guess guess = carefulLevels > 0 ? GuessCarefully(board) : GuessQuickly(board);
      --carefulLevels;
      Board boardIfRight = board;
      boardIfRight.Place(guess);
      Run(boardIfRight, carefulLevels);
      board.Remove(guess);
    }
  }
};

Digits ReadDigits(Board& solvedBoard) {
  Digits digits{};
  for (int index = 0; index < 81; ++index)
    digits[index] = static_cast<std::uint8_t>(solvedBoard.DigitAt(CellAt(index)) + 1);
  return digits;
}

}  // namespace

int CountSolutions(const Digits& givens, int limit, Digits* firstSolution) {
  Board board{};
  for (int digit = 0; digit < 9; ++digit) board.CellsOf(digit) = FullBoard;
  for (int index = 0; index < 81; ++index)
    if (givens[index]) board.Place({givens[index] - 1, CellAt(index)});

  // Most puzzles are solved after a few quick guesses. If not, start again, allow more guesses, and choose
  // one more of the first ones carefully.
  constexpr long FirstMaxGuesses = 24;
  constexpr long MaxGuessesGrowth = 32;
  long maxGuesses = FirstMaxGuesses;
  for (int carefulLevels = 0;; ++carefulLevels, maxGuesses *= MaxGuessesGrowth) {
    SolutionSearch search{.maxSolutions = limit, .guessesLeft = maxGuesses};
    search.Run(board, carefulLevels);
    const bool tookTooLong = search.guessesLeft < 0;
    if (tookTooLong) continue;
    const bool hasSolution = search.solutionCount > 0;
    if (hasSolution && firstSolution) *firstSolution = ReadDigits(search.firstSolution);
    return search.solutionCount;
  }
}

std::optional<Digits> ParseDigits(std::string_view text) {
  Digits digits{};
  if (text.size() != digits.size()) return std::nullopt;
  for (std::size_t i = 0; i < text.size(); ++i) {
    const char character = text[i] == '.' ? '0' : text[i];
    if (character < '0' || character > '9') return std::nullopt;
    digits[i] = static_cast<std::uint8_t>(character - '0');
  }
  return digits;
}

}  // namespace game
