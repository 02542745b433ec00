// Which techniques a hint may use, in the order in which they are tried, and the colours of the
// explanations.
#pragma once

#include <array>
#include <span>
#include <vector>

#include "base/colour.h"
#include "game/hints/smart_hint_solution.h"

namespace game {

// From what a beginner sees to trial and error. `free_cell` succeeds on every open board, so it comes last.
inline constexpr std::array AllTechniques{
    HintSolution::last_free_cell,
    HintSolution::last_remaining_cell,
    HintSolution::last_possible_number,
    HintSolution::incorrect_numbers,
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
  std::vector<HintSolution> BasicSolutions{HintSolution::last_free_cell, HintSolution::last_remaining_cell,
                                           HintSolution::last_possible_number,
                                           HintSolution::incorrect_numbers, HintSolution::free_cell};
  std::vector<HintSolution> AdvancedSolutions{AllTechniques.begin(), AllTechniques.end()};

  // Those of the white theme; a theme of its own colours sets its own.
  base::Colour TargetColor{0x1B / 255.f, 0x7F / 255.f, 0x47 / 255.f, 1};
  base::Colour AlternativeColor{0xD3 / 255.f, 0xEE / 255.f, 0xDC / 255.f, 1};
  base::Colour NoteAdd{0x1B / 255.f, 0x67 / 255.f, 0xCD / 255.f, 1};
  base::Colour NoteBad{0xCC / 255.f, 0x24 / 255.f, 0x18 / 255.f, 1};
  base::Colour NoteGood{0x0B / 255.f, 0x4A / 255.f, 0x2B / 255.f, 1};

  std::span<const HintSolution> Solutions() const { return AdvancedSolutions; }
};

}  // namespace game
