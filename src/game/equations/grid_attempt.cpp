#include "game/equations/grid_attempt.h"

#include <algorithm>
#include <numeric>

#include "base/text.h"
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
    std::ranges::sort(adjacentGroups);
    if (adjacentGroups.empty()) {
      adjacentGroups.push_back(static_cast<int>(groups.size()));
      groups.emplace_back();
    }
    const int mergedGroup = adjacentGroups.front();
    groupOfCell[index] = mergedGroup;
    groups[mergedGroup].push_back(index);
    for (const int otherGroup : adjacentGroups) {
      if (otherGroup == mergedGroup) continue;
      for (const int memberCell : groups[otherGroup]) {
        groupOfCell[memberCell] = mergedGroup;
        groups[mergedGroup].push_back(memberCell);
      }
      groups[otherGroup].clear();
    }
  }
  return groups.empty() ? std::vector<int>() : *std::ranges::max_element(groups, {}, &std::vector<int>::size);
}
}  // namespace

GridAttempt::GridAttempt(const MpGenParams& params)
    : _field(params), _random(params.seed == 0 ? base::SeededRandom() : base::SeededRandom(params.seed)) {
  const std::vector<GridPoint> numbers = AddSymmetricPoints(ChooseNumberPositions());
  for (const GridPoint point : numbers) _field.SetVal(point, WorkingField::UnsetNumber);
  PlaceSkeletons(numbers);
  FixEquationDirections();
}

