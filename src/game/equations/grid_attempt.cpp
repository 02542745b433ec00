/*
 * Turns one set of parameters into a grid with holes, or reports that the attempt failed. The
 * constructor arranges the empty equations; FillAndCreateHoles() then picks the largest connected
 * piece, fills it, picks again, clears the rest and makes the holes. All steps draw from the same
 * random generator, so for a fixed seed, an added or reordered draw changes what follows. A failed
 * call can leave the field changed.
 */
#include "game/equations/grid_attempt.h"

#include <algorithm>
#include <numeric>

#include "base/text.h"
#include "game/equations/equation_arranger.h"
#include "game/equations/equation_filler.h"

namespace game {

namespace {
constexpr float QualityFillThreshold = 0.5f;
constexpr std::size_t MaxHoles = 20;
constexpr float ExtraHolesPerc = 0.1f;

// Returns the largest group of connected cells. Don't change the order of the returned cells, or existing
// level codes would produce different grids.
std::vector<int> LongestConnection(const WorkingField& field, std::span<const int> cells) {
  std::vector<std::vector<int>> groups;
  std::vector<int> groupOfCell(field.Cells.size(), -1);
  for (const int index : cells) {
    const GridPoint point = field.ToPoint(index);
    if (field.IsEmpty(point)) continue;
    std::vector<int> adjacentGroups;
    for (const GridPoint direction : EquationDirections)
      for (const GridPoint neighbour : {point - direction, point + direction})
        if (field.IsInside(neighbour) && groupOfCell[field.IndexOf(neighbour)] >= 0)
          adjacentGroups.push_back(groupOfCell[field.IndexOf(neighbour)]);
    // Sorting puts the oldest neighbouring group first, and the others are merged into it. This
    // also determines the order of the returned cells.
    std::ranges::sort(adjacentGroups);
    if (adjacentGroups.empty()) {
      adjacentGroups.push_back(static_cast<int>(groups.size()));
      groups.emplace_back();
    }
    const int mergedGroup = adjacentGroups.front();
    groupOfCell[index] = mergedGroup;
    groups[mergedGroup].push_back(index);
    for (const int otherGroup : adjacentGroups) {
      // Without this check, the loop below would append to the list that it is reading.
      if (otherGroup == mergedGroup) continue;
      for (const int memberCell : groups[otherGroup]) {
        groupOfCell[memberCell] = mergedGroup;
        groups[mergedGroup].push_back(memberCell);
      }
      // The emptied group stays in the list, because `groupOfCell` refers to groups by index. If
      // it is listed twice in `adjacentGroups`, the second turn copies nothing.
      groups[otherGroup].clear();
    }
  }
  return groups.empty() ? std::vector<int>() : *std::ranges::max_element(groups, {}, &std::vector<int>::size);
}

// The more numbers are left out on purpose, the fewer cells are required. For `emptyPerc` 4, the
// fraction is (1 - 4 * 0.05 * 1.5) * 0.5 = 0.35, so a grid of 11 × 11 cells needs at least 43
// connected ones.
bool IsLargeEnough(const WorkingField& field, const std::vector<int>& connectedCells) {
  const float requiredFraction =
      (field.Params.emptyPerc * -MpGenParams::EmptyPercMul * 1.5f + 1.0f) * QualityFillThreshold;
  return requiredFraction * static_cast<float>(field.Cells.size()) <
         static_cast<float>(connectedCells.size());
}

// Each of the four borders needs at least one connected cell; a corner cell serves two of them.
bool ReachesAllBorders(const WorkingField& field, const std::vector<int>& connectedCells) {
  for (const int border : {0, field.Size - 1})
    for (const auto axis : {&GridPoint::x, &GridPoint::y})
      if (std::ranges::none_of(connectedCells,
                               [&](int index) { return field.ToPoint(index).*axis == border; }))
        return false;
  return true;
}
}  // namespace

GridAttempt::GridAttempt(const MpGenParams& params)
    : _field(params), _random(params.seed == 0 ? base::SeededRandom() : base::SeededRandom(params.seed)) {
  ArrangeEquations(_field, _random);
}

bool GridAttempt::FillAndCreateHoles(std::u16string& clues) {
  std::vector<int> connectedCells(_field.Cells.size());
  std::iota(connectedCells.begin(), connectedCells.end(), 0);
  connectedCells = LongestConnection(_field, connectedCells);
  if (!IsLargeEnough(_field, connectedCells)) return false;
  _fillPasses = FillEquations(_field, connectedCells, _random);
  // Filling removes the equations that it can't solve, which may split the piece, so it is
  // determined and measured again.
  connectedCells = LongestConnection(_field, connectedCells);
  if (!IsLargeEnough(_field, connectedCells) || !ReachesAllBorders(_field, connectedCells)) return false;

  std::u16string remainingCells(_field.Cells.size(), GridChar::Nothing);
  std::vector<int> equations;
  for (const int index : connectedCells) {
    remainingCells[index] = _field.Cells[index];
    if (_field.Cells[index] == GridChar::Equals) equations.push_back(index);
  }
  _field.Cells = std::move(remainingCells);
  _summary = base::Format("[Set {0}; Eq ({1}); ", connectedCells.size(), equations.size());
  clues = AddHoles(std::move(equations));
  return clues.size() <= MaxHoles;
}

// Creates one hole in each equation, and a second one in a tenth of them. Returns the removed numbers.
std::u16string GridAttempt::AddHoles(std::vector<int> equations) {
  std::vector<int> shuffledEquations = equations;
  base::Shuffle(shuffledEquations, _random);
  // The fraction is rounded down: 25 equations get 2 extra holes, and fewer than 10 get none.
  const auto extraHoles = static_cast<int>(ExtraHolesPerc * static_cast<float>(shuffledEquations.size()));
  equations.insert(equations.end(), shuffledEquations.end() - extraHoles, shuffledEquations.end());

  std::u16string clues;
  for (const int index : equations) {
    const GridPoint equalsSign = _field.ToPoint(index);
    for (const GridPoint direction : EquationDirections) {
      const std::array numbers{equalsSign - 3 * direction, equalsSign - direction, equalsSign + direction};
      // A gap means that no equation runs through this equals sign in this direction.
      if (std::ranges::any_of(numbers, [&](GridPoint point) { return _field.IsEmpty(point); })) continue;
      ReplaceNumberByHole(numbers, clues);
      if (clues.size() > MaxHoles) break;
    }
  }
  return clues;
}

// Tries the three numbers in turn from a random start, for example 2, 0, 1. A crossing equation
// may already have made holes here; if all three are holes, nothing is added.
void GridAttempt::ReplaceNumberByHole(const std::array<GridPoint, 3>& numbers, std::u16string& clues) {
  const int firstIndex = _random.Next(3);
  for (int i = 0; i < 3; ++i) {
    const GridPoint point = numbers[(firstIndex + i) % 3];
    if (_field.GetVal(point) == GridChar::Hole) continue;
    clues += _field.GetVal(point);
    return _field.SetVal(point, GridChar::Hole);
  }
}

}  // namespace game
