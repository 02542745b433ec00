#include "game/equations/equation_grid.h"

#include <algorithm>
#include <cmath>

#include "base/runtime.h"
#include "base/seeded_random.h"

namespace game {

namespace {
std::u16string InBankOrder(const std::u16string& clues, int seed) {
  if (seed == 0) return clues;
  base::SeededRandom random(seed);
  std::u16string front, back;
  for (const char16_t clue : clues) (random.Next(2) == 1 ? front : back) += clue;
  return front + back;
}

float Apply(char16_t sign, float left, float right) {
  switch (sign) {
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

EquationGrid::EquationGrid(GridText text, std::span<const std::int16_t> saved)
    : _text(std::move(text)),
      _shuffleSeed(saved.empty() ? static_cast<std::int16_t>(base::Runtime::Current().random.Range(1, 255))
                                 : saved[0]),
      _holes(_text.Clues.size(), None),
      _marks(_text.Field.size()) {
  _text.Clues = InBankOrder(_text.Clues, _shuffleSeed);
  if (saved.size() <= _holes.size()) return;
  for (int tile = 0; tile < TileCount(); ++tile)
    if (const int hole = saved[1 + tile]; TypeOf(hole) == CellType::Space) Link(tile, hole);
}

std::vector<std::int16_t> EquationGrid::GetSavedData() const {
  std::vector<std::int16_t> saved{_shuffleSeed};
  for (const int hole : _holes) saved.push_back(static_cast<std::int16_t>(hole));
  return saved;
}

CellType EquationGrid::TypeOf(int cell) const {
  if (cell < 0 || cell >= CellCount() || CharacterOf(cell) == GridChar::Nothing) return CellType::Undefined;
  if (CharacterOf(cell) == GridChar::Hole) return CellType::Space;
  if (cell % Size() % 2 == 0 && cell / Size() % 2 == 0) return CellType::Number;
  return CharacterOf(cell) == GridChar::Equals ? CellType::Equal : CellType::Operator;
}

int EquationGrid::TileIn(int hole) const {
  const auto found = std::ranges::find(_holes, hole);
  return hole == None || found == _holes.end() ? None : static_cast<int>(found - _holes.begin());
}

int EquationGrid::Link(int tile, int hole) {
  _holes[tile] = None;
  const int pushedOut = TileIn(hole);
  if (pushedOut != None) _holes[pushedOut] = None;
  _holes[tile] = hole;
  return pushedOut;
}

int EquationGrid::IndexOf(GridPoint at) const {
  return at.x < 0 || at.y < 0 || at.x >= Size() || at.y >= Size() ? None : at.y * Size() + at.x;
}

CellType EquationGrid::TypeAt(GridPoint at) const {
  return TypeOf(IndexOf(at));
}

std::optional<float> EquationGrid::NumberAt(GridPoint at) const {
  if (TypeAt(at) == CellType::Number) return GridChar::ValueOf(CharacterOf(IndexOf(at)));
  if (const int tile = TileIn(IndexOf(at)); tile != None) return GridChar::ValueOf(Tile(tile));
  return std::nullopt;
}

bool EquationGrid::CalculateEquations() {
  static constexpr std::array<GridPoint, 4> Directions{{{1, 0}, {-1, 0}, {0, -1}, {0, 1}}};
  std::ranges::fill(_marks, Correctness::Neutral);
  bool areAllRight = CellCount() > 0;
  for (int cell = 0; cell < CellCount(); ++cell) {
    if (TypeOf(cell) != CellType::Equal) continue;
    const GridPoint equals{cell % Size(), cell / Size()};
    const auto step = std::ranges::find_if(Directions, [&](GridPoint each) {
      const CellType before = TypeAt(equals - each);
      return TypeAt(equals - 2 * each) == CellType::Operator &&
             (before == CellType::Number || before == CellType::Space);
    });
    if (step != Directions.end() && !CheckEquality(equals, *step)) areAllRight = false;
  }
  return areAllRight;
}

// Returns true if the equation is correct. If one of its holes doesn't contain a tile yet, returns false
// without marking the equation as wrong.
bool EquationGrid::CheckEquality(GridPoint equals, GridPoint step) {
  constexpr float Tolerance = 0.001f;
  int operands = 2;
  while (TypeAt(equals - 2 * operands * step) == CellType::Operator) ++operands;
  const std::optional<float> result = NumberAt(equals + step);
  std::optional<float> value = NumberAt(equals - (2 * operands - 1) * step);
  if (!result || !value) return false;
  for (int back = 2 * operands - 2; back > 0; back -= 2) {
    const std::optional<float> operand = NumberAt(equals - (back - 1) * step);
    if (!operand) return false;
    value = Apply(CharacterOf(IndexOf(equals - back * step)), *value, *operand);
  }
  const bool isRight = std::abs(*value - *result) < Tolerance;
  MarkEquation(equals, step, operands, isRight);
  return isRight;
}

void EquationGrid::MarkEquation(GridPoint equals, GridPoint step, int operands, bool isRight) {
  for (int back = -1; back < 2 * operands; ++back) {
    const int cell = IndexOf(equals - back * step);
    if (isRight && _marks[cell] == Correctness::Neutral) _marks[cell] = Correctness::Right;
    if (!isRight && TypeOf(cell) == CellType::Space) _marks[cell] = Correctness::Wrong;
  }
}

}  // namespace game
