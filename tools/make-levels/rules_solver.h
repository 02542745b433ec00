// Solves boards of any Sudoku variant by eliminating digits. It is used to make jigsaw, kakuro, greater/less
// and even/odd levels. The killer grader also uses some of its rules, because people solve killer levels with
// them.
#pragma once

#include <array>
#include <span>
#include <vector>

#include "tools/make-levels/board_rules.h"

namespace make_levels {

using Notes = std::array<DigitSet, 81>;

// A sum and all sets of digits that add up to it.
struct SumChoices {
  std::vector<int> cells;
  std::vector<DigitSet> choices;

  explicit SumChoices(const Sum& sum);
  // Removes notes that are impossible because of this sum. Returns whether any were removed.
  bool Narrow(Notes& notes) const;
};

// Returns additional sums that follow from the rule that the digits of a row, column, box or region add up to
// 45. If some known sums lie completely inside such a zone, the sum of its other cells is what remains of 45.
std::vector<Sum> SumsLeftOver(const BoardRules& rules);

// Removes notes that contradict the rule that the first cell is smaller than the second. Returns whether any
// were removed.
bool NarrowRising(Notes& notes, std::pair<int, int> cells);

class RulesSolver {
 public:
  explicit RulesSolver(const BoardRules& rules);

  // Counts the solutions, but stops at `limit`. Also returns `limit` if too many guesses are needed, because
  // such a board isn't suitable for a level. Solutions returns the solutions that were found.
  int CountSolutions(int limit = 2);
  const std::vector<Digits>& Solutions() const { return _solutions; }
  int Guesses() const { return _guesses; }
  // Returns how many cells the rules leave open if nothing is guessed. Returns 81 if the rules contradict
  // each other.
  int CountOpenCells();
  // Returns how many times all rules were applied. This measures the difficulty of boards that can be solved
  // without guessing.
  int Rounds() const { return _rounds; }

 private:
  bool StrikeZones(Notes& notes, bool& changed) const;
  bool Propagate(Notes& notes);
  void Search(Notes notes, int limit);

  const BoardRules& _rules;
  std::vector<SumChoices> _sums;
  std::vector<Digits> _solutions;
  int _guesses = 0;
  int _rounds = 0;
};

}  // namespace make_levels
