// How a grid is generated:
//  1. Place numbers at regular distances, remove some of them at random, and mirror the rest.
//  2. Connect the numbers to form skeletons, which are equations without values, such as "0#0=0".
//  3. Fill in the equations, and keep the largest connected piece of the grid.
//  4. Remove at least one number from each equation. The player has to fill these holes.
// If the piece is too small, doesn't reach all borders or has too many holes, try again with the next seed.
#include "game/equations/math_puzzle_generator.h"

#include <algorithm>
#include <numeric>
#include <stdexcept>
#include <vector>

#include "base/runtime.h"
#include "base/text.h"
#include "game/equations/equation_filler.h"

namespace game {

namespace {
constexpr int GenMaxIterations = 150;
constexpr float QualityFillThreshold = 0.5f;
constexpr std::size_t GenMaxHoles = 20;
constexpr float ExtraHolesPerc = 0.1f;

// Returns the largest group of connected cells. Don't change the order of the cells in the result: the
// generator's later random choices depend on it.
std::vector<int> LongestConnection(const WorkingField& field, std::span<const int> cells) {
  std::vector<std::vector<int>> groups;
  std::vector<int> groupOf(field.Cells.size(), -1);
  for (const int index : cells) {
    const GridPoint at = field.PointOf(index);
    if (field.IsEmpty(at)) continue;
    std::vector<int> touching;
    for (const GridPoint step : ReadingDirections)
      for (const GridPoint beside : {at - step, at + step})
        if (field.IsInside(beside) && groupOf[field.IndexOf(beside)] >= 0)
          touching.push_back(groupOf[field.IndexOf(beside)]);
    std::ranges::sort(touching);
    if (touching.empty()) {
      touching.push_back(static_cast<int>(groups.size()));
      groups.emplace_back();
    }
    const int joined = groupOf[index] = touching.front();
    groups[joined].push_back(index);
    for (const int other : touching) {
      if (other == joined) continue;
      for (const int member : std::exchange(groups[other], {})) {
        groupOf[member] = joined;
        groups[joined].push_back(member);
      }
    }
  }
  return groups.empty() ? std::vector<int>() : *std::ranges::max_element(groups, {}, &std::vector<int>::size);
}

class Attempt {
 public:
  explicit Attempt(const MpGenParams& params)
      : _field(params), _random(params.seed == 0 ? base::SeededRandom() : base::SeededRandom(params.seed)) {
    const std::vector<GridPoint> numbers = WithImages(ThinnedLattice());
    for (const GridPoint at : numbers) _field.SetVal(at, WorkingField::UnsetNumber);
    PlaceSkeletons(numbers);
    FixEquationDirections();
  }

  // Fills the grid and creates its holes. `clues` receives the removed numbers. Returns false if the grid
  // isn't good enough.
  bool Finish(std::u16string& clues) {
    std::vector<int> piece(_field.Cells.size());
    std::iota(piece.begin(), piece.end(), 0);
    piece = LongestConnection(_field, piece);
    if (!IsLargeEnough(piece)) return false;
    _fills = FillEquations(_field, piece, _random);
    piece = LongestConnection(_field, piece);
    if (!IsLargeEnough(piece) || !TouchesAllBorders(piece)) return false;

    std::u16string kept(_field.Cells.size(), GridChar::Nothing);
    std::vector<int> equations;
    for (const int index : piece)
      if ((kept[index] = _field.Cells[index]) == GridChar::Equals) equations.push_back(index);
    _field.Cells = std::move(kept);
    _summary = base::Format("[Set {0}; Eq ({1}); ", piece.size(), equations.size());
    clues = AddHoles(std::move(equations));
    return clues.size() <= GenMaxHoles;
  }

  const std::u16string& Field() const { return _field.Cells; }
  const std::string& Summary() const { return _summary; }
  int Fills() const { return _fills; }

 private:
  // Returns the positions of the numbers that remain after removing some at random. If the grid is symmetric,
  // returns only the positions in its first part. The rest of the grid is a mirrored or rotated copy.
  std::vector<GridPoint> ThinnedLattice() {
    std::vector<GridPoint> lattice;
    for (int y = 0; y < _field.Size && !(_symY && 2 * y > _field.Size); y += 2)
      for (int x = 0; x < _field.Size && !(_symX && 2 * x > _field.Size); x += 2) lattice.push_back({x, y});
    const float share = _field.Params.emptyPerc * MpGenParams::EmptyPercMul;
    for (int left = static_cast<int>(share * static_cast<float>(lattice.size()));
         left > 0 && lattice.size() > 1; --left)
      lattice.erase(lattice.begin() + _random.Next(static_cast<int>(lattice.size())));
    return lattice;
  }

