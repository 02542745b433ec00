// Lists the solving techniques that hints may use, in the order in which they are tried.
#pragma once

#include <array>
#include <span>
#include <vector>

#include "game/hints/smart_hint_solution.h"

namespace game {

// Ordered roughly from easy to difficult. Wrong digits come first, because the other techniques would rely on
// them. `free_cell` comes last, because it always succeeds unless the board is full.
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
  // Techniques that don't need notes. Currently unused: hints use `AdvancedSolutions`.
  std::vector<HintSolution> BasicSolutions{HintSolution::incorrect_numbers, HintSolution::last_free_cell,
                                           HintSolution::last_remaining_cell,
                                           HintSolution::last_possible_number, HintSolution::free_cell};
  std::vector<HintSolution> AdvancedSolutions{AllTechniques.begin(), AllTechniques.end()};

  std::span<const HintSolution> Solutions() const { return AdvancedSolutions; }
};

}  // namespace game
