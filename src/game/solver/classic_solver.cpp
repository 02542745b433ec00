// For each digit, the solver stores the set of cells that can still contain it. A set fits into one vector
// register, so one operation works on the whole board. Three digits are processed side by side, which is
// faster.
//
// One sweep applies these rules to all nine digits:
//  - Three boxes side by side have three rows. If a digit is in one row of one box, the other two rows must
//    contain it in the other two boxes, each in a different one. If they can't, the digit is removed from the
//    three cells that the row and the box share. The same rule is applied to columns.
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

// Checks pairs of boxes that are `distance` bits apart. If two rows can both contain a digit in such a pair,
// but in different boxes, the bit of the left box is set in the result.
//
// This also works for pairs of columns and two bands, instead of pairs of boxes and two rows.
inline CellsOfThreeDigits FindPairs(const CellsOfThreeDigits& boxesOfOneRow,
                                    const CellsOfThreeDigits& boxesOfOtherRow, int distance) {
  return (boxesOfOneRow & boxesOfOtherRow >> distance) | (boxesOfOneRow >> distance & boxesOfOtherRow);
}

// Three boxes side by side have three rows. If a digit is in one row of one box, the other two rows must
// contain it in the other two boxes, each in a different one. If they can't, this function removes the digit
// from the three cells that the row and the box share.
//
// In `boxesOfRow`, one bit stands for three such cells. It is set if the digit is possible in any of them.
inline CellsOfThreeDigits RemoveCellsThatBlockOtherRows(const CellsOfThreeDigits& cells) {
  constexpr int OneBox = 3;
  constexpr int TwoBoxes = 2 * OneBox;
  const CellsOfThreeDigits boxesOfRow = (cells | cells >> 1 | cells >> 2) & BoxStarts;
  const CellsOfThreeDigits boxesOfNextRow = boxesOfRow >> BitsPerRow | boxesOfRow << 2 * BitsPerRow;
  const CellsOfThreeDigits boxesOfThirdRow = boxesOfRow >> 2 * BitsPerRow | boxesOfRow << BitsPerRow;
  const CellsOfThreeDigits adjacentBoxesForOtherRows = FindPairs(boxesOfNextRow, boxesOfThirdRow, OneBox);
  const CellsOfThreeDigits outerBoxesForOtherRows = FindPairs(boxesOfNextRow, boxesOfThirdRow, TwoBoxes);
  const CellsOfThreeDigits boxesLeftOfOthers = adjacentBoxesForOtherRows >> OneBox;
  const CellsOfThreeDigits boxesRightOfOthers = adjacentBoxesForOtherRows << TwoBoxes;
  const CellsOfThreeDigits boxesBetweenOthers = outerBoxesForOtherRows << OneBox;
  const CellsOfThreeDigits boxesNotNeededByOtherRows =
      boxesOfRow & (boxesLeftOfOthers | boxesRightOfOthers | boxesBetweenOthers);
  return cells & FillWidthOfBox(boxesNotNeededByOtherRows);
}

// Three boxes one above the other have three columns. If a digit is in one column of one box, the other two
// columns must contain it in the other two boxes, each in a different one. If they can't, this function
// removes the digit from the three cells that the column and the box share.
//
// In `columnsOfBand`, one bit stands for three such cells. It is set if the digit is possible in any of them.
inline CellsOfThreeDigits RemoveCellsThatBlockOtherColumns(const CellsOfThreeDigits& cells) {
  const CellsOfThreeDigits columnsOfBand = (cells | cells >> BitsPerRow | cells >> 2 * BitsPerRow) & OneRow;
  const CellsOfThreeDigits columnsOfNextBand = NextBand(columnsOfBand);
  const CellsOfThreeDigits columnsOfThirdBand = PreviousBand(columnsOfBand);
  const CellsOfThreeDigits adjacentColumnsForOtherBands = FindPairs(columnsOfNextBand, columnsOfThirdBand, 1);
  const CellsOfThreeDigits outerColumnsForOtherBands = FindPairs(columnsOfNextBand, columnsOfThirdBand, 2);
  // The masks remove pairs of columns that aren't in the same box.
  const CellsOfThreeDigits columnsLeftOfOthers = adjacentColumnsForOtherBands >> 1 & BoxStartsInOneRow;
  const CellsOfThreeDigits columnsRightOfOthers = (adjacentColumnsForOtherBands & BoxStartsInOneRow) << 2;
  const CellsOfThreeDigits columnsBetweenOthers = (outerColumnsForOtherBands & BoxStartsInOneRow) << 1;
  const CellsOfThreeDigits columnsNotNeededByOtherBands =
      columnsLeftOfOthers | columnsRightOfOthers | columnsBetweenOthers;
  return cells & CopyToAllRows(columnsNotNeededByOtherBands);
}