  GridPoint ImageX(GridPoint at) const { return {_field.Mirrored(at.x), at.y}; }
  GridPoint ImageY(GridPoint at) const { return {at.x, _field.Mirrored(at.y)}; }
  GridPoint HalfTurn(GridPoint at) const { return ImageX(ImageY(at)); }
  GridPoint QuarterTurn(GridPoint at) const { return {_field.Mirrored(at.y), at.x}; }

  // Adds the mirrored or rotated copies of the cells. A cell on an axis of symmetry is in the result twice,
  // so it causes two random choices later. Keep it that way: the grids of existing level codes depend on it.
  std::vector<GridPoint> WithImages(std::vector<GridPoint> cells) const {
    if (_symX)
      for (const GridPoint at : std::vector(cells))
        cells.push_back(!_isRotated ? ImageX(at) : _symY ? QuarterTurn(at) : HalfTurn(at));
    if (_symY)
      for (const GridPoint at : std::vector(cells)) cells.push_back(_isRotated ? HalfTurn(at) : ImageY(at));
    return cells;
  }

  void PlaceSkeletons(const std::vector<GridPoint>& numbers) {
    auto directions = ReadingDirections;
    const int limit = _field.Size + (_isRotated ? 1 : 0);
    for (const GridPoint middle : numbers) {
      const int first = _random.Next(2);
      if ((_symX && 2 * middle.x > limit) || (_symY && 2 * middle.y > limit)) continue;
      base::Shuffle(directions, _random);
      for (int i = first; i < 2; ++i)
        if (ChekExpression(middle, directions[i])) break;
    }
  }

  // Places a skeleton (an equation without values) whose middle number is at `middle`, and its mirrored or
  // rotated copies. Returns false if there is no room for it.
  bool ChekExpression(GridPoint middle, GridPoint step) {
    for (const int steps : {-2, 0, 2})
      if (_field.GetVal(middle + steps * step) != WorkingField::UnsetNumber) return false;
    if (_field.GetVal(middle + 3 * step) == WorkingField::UnsetOperator) return false;
    const char16_t before = _field.GetVal(middle - 3 * step);
    if (_field.Params.maxLenght <= 3 && (before == GridChar::Equals || before == WorkingField::UnsetOperator))
      return false;

    const auto placeAround = [&](GridPoint at) {
      _field.SetVal(at + step, GridChar::Equals);
      _field.SetVal(at - step, WorkingField::UnsetOperator);
    };
    placeAround(middle);
    if (_symX && _symY && _isRotated) {
      for (const GridPoint at : {middle + step, middle - step}) {
        const char16_t sign =
            at.x + at.y > middle.x + middle.y ? GridChar::Equals : WorkingField::UnsetOperator;
        _field.SetVal(HalfTurn(QuarterTurn(at)), sign);
        _field.SetVal(QuarterTurn(at), sign);
      }
    }
    if (_symY && !_isRotated) placeAround(ImageY(middle));
    if (_symX && !_isRotated) placeAround(ImageX(middle));
    if (_isRotated ? _symX || _symY : _symX && _symY) placeAround(HalfTurn(middle));
    return true;
  }

  // An equals sign must be followed by exactly one number. If more follows, the equals sign becomes an
  // operator. If only one number follows an operator, the operator becomes an equals sign.
  void FixEquationDirections() {
    for (std::size_t index = 0; index < _field.Cells.size(); ++index) {
      const GridPoint at = _field.PointOf(static_cast<int>(index));
      const auto hasNumberNext = [&](bool isLast) {
        return std::ranges::any_of(ReadingDirections, [&](GridPoint step) {
          return _field.GetVal(at + step) == WorkingField::UnsetNumber &&
                 _field.IsEmpty(at + 2 * step) == isLast;
        });
      };
      char16_t& cell = _field.Cells[index];
      if (cell == GridChar::Equals && hasNumberNext(false)) cell = WorkingField::UnsetOperator;
      if (cell == WorkingField::UnsetOperator && hasNumberNext(true)) cell = GridChar::Equals;
    }
  }

