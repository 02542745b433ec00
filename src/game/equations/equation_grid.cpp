/*
 * Holds the state of a puzzle in play and judges its equations. The cell text keeps its holes; a
 * placed tile exists only as an entry in `_holeOfTile`, so the number in a hole is looked up
 * through that list. CalculateEquations() goes from one equals sign to the next, finds the reading
 * direction, evaluates the operands as floats and stores its marks per cell. Placing a tile
 * doesn't update these marks, so CalculateEquations() has to run again before Correct() reflects
 * the move.
 */
#include "game/equations/equation_grid.h"

#include <algorithm>
#include <cmath>

#include "base/runtime.h"
#include "base/seeded_random.h"

namespace game {

namespace {
// Deals the clues into two piles at random and joins the piles, keeping the order within each. For
// example, "BCD" with the draws 1, 0, 1 becomes "BDC". Saved tile numbers rely on the same seed
// giving the same order again.
std::u16string ShuffleClues(const std::u16string& clues, int seed) {
  if (seed == 0) return clues;
  base::SeededRandom random(seed);
  std::u16string firstClues, lastClues;
  for (const char16_t clue : clues) (random.Next(2) == 1 ? firstClues : lastClues) += clue;
  return firstClues + lastClues;
}

// Floats keep the fraction of a quotient: 7 ÷ 2 gives 3.5, which doesn't pass for 3.
float Apply(char16_t operatorSign, float left, float right) {
  switch (operatorSign) {
    case GridChar::Plus:
      return left + right;
    case GridChar::Minus:
      return left - right;
    case GridChar::Times:
      return left * right;
    case GridChar::Divided:
      return left / right;
    default:
      return left;
  }
}
}  // namespace

EquationGrid::EquationGrid(GridText text, std::span<const std::int16_t> savedData)
    : _text(std::move(text)),
      _shuffleSeed(savedData.empty()
                       ? static_cast<std::int16_t>(base::Runtime::Current().random.Range(1, 255))
                       : savedData[0]),
      _holeOfTile(_text.Clues.size(), None),
      _correctness(_text.Field.size()) {
  _text.Clues = ShuffleClues(_text.Clues, _shuffleSeed);
  // With 5 tiles, at least 6 values are needed: the seed and one hole per tile. Shorter data
  // restores only the tile order.
  if (savedData.size() <= _holeOfTile.size()) return;
  // The type check skips tiles saved as None and cells that aren't holes. If two tiles claim the
  // same hole, the later one gets it.
  for (int tile = 0; tile < TileCount(); ++tile)
    if (const int hole = savedData[1 + tile]; TypeOf(hole) == CellType::Space) PlaceTile(tile, hole);
}

std::vector<std::int16_t> EquationGrid::GetSavedData() const {
  std::vector<std::int16_t> savedData{_shuffleSeed};
  for (const int hole : _holeOfTile) savedData.push_back(static_cast<std::int16_t>(hole));
  return savedData;
}

CellType EquationGrid::TypeOf(int cell) const {
  if (cell < 0 || cell >= CellCount() || CharacterOf(cell) == GridChar::Nothing) return CellType::Undefined;
  if (CharacterOf(cell) == GridChar::Hole) return CellType::Space;
  // With size 5, cell 12 is in column 2 and row 2, so it is a number; cell 11 is in column 1, so
  // it is a sign.
  if (cell % Size() % 2 == 0 && cell / Size() % 2 == 0) return CellType::Number;
  return CharacterOf(cell) == GridChar::Equals ? CellType::Equal : CellType::Operator;
}

// Tiles outside the grid are stored as None too, so searching for None would find one of them;
// hence the extra check.
int EquationGrid::FindTileInHole(int hole) const {
  const auto tile = std::ranges::find(_holeOfTile, hole);
  return hole == None || tile == _holeOfTile.end() ? None : static_cast<int>(tile - _holeOfTile.begin());
}

// The tile is lifted first, so that putting it back into its own hole doesn't report it as
// replaced. Evicting the previous tile keeps at most one tile per hole.
int EquationGrid::PlaceTile(int tile, int hole) {
  _holeOfTile[tile] = None;
  const int replacedTile = FindTileInHole(hole);
  if (replacedTile != None) _holeOfTile[replacedTile] = None;
  _holeOfTile[tile] = hole;
  return replacedTile;
}

// Both coordinates are checked because a column past the edge would land in the next row: with
// size 5, (5, 0) would become cell 5, which is (0, 1).
int EquationGrid::IndexOf(GridPoint point) const {
  return point.x < 0 || point.y < 0 || point.x >= Size() || point.y >= Size() ? None
                                                                              : point.y * Size() + point.x;
}

CellType EquationGrid::TypeAt(GridPoint point) const {
  return TypeOf(IndexOf(point));
}

std::optional<float> EquationGrid::NumberAt(GridPoint point) const {
  if (TypeAt(point) == CellType::Number) return GridChar::ValueOf(CharacterOf(IndexOf(point)));
  if (const int tile = FindTileInHole(IndexOf(point)); tile != None) return GridChar::ValueOf(Tile(tile));
  return std::nullopt;
}

bool EquationGrid::CalculateEquations() {
  std::ranges::fill(_correctness, Correctness::Neutral);
  bool areAllCorrect = CellCount() > 0;
  for (int cell = 0; cell < CellCount(); ++cell) {
    if (TypeOf(cell) != CellType::Equal) continue;
    const GridPoint equalsSign{cell % Size(), cell / Size()};
    const std::optional<GridPoint> direction = FindReadingDirection(equalsSign);
    // The loop continues after a failure, so that the remaining equations get their marks too.
    if (direction && !CheckEquality(equalsSign, *direction)) areAllCorrect = false;
  }
  return areAllCorrect;
}

// Returns the direction in which the equation is read, or std::nullopt if there is no operator before the
// equals sign.
std::optional<GridPoint> EquationGrid::FindReadingDirection(GridPoint equalsSign) const {
  // Covers equations written backwards: in "5=2-7", the operator is right of the equals sign, so
  // the direction is (-1, 0) and the equation reads 7 - 2 = 5.
  static constexpr std::array<GridPoint, 4> Directions{{{1, 0}, {-1, 0}, {0, -1}, {0, 1}}};
  for (const GridPoint direction : Directions) {
    const CellType previousType = TypeAt(equalsSign - direction);
    const bool followsNumber = previousType == CellType::Number || previousType == CellType::Space;
    const bool followsOperation = followsNumber && TypeAt(equalsSign - 2 * direction) == CellType::Operator;
    if (followsOperation) return direction;
  }
  return std::nullopt;
}

// Operands and operators alternate, so the operands are two cells apart.
int EquationGrid::CountOperands(GridPoint equalsSign, GridPoint direction) const {
  // FindReadingDirection() has already found one operator, so there are at least two operands. In
  // "1+2+3=6", the cell 4 before the equals sign is another "+", which makes three.
  int operandCount = 2;
  while (TypeAt(equalsSign - 2 * operandCount * direction) == CellType::Operator) ++operandCount;
  return operandCount;
}

// Applies the operators in reading order. Returns std::nullopt if an operand is missing.
std::optional<float> EquationGrid::CalculateResult(GridPoint firstOperand, GridPoint direction,
                                                   int operandCount) const {
  std::optional<float> result = NumberAt(firstOperand);
  for (int i = 1; result && i < operandCount; ++i) {
    const GridPoint operandPoint = firstOperand + 2 * i * direction;
    const std::optional<float> operand = NumberAt(operandPoint);
    if (!operand) return std::nullopt;
    const char16_t operatorSign = CharacterOf(IndexOf(operandPoint - direction));
    result = Apply(operatorSign, *result, *operand);
  }
  return result;
}

// If the equation is complete, marks it as right or wrong. Returns true if it is complete and correct.
bool EquationGrid::CheckEquality(GridPoint equalsSign, GridPoint direction) {
  constexpr float Tolerance = 0.001f;
  const int operandCount = CountOperands(equalsSign, direction);
  const GridPoint firstOperand = equalsSign - (2 * operandCount - 1) * direction;
  const std::optional<float> actualResult = CalculateResult(firstOperand, direction, operandCount);
  const std::optional<float> expectedResult = NumberAt(equalsSign + direction);
  // An incomplete equation counts as not solved, but leaves its cells unmarked.
  if (!actualResult || !expectedResult) return false;
  const bool isCorrect = std::abs(*actualResult - *expectedResult) < Tolerance;
  MarkEquation(equalsSign, direction, operandCount, isCorrect);
  return isCorrect;
}

// Offset -1 is the result, 0 the equals sign, and 2 * operandCount - 1 the first operand. Right
// replaces only Neutral while Wrong replaces anything, so the order in which crossing equations
// are checked doesn't matter.
void EquationGrid::MarkEquation(GridPoint equalsSign, GridPoint direction, int operandCount, bool isCorrect) {
  for (int offset = -1; offset < 2 * operandCount; ++offset) {
    const int cell = IndexOf(equalsSign - offset * direction);
    if (isCorrect && _correctness[cell] == Correctness::Neutral) _correctness[cell] = Correctness::Right;
    if (!isCorrect && TypeOf(cell) == CellType::Space) _correctness[cell] = Correctness::Wrong;
  }
}

}  // namespace game
