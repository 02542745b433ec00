#include "tools/make-levels/rules_solver.h"

#include <algorithm>
#include <bit>

namespace make_levels {
namespace {

constexpr int MaxGuesses = 3000;

int CountDigits(DigitSet digits) {
  return std::popcount(digits);
}
bool IsSingleDigit(DigitSet digits) {
  return std::has_single_bit(digits);
}

int SumOfDigits(DigitSet digits) {
  int sum = 0;
  for (int digit = 1; digit <= 9; ++digit)
    if (digits >> digit & 1) sum += digit;
  return sum;
}

// Removes all notes except those in `kept`. Returns true if any were removed.
bool KeepOnly(DigitSet& notes, DigitSet kept) {
  const DigitSet before = notes;
  notes &= kept;
  return notes != before;
}

// Returns the unsolved cell with the fewest notes, or −1 if all cells are solved.
int FindCellToGuess(const Notes& notes) {
  int cellToGuess = -1;
  for (int cell = 0; cell < 81; ++cell) {
    if (CountDigits(notes[cell]) <= 1) continue;
    if (cellToGuess < 0 || CountDigits(notes[cell]) < CountDigits(notes[cellToGuess])) cellToGuess = cell;
  }
  return cellToGuess;
}

Digits ToSolution(const Notes& notes) {
  Digits solution{};
  for (int cell = 0; cell < 81; ++cell)
    if (notes[cell]) solution[cell] = static_cast<std::uint8_t>(std::countr_zero(notes[cell]));
  return solution;
}

}  // namespace

SumCombinations::SumCombinations(const Sum& sum) : cells(sum.cells) {
  constexpr int SetCount = 1 << 9;
  for (int i = 0; i < SetCount; ++i) {
    const auto digits = static_cast<DigitSet>(i << 1);  // bit 0 is never used
    const bool hasDigitForEachCell = CountDigits(digits) == std::ssize(cells);
    if (hasDigitForEachCell && SumOfDigits(digits) == sum.total) combinations.push_back(digits);
  }
}

bool SumCombinations::RemoveImpossibleNotes(Notes& notes) const {
  DigitSet notedDigits = 0;
  DigitSet placedDigits = 0;
  for (int cell : cells) {
    notedDigits |= notes[cell];
    if (IsSingleDigit(notes[cell])) placedDigits |= notes[cell];
  }

  DigitSet possibleDigits = 0;        // part of at least one possible combination
  DigitSet neededDigits = AllDigits;  // part of all possible combinations
  for (DigitSet combination : combinations) {
    const bool isPossible = (combination & ~notedDigits) == 0 && (placedDigits & ~combination) == 0 &&
                            std::ranges::all_of(cells, [&](int cell) { return notes[cell] & combination; });
    if (!isPossible) continue;
    possibleDigits |= combination;
    neededDigits &= combination;
  }

  bool hasChanged = false;
  DigitSet digitsSeenOnce = 0;
  DigitSet digitsSeenTwice = 0;
  for (int cell : cells) {
    const DigitSet digitsOfOtherCells = IsSingleDigit(notes[cell]) ? 0 : placedDigits;
    hasChanged |= KeepOnly(notes[cell], possibleDigits & ~digitsOfOtherCells);
    digitsSeenTwice |= digitsSeenOnce & notes[cell];
    digitsSeenOnce |= notes[cell];
  }
  const DigitSet neededDigitsWithOneCell = neededDigits & digitsSeenOnce & ~digitsSeenTwice;
  for (int cell : cells)
    if (notes[cell] & neededDigitsWithOneCell) hasChanged |= KeepOnly(notes[cell], neededDigitsWithOneCell);
  return hasChanged;
}

std::vector<Sum> FindRemainingSums(const BoardRules& rules) {
  constexpr int SumOfAllDigits = 45;
  std::vector<Sum> remainingSums;
  for (const auto& zone : rules.zones) {
    std::array<bool, 81> isRemaining{};
    for (int cell : zone) isRemaining[cell] = true;
    Sum remaining{.total = SumOfAllDigits};
    for (const Sum& sum : rules.sums) {
      const auto isInZone = [&](int cell) { return std::ranges::find(zone, cell) != zone.end(); };
      if (!std::ranges::all_of(sum.cells, isInZone)) continue;
      remaining.total -= sum.total;
      for (int cell : sum.cells) isRemaining[cell] = false;
    }
    for (int cell : zone)
      if (isRemaining[cell]) remaining.cells.push_back(cell);
    const bool isNewSum = !remaining.cells.empty() && remaining.cells.size() < zone.size();
    if (isNewSum) remainingSums.push_back(std::move(remaining));
  }
  return remainingSums;
}

bool RemoveNotesAgainstOrder(Notes& notes, OrderedPair cells) {
  DigitSet& smaller = notes[cells.smallerCell];
  DigitSet& larger = notes[cells.largerCell];
  const DigitSet largestNoteOfLarger = std::bit_floor(larger);
  const DigitSet smallestNoteOfSmaller = smaller & -smaller;
  const DigitSet digitsBelowLargest = largestNoteOfLarger - 1;
  const DigitSet digitsUpToSmallest = smallestNoteOfSmaller * 2 - 1;
  const bool hasSmallerChanged = KeepOnly(smaller, digitsBelowLargest);
  const bool hasLargerChanged = KeepOnly(larger, ~digitsUpToSmallest);
  return hasSmallerChanged || hasLargerChanged;
}

RulesSolver::RulesSolver(const BoardRules& rules) : _rules(rules) {
  for (const Sum& sum : rules.sums) _sums.emplace_back(sum);
  for (const Sum& sum : FindRemainingSums(rules)) _sums.emplace_back(sum);
}

// Applies the rule that each row, column, box or region contains each digit once. Returns false if a digit is
// no longer possible anywhere in one of them.
bool RulesSolver::RemoveNotesByZones(Notes& notes, bool& hasChanged) const {
  for (const auto& zone : _rules.zones) {
    DigitSet digitsSeenOnce = 0, digitsSeenTwice = 0, placedDigits = 0;
    for (int cell : zone) {
      digitsSeenTwice |= digitsSeenOnce & notes[cell];
      digitsSeenOnce |= notes[cell];
      if (IsSingleDigit(notes[cell])) placedDigits |= notes[cell];
    }
    const bool hasCellForEachDigit = digitsSeenOnce == AllDigits;
    if (!hasCellForEachDigit) return false;
    const DigitSet digitsWithOneCell = digitsSeenOnce & ~digitsSeenTwice;
    for (int cell : zone) {
      if (IsSingleDigit(notes[cell])) continue;
      const bool isOnlyCellForDigit = notes[cell] & digitsWithOneCell;
      hasChanged |= KeepOnly(notes[cell], isOnlyCellForDigit ? digitsWithOneCell : ~placedDigits);
    }
  }
  return true;
}

// Applies all rules until they no longer remove any notes. Returns false if the notes contradict the rules.
bool RulesSolver::ApplyRules(Notes& notes) {
  bool hasChanged = true;
  while (hasChanged) {
    hasChanged = false;
    ++_rounds;
    if (!RemoveNotesByZones(notes, hasChanged)) return false;
    for (const SumCombinations& sum : _sums) hasChanged |= sum.RemoveImpossibleNotes(notes);
    for (const OrderedPair& cells : _rules.orderedPairs) {
      if (!notes[cells.smallerCell] || !notes[cells.largerCell]) return false;
      hasChanged |= RemoveNotesAgainstOrder(notes, cells);
    }
    for (int cell = 0; cell < 81; ++cell)
      if (_rules.allowedDigits[cell] && !notes[cell]) return false;
  }
  return true;
}

void RulesSolver::SearchSolutions(Notes notes, int limit) {
  if (!ApplyRules(notes)) return;
  const int cell = FindCellToGuess(notes);
  if (cell < 0) {
    _solutions.push_back(ToSolution(notes));
    return;
  }
  for (int digit = 1; digit <= 9; ++digit) {
    const bool isPossible = notes[cell] >> digit & 1;
    if (!isPossible) continue;
    if (static_cast<int>(_solutions.size()) >= limit) return;
    ++_guesses;
    if (_guesses > MaxGuesses) return;
    Notes notesWithGuess = notes;
    notesWithGuess[cell] = 1 << digit;
    SearchSolutions(notesWithGuess, limit);
  }
}

int RulesSolver::CountUnsolvedCells() {
  Notes notes = _rules.allowedDigits;
  const bool isValid = ApplyRules(notes);
  if (!isValid) return 81;
  return static_cast<int>(
      std::ranges::count_if(notes, [](DigitSet digits) { return CountDigits(digits) > 1; }));
}

int RulesSolver::CountSolutions(int limit) {
  _solutions.clear();
  _guesses = _rounds = 0;
  SearchSolutions(_rules.allowedDigits, limit);
  return _guesses > MaxGuesses ? limit : static_cast<int>(_solutions.size());
}

}  // namespace make_levels
