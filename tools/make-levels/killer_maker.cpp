#include "tools/make-levels/killer_maker.h"

#include <algorithm>
#include <numeric>

#include "tools/make-levels/full_board.h"
#include "tools/make-levels/grid.h"

namespace make_levels {
namespace {

using base::LevelDifficulty;

constexpr int MaxCells = 5;

struct Recipe {
  int fewestGivens;
  int mostGivens;
  std::array<int, MaxCells> sizes;  // relative frequency of planned cages with 1 to 5 cells
};

Recipe RecipeFor(LevelDifficulty difficulty) {
  switch (difficulty) {
    case LevelDifficulty::Easy:
      return {10, 16, {1, 30, 40, 20, 9}};
    case LevelDifficulty::Medium:
      return {6, 10, {1, 30, 40, 20, 9}};
    case LevelDifficulty::Hard:
      return {2, 6, {1, 35, 38, 18, 8}};
    case LevelDifficulty::Expert:
      return {0, 2, {1, 40, 35, 18, 6}};
    default:
      return {0, 0, {1, 40, 35, 18, 6}};
  }
}

class CageDrawer {
 public:
  CageDrawer(const game::Digits& solution, const Recipe& recipe, base::Random& random)
      : _solution(solution), _recipe(recipe), _random(random) {
    _cageOf.fill(-1);
  }

  std::string Draw() {
    while (const std::optional<int> seed = FindMostIsolatedCell()) {
      Join(*seed, static_cast<int>(_cages.size()));
      Grow(RandomSize());
      if (_cages.back().size() == 1) JoinNeighbour(*seed);
    }
    std::string areas(81, ' ');
    for (int cell = 0; cell < 81; ++cell) areas[cell] = static_cast<char>(NameOf(_cageOf[cell]));
    return areas;
  }

 private:
  static int NameOf(int cage) { return cage < 26 ? 'A' + cage : 'a' + cage - 26; }

  static std::vector<int> Neighbours(int cell, auto&& isWanted) {
    std::vector<int> wanted = make_levels::Neighbours(cell);
    std::erase_if(wanted, [&](int next) { return !isWanted(next); });
    return wanted;
  }
  bool IsFree(int cell) const { return _cageOf[cell] < 0; }

  // Returns one of the free cells with the fewest free neighbours. New cages start there, so that few single
  // cells are left over.
  std::optional<int> FindMostIsolatedCell() {
    std::size_t fewest = 5;
    std::vector<int> mostIsolated;
    for (int cell = 0; cell < 81; ++cell) {
      if (!IsFree(cell)) continue;
      const std::size_t free = Neighbours(cell, [&](int next) { return IsFree(next); }).size();
      if (free < fewest) mostIsolated.clear();
      fewest = std::min(fewest, free);
      if (free == fewest) mostIsolated.push_back(cell);
    }
    if (mostIsolated.empty()) return std::nullopt;
    return RandomItem(mostIsolated);
  }

  int RandomItem(const std::vector<int>& list) {
    return list[_random.Range(0, static_cast<int>(list.size()))];
  }

  int RandomSize() {
    int at = _random.Range(0, std::accumulate(_recipe.sizes.begin(), _recipe.sizes.end(), 0));
    int size = 1;
    while (at >= _recipe.sizes[size - 1]) at -= _recipe.sizes[size++ - 1];
    return size;
  }

  void Join(int cell, int cage) {
    if (cage == static_cast<int>(_cages.size())) _cages.emplace_back();
    _cages[cage].push_back(cell);
    _cageOf[cell] = cage;
  }
  bool HasDigitOf(int cage, int cell) const {
    return std::ranges::any_of(_cages[cage], [&](int other) { return _solution[other] == _solution[cell]; });
  }

  void Grow(int size) {
    const int cage = static_cast<int>(_cages.size()) - 1;
    while (static_cast<int>(_cages[cage].size()) < size) {
      std::vector<int> next;
      for (int cell : _cages[cage])
        std::ranges::copy(
            Neighbours(cell, [&](int other) { return IsFree(other) && !HasDigitOf(cage, other); }),
            std::back_inserter(next));
      if (next.empty()) return;
      Join(RandomItem(next), cage);
    }
  }

  // Moves a single cell from its own cage to a neighbouring cage, if possible. The sum of a cage with only
  // one cell would reveal its digit.
  void JoinNeighbour(int cell) {
    const std::vector<int> cells = Neighbours(cell, [&](int next) {
      const int cage = _cageOf[next];
      return cage >= 0 && _cages[cage].size() < MaxCells && !HasDigitOf(cage, cell);
    });
    if (cells.empty()) return;
    _cages.pop_back();
    Join(cell, _cageOf[RandomItem(cells)]);
  }

  const game::Digits& _solution;
  const Recipe& _recipe;
  base::Random& _random;
  std::vector<std::vector<int>> _cages;
  std::array<int, 81> _cageOf;
};

}  // namespace

std::optional<Level> TryKiller(LevelDifficulty difficulty, base::Random& random, Grader& grader) {
  static const Regions boxes = SquareBoxes();
  const Recipe recipe = RecipeFor(difficulty);
  Level level;
  level.solution = *RandomSolution(boxes, random);
  level.areas = CageDrawer(level.solution, recipe, random).Draw();
  const int givens = random.Range(recipe.fewestGivens, recipe.mostGivens + 1);
  while (level.CountGivens() < givens) {
    const int cell = random.Range(0, 81);
    level.isGiven[cell] = level.isGiven[80 - cell] = true;
  }

  Grade grade = grader.GradeKiller(level);
  if (grade.difficulty != difficulty) return std::nullopt;
  level.steps = std::move(grade.steps);
  return level;
}

}  // namespace make_levels
