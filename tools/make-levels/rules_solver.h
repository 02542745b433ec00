// Solves boards of any Sudoku variant by eliminating digits. It is used to generate levels.
#pragma once

#include <array>
#include <span>
#include <vector>

#include "tools/make-levels/board_rules.h"

namespace make_levels {

using Notes = std::array<DigitSet, 81>;

// The cells of a sum, and all sets of digits that add up to it.
struct SumCombinations {
  std::vector<int> cells;
  std::vector<DigitSet> combinations;

  explicit SumCombinations(const Sum& sum);
  // Removes notes that are impossible because of this sum. Returns true if any were removed.
  bool RemoveImpossibleNotes(Notes& notes) const;
};

// Returns additional sums, based on the rule that the digits of each row, column, box or region add up to 45.
// If some known sums lie completely inside a row, for example, the other cells of the row have the remaining
// sum.
std::vector<Sum> FindRemainingSums(const BoardRules& rules);

// Removes notes that contradict the order of the two cells. Returns true if any were removed.
bool RemoveNotesAgainstOrder(Notes& notes, OrderedPair cells);

class RulesSolver {
 public:
  explicit RulesSolver(const BoardRules& rules);

  // Counts the solutions, but stops at `limit`. Also returns `limit` if this takes too many guesses.
  int CountSolutions(int limit = 2);
  const std::vector<Digits>& Solutions() const { return _solutions; }
  int Guesses() const { return _guesses; }
  // Returns the number of cells that can't be solved without guessing, or 81 if the rules contradict each
  // other.
  int CountUnsolvedCells();
  // Returns how many times the solver went through all rules, which is a measure of the difficulty.
  int Rounds() const { return _rounds; }

 private:
  bool RemoveNotesByZones(Notes& notes, bool& hasChanged) const;
  bool ApplyRules(Notes& notes);
  void SearchSolutions(Notes notes, int limit);

  const BoardRules& _rules;
  std::vector<SumCombinations> _sums;
  std::vector<Digits> _solutions;
  int _guesses = 0;
  int _rounds = 0;
};

}  // namespace make_levels
