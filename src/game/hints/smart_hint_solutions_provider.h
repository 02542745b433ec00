// Lists the techniques that a hint may use, in the order in which they are tried.
#pragma once

#include <array>
#include <span>
#include <vector>

#include "game/hints/smart_hint_solution.h"

namespace game {

// Mostly ordered from easy to difficult. The search for wrong digits comes first, because the other
// techniques would treat these digits as correct. `free_cell` succeeds on every board with an empty cell, so
// it comes last.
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
  // Techniques that don't need notes. Currently, hints use `AdvancedSolutions` instead.
  std::vector<HintSolution> BasicSolutions{HintSolution::incorrect_numbers, HintSolution::last_free_cell,
                                           HintSolution::last_remaining_cell,
                                           HintSolution::last_possible_number, HintSolution::free_cell};
  std::vector<HintSolution> AdvancedSolutions{AllTechniques.begin(), AllTechniques.end()};

  std::span<const HintSolution> Solutions() const { return AdvancedSolutions; }
};

}  // namespace game