// The cells with at least one possible digit, and those with at least two.
struct DigitCounts {
  Bands atLeastOne{}, atLeastTwo{};
  void Add(Bands cells) {
    atLeastTwo |= atLeastOne & cells;
    atLeastOne |= cells;
  }
};

// Counts a digit's possible cells in many groups of cells at once, for example in all columns. One bit stands
// for one group. It is set in `atLeastTwo` if the group contains at least two possible cells, and so on.
struct CellCounts {
  CellsOfThreeDigits atLeastOne, atLeastTwo, atLeastThree;

  template <class Transformation>
  CellCounts Transformed(Transformation transform) const {
    return {transform(atLeastOne), transform(atLeastTwo), transform(atLeastThree)};
  }
  CellsOfThreeDigits ExactlyTwo() const { return atLeastTwo & ~atLeastThree; }
};
inline CellCounts operator+(const CellCounts& a, const CellCounts& b) {
  return {a.atLeastOne | b.atLeastOne, a.atLeastTwo | b.atLeastTwo | (a.atLeastOne & b.atLeastOne),
          a.atLeastThree | b.atLeastThree | (a.atLeastTwo & b.atLeastOne) | (a.atLeastOne & b.atLeastTwo)};
}

// If a digit has exactly two possible cells in a row, column or box, there is a strong link between them: one
// of them must contain the digit.
enum Unit { InRow, InColumn, InBox };
using StrongLinks = std::array<CellsOfThreeDigits, 3>;  // the linked cells, for each kind of unit

inline CellsOfThreeDigits FindStrongLinksInRows(const CellsOfThreeDigits& cells) {
  const CellsOfThreeDigits withoutFirst = RemoveFirstInEachRow(cells);
  // Rows can be empty now. Their spare bits keep the subtraction from changing the next row.
  const CellsOfThreeDigits withoutFirstTwo = withoutFirst & ((withoutFirst | SpareBits) - FirstColumn);
  const CellsOfThreeDigits rowsWithAtLeastTwo = FillRowsWithCells(withoutFirst);
  const CellsOfThreeDigits rowsWithAtLeastThree = FillRowsWithCells(withoutFirstTwo);
  return cells & (rowsWithAtLeastTwo & ~rowsWithAtLeastThree);
}

// Counts a digit's possible cells in each group of three cells that a column and a box share. Three of these
// groups stacked vertically form a column of the board, and three side by side form a box.
inline CellCounts CountCellsInColumnsOfBands(const CellsOfThreeDigits& cells) {
  const CellsOfThreeDigits top = cells & OneRow;
  const CellsOfThreeDigits middle = cells >> BitsPerRow & OneRow;
  const CellsOfThreeDigits bottom = cells >> 2 * BitsPerRow;
  return {top | middle | bottom, (top & middle) | ((top | middle) & bottom), top & middle & bottom};
}

inline CellsOfThreeDigits FindStrongLinksInColumns(const CellsOfThreeDigits& cells,
                                                   const CellCounts& cellsInColumnsOfBand) {
  const CellCounts cellsInColumns = cellsInColumnsOfBand + cellsInColumnsOfBand.Transformed(NextBand) +
                                    cellsInColumnsOfBand.Transformed(PreviousBand);
  return cells & CopyToAllRows(cellsInColumns.ExactlyTwo());
}

inline CellsOfThreeDigits FindStrongLinksInBoxes(const CellsOfThreeDigits& cells,
                                                 const CellCounts& cellsInColumnsOfBand) {
  const auto cellsInColumnsToTheRight = [&](int distance) {
    return cellsInColumnsOfBand.Transformed(
        [distance](const CellsOfThreeDigits& columns) { return columns >> distance; });
  };
  // Each column now has the sum of itself and the two columns to its right. In the first column of a box,
  // this is the sum for the box.
  const CellCounts cellsInThreeColumns =
      cellsInColumnsOfBand + cellsInColumnsToTheRight(1) + cellsInColumnsToTheRight(2);
  const CellsOfThreeDigits boxesWithTwoCells = cellsInThreeColumns.ExactlyTwo() & BoxStartsInOneRow;
  const CellsOfThreeDigits cellsOfTheseBoxes = CopyToAllRows(FillWidthOfBox(boxesWithTwoCells));
  return cells & cellsOfTheseBoxes;
}

