#include "game/equations/equation_arranger.h"

#include <vector>

namespace game {

namespace {

class EquationArranger {
 public:
  EquationArranger(WorkingField& field, base::SeededRandom& random) : _field(field), _random(random) {}

  void Run() {
    const std::vector<GridPoint> numbers = AddSymmetricPoints(ChooseNumberPositions());
    for (const GridPoint point : numbers) _field.SetVal(point, WorkingField::UnsetNumber);
    ConnectNumbers(numbers);
    FixEquationDirections();
  }

 private:
  // Returns the positions of the numbers that remain after removing some at random. For a symmetric grid,
  // returns only the positions in one half or quarter. AddSymmetricPoints() adds the others.
  std::vector<GridPoint> ChooseNumberPositions() {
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
  std::vector<GridPoint> AddSymmetricPoints(std::vector<GridPoint> cells) const {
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

  void ConnectNumbers(const std::vector<GridPoint>& numbers) {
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
  bool ChekExpression(GridPoint middle, GridPoint direction) {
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
    const bool isRotatedByQuarters = _symX && _symY && _isRotated;
    if (!isRotatedByQuarters) {
      for (const GridPoint copy : AddSymmetricPoints({middle})) placeSigns(copy);
      return true;
    }
    placeSigns(middle);
    // Two of the copies are vertical if the equation is horizontal, and the other way round.
    for (const GridPoint point : {middle + direction, middle - direction}) {
      const char16_t sign = _field.GetVal(point);
      _field.SetVal(RotateBy180(RotateBy90(point)), sign);
      _field.SetVal(RotateBy90(point), sign);
    }
    placeSigns(RotateBy180(middle));
    return true;
  }

  // Neighbouring equations can join to form a longer one. Makes sure that each has exactly one equals sign,
  // before its last number.
  void FixEquationDirections() {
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

  GridPoint MirrorHorizontally(GridPoint point) const { return {_field.MirrorCoordinate(point.x), point.y}; }
  GridPoint MirrorVertically(GridPoint point) const { return {point.x, _field.MirrorCoordinate(point.y)}; }
  GridPoint RotateBy180(GridPoint point) const { return MirrorHorizontally(MirrorVertically(point)); }
  GridPoint RotateBy90(GridPoint point) const { return {_field.MirrorCoordinate(point.y), point.x}; }

  WorkingField& _field;
  base::SeededRandom& _random;
  const bool _symX = _field.Params.If(SymOptions::SymX);
  const bool _symY = _field.Params.If(SymOptions::SymY);
  const bool _isRotated = _field.Params.If(SymOptions::SymOptB);
};

}  // namespace

void ArrangeEquations(WorkingField& field, base::SeededRandom& random) {
  EquationArranger(field, random).Run();
}

}  // namespace game
