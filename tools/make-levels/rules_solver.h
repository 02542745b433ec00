// Solves boards of any variant by eliminating digits. It is used to make the levels of the variants that have
// only a few. The grader also uses some of its rules, because people solve killer levels with them.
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
  // Removes the digits that no possible set contains. Returns whether any were removed.
  bool Narrow(Notes& notes) const;
};

// The digits of a zone add up to 45. If some sums lie completely inside a zone, the sum of its other cells is
// therefore known, too. Returns these additional sums.
std::vector<Sum> SumsLeftOver(const BoardRules& rules);

// The first cell must be smaller than the second. Removes the digits for which that is impossible, and
// returns whether there were any.
bool NarrowRising(Notes& notes, std::pair<int, int> cells);

class RulesSolver {
 public:
  explicit RulesSolver(const BoardRules& rules);

  // Stops counting at `limit`. The solutions that were found are available until the next call. Returns
  // `limit` after too many guesses, because such a board isn't suitable for a level.
  int CountSolutions(int limit = 2);
  const std::vector<Digits>& Solutions() const { return _solutions; }
  int Guesses() const { return _guesses; }
  // Returns how many cells can't be determined by the rules alone, without guesses. Returns 81 if the rules
  // contradict each other.
  int CountOpenCells();
  // Returns how often all rules were applied. This measures the difficulty of boards that are solved without
  // guesses.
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