  bool IsLargeEnough(const std::vector<int>& piece) const {
    const float share =
        (_field.Params.emptyPerc * -MpGenParams::EmptyPercMul * 1.5f + 1.0f) * QualityFillThreshold;
    return share * static_cast<float>(_field.Cells.size()) < static_cast<float>(piece.size());
  }

  bool TouchesAllBorders(const std::vector<int>& piece) const {
    for (const int border : {0, _field.Size - 1})
      for (const auto axis : {&GridPoint::x, &GridPoint::y})
        if (std::ranges::none_of(piece, [&](int index) { return _field.PointOf(index).*axis == border; }))
          return false;
    return true;
  }

  // Creates one hole in each equation, and a second one in a tenth of them. Returns the removed numbers.
  std::u16string AddHoles(std::vector<int> equations) {
    std::vector<int> shuffled = equations;
    base::Shuffle(shuffled, _random);
    const auto extra = static_cast<int>(ExtraHolesPerc * static_cast<float>(shuffled.size()));
    equations.insert(equations.end(), shuffled.end() - extra, shuffled.end());

    std::u16string clues;
    for (const int index : equations) {
      const GridPoint equals = _field.PointOf(index);
      for (const GridPoint step : ReadingDirections) {
        const std::array numbers{equals - 3 * step, equals - step, equals + step};
        if (std::ranges::any_of(numbers, [&](GridPoint at) { return _field.IsEmpty(at); })) continue;
        CutOneOf(numbers, clues);
        if (clues.size() > GenMaxHoles) break;
      }
    }
    return clues;
  }

  void CutOneOf(const std::array<GridPoint, 3>& numbers, std::u16string& clues) {
    const int first = _random.Next(3);
    for (int i = 0; i < 3; ++i) {
      const GridPoint at = numbers[(first + i) % 3];
      if (_field.GetVal(at) == GridChar::Hole) continue;
      clues += _field.GetVal(at);
      return _field.SetVal(at, GridChar::Hole);
    }
  }

  WorkingField _field;
  base::SeededRandom _random;
  bool _symX = _field.Params.If(SymOptions::SymX);
  bool _symY = _field.Params.If(SymOptions::SymY);
  bool _isRotated = _field.Params.If(SymOptions::SymOptB);
  int _fills = 0;
  std::string _summary;
};
}  // namespace

GridText MathPuzzleGenerator::GenerateLevel(std::string_view code) {
  const auto params = MpGenParams::Decode(code);
  if (!params) throw std::invalid_argument("'" + std::string(code) + "' is not a valid level code");
  return GenerateField(*params);
}

std::optional<GridText> MathPuzzleGenerator::TryOnce(const MpGenParams& params) {
  if (!params.IsWithinLimits()) return std::nullopt;
  Attempt attempt(params);
  std::u16string clues;
  if (!attempt.Finish(clues)) return std::nullopt;
  return GridText{attempt.Field(), clues, params.size};
}

GridText MathPuzzleGenerator::GenerateField(MpGenParams params) {
  if (!params.IsWithinLimits()) throw std::invalid_argument(params.Encode() + " is outside the limits");
  constexpr std::string_view Counts = " Gen: {0} ({1} fills) ]";
  std::u16string clues;
  for (int iteration = 1; iteration <= GenMaxIterations; ++iteration) {
    if (Attempt attempt(params); attempt.Finish(clues)) {
      _resultInfo = attempt.Summary() + base::Format(Counts, iteration, attempt.Fills());
      OnGenerationDone.Invoke(params);
      return {attempt.Field(), clues, params.size};
    }
    params.seed =
        params.seed == 0 ? 2 : static_cast<std::int32_t>(static_cast<std::uint32_t>(params.seed) + 1);
  }
  _resultInfo = "GENERATION ERROR: " + base::Format(Counts, GenMaxIterations + 1, 0);
  base::LogError("MathPuzzleGenerator",
                 base::Format("Very long attempts to generate. Try another parameters. ({0} iterations)",
                              GenMaxIterations));
  return {Attempt(params).Field(), clues, params.size};
}

}  // namespace game