bool GridAttempt::FillAndCreateHoles(std::u16string& clues) {
  std::vector<int> connectedCells(_field.Cells.size());
  std::iota(connectedCells.begin(), connectedCells.end(), 0);
  connectedCells = LongestConnection(_field, connectedCells);
  if (!IsLargeEnough(connectedCells)) return false;
  _fillPasses = FillEquations(_field, connectedCells, _random);
  connectedCells = LongestConnection(_field, connectedCells);
  if (!IsLargeEnough(connectedCells) || !ReachesAllBorders(connectedCells)) return false;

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

// Returns the positions of the numbers that remain after removing some at random. For a symmetric grid,
// returns only the positions in one half or quarter. AddSymmetricPoints() adds the others.
std::vector<GridPoint> GridAttempt::ChooseNumberPositions() {
  const int firstPartSize = _field.Size / 2 + 1;
  const int rowCount = _symY ? firstPartSize : _field.Size;
  const int columnCount = _symX ? firstPartSize : _field.Size;
  std::vector<GridPoint> positions;
  for (int y = 0; y < rowCount; y += 2)
    for (int x = 0; x < columnCount; x += 2) positions.push_back({x, y});
  const float emptyFraction = _field.Params.emptyPerc * MpGenParams::EmptyPercMul;
  const int removeCount = static_cast<int>(emptyFraction * static_cast<float>(positions.size()));
  for (int i = 0; i < removeCount && positions.size() > 1; ++i)
    positions.erase(positions.begin() + _random.Next(static_cast<int>(positions.size())));
  return positions;
}

// Adds the mirrored or rotated copies of the cells. Cells on an axis of symmetry are added twice. Don't
// change this, or existing level codes would produce different grids.
std::vector<GridPoint> GridAttempt::AddSymmetricPoints(std::vector<GridPoint> cells) const {
  const auto findFirstCopy = [&](GridPoint point) {
    if (!_isRotated) return MirrorHorizontally(point);
    return _symY ? RotateBy90(point) : RotateBy180(point);
  };
  if (_symX)
    for (const GridPoint point : std::vector(cells)) cells.push_back(findFirstCopy(point));
  if (_symY)
    for (const GridPoint point : std::vector(cells))
      cells.push_back(_isRotated ? RotateBy180(point) : MirrorVertically(point));
  return cells;
}

void GridAttempt::PlaceSkeletons(const std::vector<GridPoint>& numbers) {
  auto directions = EquationDirections;
  const int symmetryLimit = _field.Size + (_isRotated ? 1 : 0);
  for (const GridPoint middle : numbers) {
    const int firstDirection = _random.Next(2);
    if ((_symX && 2 * middle.x > symmetryLimit) || (_symY && 2 * middle.y > symmetryLimit)) continue;
    base::Shuffle(directions, _random);
    for (int i = firstDirection; i < 2; ++i)
      if (ChekExpression(middle, directions[i])) break;
  }
}

// Places an empty equation whose middle number is at `middle`, and its mirrored or rotated copies. Returns
// false if there is no room for it.
bool GridAttempt::ChekExpression(GridPoint middle, GridPoint direction) {
  for (const int distance : {-2, 0, 2})
    if (_field.GetVal(middle + distance * direction) != WorkingField::UnsetNumber) return false;
  if (_field.GetVal(middle + 3 * direction) == WorkingField::UnsetOperator) return false;
  const char16_t previousSign = _field.GetVal(middle - 3 * direction);
  if (_field.Params.maxLenght <= 3 &&
      (previousSign == GridChar::Equals || previousSign == WorkingField::UnsetOperator))
    return false;

  const auto placeSigns = [&](GridPoint point) {
    _field.SetVal(point + direction, GridChar::Equals);
    _field.SetVal(point - direction, WorkingField::UnsetOperator);
  };
  placeSigns(middle);
  if (_symX && _symY && _isRotated) {
    for (const GridPoint point : {middle + direction, middle - direction}) {
      const char16_t sign =
          point.x + point.y > middle.x + middle.y ? GridChar::Equals : WorkingField::UnsetOperator;
      _field.SetVal(RotateBy180(RotateBy90(point)), sign);
      _field.SetVal(RotateBy90(point), sign);
    }
  }
  if (_symY && !_isRotated) placeSigns(MirrorVertically(middle));
  if (_symX && !_isRotated) placeSigns(MirrorHorizontally(middle));
  const bool hasRotatedCopy = _isRotated ? _symX || _symY : _symX && _symY;
  if (hasRotatedCopy) placeSigns(RotateBy180(middle));
  return true;
}

// Neighbouring equations can join to form a longer one. Makes sure that each has exactly one equals sign,
// before its last number.
void GridAttempt::FixEquationDirections() {
  for (std::size_t index = 0; index < _field.Cells.size(); ++index) {
    const GridPoint point = _field.ToPoint(static_cast<int>(index));
    bool endsAfterNextNumber = false;
    bool continuesAfterNextNumber = false;
    for (const GridPoint direction : EquationDirections) {
      if (_field.GetVal(point + direction) != WorkingField::UnsetNumber) continue;
      if (_field.IsEmpty(point + 2 * direction))
        endsAfterNextNumber = true;
      else
        continuesAfterNextNumber = true;
    }
    char16_t& cell = _field.Cells[index];
    if (cell == GridChar::Equals && continuesAfterNextNumber) cell = WorkingField::UnsetOperator;
    if (cell == WorkingField::UnsetOperator && endsAfterNextNumber) cell = GridChar::Equals;
  }
}

bool GridAttempt::IsLargeEnough(const std::vector<int>& connectedCells) const {
  const float requiredFraction =
      (_field.Params.emptyPerc * -MpGenParams::EmptyPercMul * 1.5f + 1.0f) * QualityFillThreshold;
  return requiredFraction * static_cast<float>(_field.Cells.size()) <
         static_cast<float>(connectedCells.size());
}

bool GridAttempt::ReachesAllBorders(const std::vector<int>& connectedCells) const {
  for (const int border : {0, _field.Size - 1})
    for (const auto axis : {&GridPoint::x, &GridPoint::y})
      if (std::ranges::none_of(connectedCells,
                               [&](int index) { return _field.ToPoint(index).*axis == border; }))
        return false;
  return true;
}

// Creates one hole in each equation, and a second one in a tenth of them. Returns the removed numbers.
std::u16string GridAttempt::AddHoles(std::vector<int> equations) {
  std::vector<int> shuffledEquations = equations;
  base::Shuffle(shuffledEquations, _random);
  const auto extraHoles = static_cast<int>(ExtraHolesPerc * static_cast<float>(shuffledEquations.size()));
  equations.insert(equations.end(), shuffledEquations.end() - extraHoles, shuffledEquations.end());

  std::u16string clues;
  for (const int index : equations) {
    const GridPoint equalsSign = _field.ToPoint(index);
    for (const GridPoint direction : EquationDirections) {
      const std::array numbers{equalsSign - 3 * direction, equalsSign - direction, equalsSign + direction};
      if (std::ranges::any_of(numbers, [&](GridPoint point) { return _field.IsEmpty(point); })) continue;
      ReplaceNumberByHole(numbers, clues);
      if (clues.size() > MaxHoles) break;
    }
  }
  return clues;
}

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
