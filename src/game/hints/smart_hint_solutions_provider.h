// Which techniques a hint may use, in the order in which they are tried. The colours of their
// explanations belong to the themes.
#pragma once

#include <array>
#include <span>
#include <vector>

#include "game/hints/smart_hint_solution.h"

namespace game {

// From what a beginner sees to trial and error, but first of all wrong digits that the player doesn't see
// yet: the others would take them for proofs. `free_cell` succeeds on every open board, so it comes last.
inline constexpr std::array AllTechniques{
    HintSolution::incorrect_numbers,
    HintSolution::last_free_cell,
    HintSolution::last_remaining_cell,
    HintSolution::last_possible_number,
    HintSolution::notes,
    HintSolution::obvious_singles,
    HintSolution::obvious_pairs,
    HintSolution::obvious_triples,
    HintSolution::hidden_singles,
    HintSolution::hidden_pairs,
    HintSolution::hidden_triples,
    HintSolution::pointing_pairs,
    HintSolution::pointing_triples,
    HintSolution::box_line_reduction_pairs,
    HintSolution::box_line_reduction_triples,
    HintSolution::x_wing,
    HintSolution::y_wing,
    HintSolution::swordfish,
    HintSolution::bowman,
    HintSolution::free_cell,
};

struct SmartHintSolutionsProvider {
  // Those that do without notes. Hints are not limited to them: see Solutions().
  std::vector<HintSolution> BasicSolutions{HintSolution::incorrect_numbers, HintSolution::last_free_cell,
                                           HintSolution::last_remaining_cell,
                                           HintSolution::last_possible_number, HintSolution::free_cell};
  std::vector<HintSolution> AdvancedSolutions{AllTechniques.begin(), AllTechniques.end()};

  std::span<const HintSolution> Solutions() const { return AdvancedSolutions; }
};

}  // namespace game
