// Solves any board by striking out digits: what makes the levels of the variants. The rules that strike
// are at hand on their own, for they are also what a person does.
#pragma once

#include <array>
#include <span>
#include <vector>

#include "tools/make-levels/board_rules.h"

namespace make_levels {

using Notes = std::array<DigitSet, 81>;

// A sum with the sets of digits that give it.
struct SumChoices {
  std::vector<int> cells;
  std::vector<DigitSet> choices;

  explicit SumChoices(const Sum& sum);
  // Strikes digits that are in no possible choice. True when any went.
  bool Narrow(Notes& notes) const;
};

// A zone's digits add up to 45: what its whole cages leave over is a sum as well.
std::vector<Sum> SumsLeftOver(const BoardRules& rules);

// The smaller of two cells cannot hold the largest digit of the other, nor anything above.
bool NarrowRising(Notes& notes, std::pair<int, int> cells);

class RulesSolver {
 public:
  explicit RulesSolver(const BoardRules& rules);

  // Counts no further than `limit`; the solutions found are at hand until the next call. Gives up with
  // `limit` after too many guesses: such a board is no good anyway.
  int CountSolutions(int limit = 2);
  const std::vector<Digits>& Solutions() const { return _solutions; }
  int Guesses() const { return _guesses; }
  // How many cells the rules alone leave open.
  int CountOpenCells();
  // How many rounds through all rules it took without a guess.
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