inline StrongLinks FindStrongLinks(const CellsOfThreeDigits& cells) {
  const CellCounts cellsInColumnsOfBand = CountCellsInColumnsOfBands(cells);
  return {FindStrongLinksInRows(cells), FindStrongLinksInColumns(cells, cellsInColumnsOfBand),
          FindStrongLinksInBoxes(cells, cellsInColumnsOfBand)};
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
  CellsOfThreeDigits possibleCells[3];  // three groups of three digits
  Bands openCells;                      // the cells that had more than one possible digit in the last sweep

  Bands& CellsOf(int digit) { return possibleCells[digit / 3].ofDigit[digit % 3]; }
  int FirstDigitOf(Cell cell) {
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
  bool RemoveDigitsExcludedBySingles(const CellsOfThreeDigits (&hiddenSingles)[3],
                                     Bands cellsWithHiddenSingle);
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

// Applies all rules once.
SweepResult Board::Sweep() {
  DigitCounts digitCounts;
  DigitCounts hiddenSingleCounts;
  CellsOfThreeDigits hiddenSingles[3];  // the cells that are a digit's only possible cell in their row
  for (int group = 0; group < 3; ++group) {
    CellsOfThreeDigits& cells = possibleCells[group];
    cells = RemoveCellsThatBlockOtherColumns(RemoveCellsThatBlockOtherRows(cells));
    const CellsOfThreeDigits rowsWithSeveralCells = FillRowsWithCells(RemoveFirstInEachRow(cells));
    hiddenSingles[group] = cells & ~rowsWithSeveralCells;
    for (int digitInGroup = 0; digitInGroup < 3; ++digitInGroup) {
      digitCounts.Add(cells.ofDigit[digitInGroup]);
      hiddenSingleCounts.Add(hiddenSingles[group].ofDigit[digitInGroup]);
    }
  }
  const Bands cellsWithoutDigit = digitCounts.atLeastOne ^ FullBoard;
  const Bands cellsWithTwoHiddenSingles = hiddenSingleCounts.atLeastTwo;
  if (!IsEmpty(cellsWithoutDigit | cellsWithTwoHiddenSingles)) return SweepResult::Contradiction;
  const Bands cellsWithoutHiddenSingle = hiddenSingleCounts.atLeastOne ^ FullBoard;
  if (IsEmpty(cellsWithoutHiddenSingle)) return SweepResult::Solved;

  openCells = digitCounts.atLeastTwo;
  if (RemoveDigitsExcludedBySingles(hiddenSingles, hiddenSingleCounts.atLeastOne))
    return SweepResult::Changed;
  // If each cell has only one possible digit, but the board isn't solved, a row contains a digit twice.
  const bool isDigitRepeatedInRow = IsEmpty(openCells);
  return isDigitRepeatedInRow ? SweepResult::Contradiction : SweepResult::Unchanged;
}

// If a digit has only one possible cell in a row (a hidden single), removes the other digits from that cell.
// Then, if a cell has only one possible digit (a naked single), removes that digit from the rest of the row.
// Returns true if anything has changed.
bool Board::RemoveDigitsExcludedBySingles(const CellsOfThreeDigits (&hiddenSingles)[3],
                                          Bands cellsWithHiddenSingle) {
  Bands changedCells{};
  for (int group = 0; group < 3; ++group) {
    const CellsOfThreeDigits before = possibleCells[group];
    const CellsOfThreeDigits remainingCells = before & (hiddenSingles[group] | ~cellsWithHiddenSingle);
    const CellsOfThreeDigits nakedSingles = remainingCells & ~openCells;
    const CellsOfThreeDigits otherCellsOfTheirRows = FillRowsWithCells(nakedSingles) & ~nakedSingles;
    const CellsOfThreeDigits after = remainingCells & ~otherCellsOfTheirRows;
    for (int digitInGroup = 0; digitInGroup < 3; ++digitInGroup)
      changedCells |= after.ofDigit[digitInGroup] ^ before.ofDigit[digitInGroup];
    possibleCells[group] = after;
  }
  return !IsEmpty(changedCells);
}

// Counts the possible digits of all cells, by adding up the bits in groups of two, four and eight.
int Board::CountCandidates() const {
  constexpr std::uint32_t EverySecondBit = 0x55555555;
  constexpr std::uint32_t EverySecondPair = 0x33333333;
  constexpr std::uint32_t EverySecondHalfByte = 0x0F0F0F0F;
  constexpr std::uint32_t EverySecondByte = 0x00FF00FF;
  Bands sumsInBytes{};
  for (const CellsOfThreeDigits& cells : possibleCells) {
    const CellsOfThreeDigits sumsInPairs = cells - (cells >> 1 & EverySecondBit);
    const CellsOfThreeDigits sumsInHalfBytes =
        (sumsInPairs & EverySecondPair) + (sumsInPairs >> 2 & EverySecondPair);
    for (const Bands sums : sumsInHalfBytes.ofDigit)
      sumsInBytes += (sums + (sums >> 4)) & EverySecondHalfByte;
  }
  const Bands sumsInHalves = (sumsInBytes & EverySecondByte) + (sumsInBytes >> 8 & EverySecondByte);
  const std::uint32_t sumOfBands = sumsInHalves[0] + sumsInHalves[1] + sumsInHalves[2];
  return static_cast<int>((sumOfBands & 0xFFFF) + (sumOfBands >> 16));
}

// Returns the first digit that links `cell` to another cell. There must be one.
inline int FindLinkedDigit(const CellsOfThreeDigits (&linkedCells)[3], Cell cell) {
  int digit = 0;
  while (!(linkedCells[digit / 3].ofDigit[digit % 3][cell.lane] & cell.Mask())) ++digit;
  return digit;
}

// Returns the cells that are linked by the largest number of digits. The result is empty if there are no
// links.
inline Bands FindMostLinkedCells(const CellsOfThreeDigits (&linkedCells)[3]) {
  constexpr int MaxCountedLinks = 5;           // further links of a cell aren't counted
  Bands withMoreLinksThan[MaxCountedLinks]{};  // [n]: the cells in which more than n digits have a link
  for (const CellsOfThreeDigits& threeDigits : linkedCells)
    for (const Bands& cellsOfDigit : threeDigits.ofDigit) {
      for (int n = MaxCountedLinks - 1; n > 0; --n)
        withMoreLinksThan[n] |= withMoreLinksThan[n - 1] & cellsOfDigit;
      withMoreLinksThan[0] |= cellsOfDigit;
    }
  int n = MaxCountedLinks - 1;
  while (n > 0 && IsEmpty(withMoreLinksThan[n])) --n;
  return withMoreLinksThan[n];
}

// If a digit has only two possible cells in a row, column or box, there is a link between them: one of them
// must contain this digit. This function chooses a cell with links for as many digits as possible, and
// guesses that it contains one of these digits. Then each of the other digits must be at the other end of its
// link.
Guess GuessQuickly(Board& board) {
  CellsOfThreeDigits linkedCells[3];
  for (int group = 0; group < 3; ++group) {
    const StrongLinks links = FindStrongLinks(board.possibleCells[group]);
    linkedCells[group] = links[InRow] | links[InColumn] | links[InBox];
  }
  const Bands mostLinkedCells = FindMostLinkedCells(linkedCells);
  if (IsEmpty(mostLinkedCells)) {
    const Cell openCell = FindFirst(board.openCells);
    return {board.FirstDigitOf(openCell), openCell};
  }
  const Cell cell = FindFirst(mostLinkedCells);
  return {FindLinkedDigit(linkedCells, cell), cell};
}

// For each cell that has exactly two possible digits, calls `tryGuess` with the guess that the cell contains
// the first of them. If this guess is wrong, the cell contains the other digit.
template <class TryGuess>
void ForEachCellWithTwoDigits(Board& board, TryGuess tryGuess) {
  DigitCounts digitCounts;
  Bands cellsWithMoreThanTwoDigits{};
  for (int digit = 0; digit < 9; ++digit) {
    cellsWithMoreThanTwoDigits |= digitCounts.atLeastTwo & board.CellsOf(digit);
    digitCounts.Add(board.CellsOf(digit));
  }
  Bands cellsWithTwoDigits = digitCounts.atLeastTwo & ~cellsWithMoreThanTwoDigits;
  while (!IsEmpty(cellsWithTwoDigits)) {
    const Cell cell = RemoveFirst(cellsWithTwoDigits);
    const int oneOfTwoDigits = board.FirstDigitOf(cell);
    tryGuess(Guess{oneOfTwoDigits, cell});
  }
}

// For each pair of linked cells, calls `tryGuess` with the guess that the digit is in the first cell. If this
// guess is wrong, the digit is in the other cell.
//
// Links in rows are tried first, then those in columns, then those in boxes. A link is skipped if one of its
// cells also has a link of an earlier kind. Therefore, no pair is tried twice.
template <class TryGuess>
void ForEachStrongLink(int digit, const StrongLinks& linksOfThreeDigits, TryGuess tryGuess) {
  const int digitInGroup = digit % 3;
  Bands cellsWithEarlierLink{};
  for (const Unit unit : {InRow, InColumn, InBox}) {
    const Bands linkedCells = linksOfThreeDigits[unit].ofDigit[digitInGroup];
    Bands untriedCells = linkedCells & ~cellsWithEarlierLink;
    while (!IsEmpty(untriedCells)) {
      const Cell cell = RemoveFirst(untriedCells);
      const Bands otherCellOfLink = untriedCells & cell.Others(unit);
      if (IsEmpty(otherCellOfLink)) continue;
      untriedCells &= ~otherCellOfLink;
      tryGuess(Guess{digit, cell});
    }
    cellsWithEarlierLink |= linkedCells;
  }
}

template <class TryGuess>
void ForEachStrongLink(const Board& board, TryGuess tryGuess) {
  for (int firstDigit = 0; firstDigit < 9; firstDigit += 3) {
    const StrongLinks linksOfThreeDigits = FindStrongLinks(board.possibleCells[firstDigit / 3]);
    for (int i = 0; i < 3; ++i) ForEachStrongLink(firstDigit + i, linksOfThreeDigits, tryGuess);
  }
}

// Compares the guesses for which there are only two possibilities: a cell with two possible digits, or a
// digit with two possible cells. Tries out both possibilities by applying all rules a few times, and counts
// how many digits this removes. Returns the guess with the largest product of these two numbers.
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
  ForEachCellWithTwoDigits(board, tryGuess);
  ForEachStrongLink(board, tryGuess);
  return bestGuess;
}

struct SolutionSearch {
  int maxSolutions;
  long guessesLeft;
  int solutionCount = 0;
  Board firstSolution{};

  // GuessCarefully() selects the first `carefulGuesses` guesses.
  void Run(Board board, int carefulGuesses) {
    while (solutionCount < maxSolutions && guessesLeft >= 0) {
      const SweepResult result = board.SweepUntilStable();
      if (result == SweepResult::Solved) {
        if (solutionCount == 0) firstSolution = board;
        ++solutionCount;
      }
      if (result != SweepResult::Unchanged) return;
      --guessesLeft;
      const Guess guess = carefulGuesses > 0 ? GuessCarefully(board) : GuessQuickly(board);
      --carefulGuesses;
      Board boardIfRight = board;
      boardIfRight.Place(guess);
      Run(boardIfRight, carefulGuesses);
      board.Remove(guess);
    }
  }
};

Digits ReadDigits(Board& solvedBoard) {
  Digits digits{};
  for (int index = 0; index < 81; ++index)
    digits[index] = static_cast<std::uint8_t>(solvedBoard.FirstDigitOf(CellAt(index)) + 1);
  return digits;
}

// Most puzzles are solved after a few quick guesses. If a search needs too many guesses, starts a new one
// with a higher limit. In the second search, GuessCarefully() chooses the first guess. In the third search,
// it chooses the first two guesses, and so on. It is slower than GuessQuickly(), but finds better guesses.
SolutionSearch SearchUntilFinished(const Board& board, int maxSolutions) {
  constexpr long FirstMaxGuesses = 24;
  constexpr long MaxGuessesGrowth = 32;
  long maxGuesses = FirstMaxGuesses;
  int carefullyChosenFirstGuesses = 0;
  while (true) {
    SolutionSearch search{.maxSolutions = maxSolutions, .guessesLeft = maxGuesses};
    search.Run(board, carefullyChosenFirstGuesses);
    const bool wasStoppedByLimit = search.guessesLeft < 0;
    if (!wasStoppedByLimit) return search;
    maxGuesses *= MaxGuessesGrowth;
    ++carefullyChosenFirstGuesses;
  }
}

}  // namespace

int CountSolutions(const Digits& givens, int limit, Digits* firstSolution) {
  Board board{};
  for (int digit = 0; digit < 9; ++digit) board.CellsOf(digit) = FullBoard;
  for (int index = 0; index < 81; ++index)
    if (givens[index]) board.Place({givens[index] - 1, CellAt(index)});

  SolutionSearch search = SearchUntilFinished(board, limit);
  const bool hasSolution = search.solutionCount > 0;
  if (hasSolution && firstSolution) *firstSolution = ReadDigits(search.firstSolution);
  return search.solutionCount;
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
