/*
 * Creates killer levels by dividing a random full board into cages, revealing some digits and
 * grading the result. The recipe for a difficulty only steers the cage sizes and the number of
 * givens. The grader has the final say, and a level with any other grade is dropped. Cages are
 * grown one after another from the cells that are hardest to reach, until no cell is free.
 */
#include "tools/make-levels/killer_maker.h"

#include <algorithm>
#include <numeric>

#include "tools/make-levels/full_board.h"
#include "tools/make-levels/grid.h"

namespace make_levels {
namespace {

using base::LevelDifficulty;

constexpr int MaxCageSize = 5;

struct KillerRecipe {
  int minGivens;
  int maxGivens;
  std::array<int, MaxCageSize> sizeWeights;  // relative frequency of planned cages with 1 to 5 cells
};

// The weights of each recipe add up to 100, so they can be read as percentages. The difficulties
// under `default` share one recipe without givens, and only the grade tells them apart.
KillerRecipe FindKillerRecipe(LevelDifficulty difficulty) {
  switch (difficulty) {
    case LevelDifficulty::Easy:
      return {.minGivens = 10, .maxGivens = 16, .sizeWeights = {1, 30, 40, 20, 9}};
    case LevelDifficulty::Medium:
      return {.minGivens = 6, .maxGivens = 10, .sizeWeights = {1, 30, 40, 20, 9}};
    case LevelDifficulty::Hard:
      return {.minGivens = 2, .maxGivens = 6, .sizeWeights = {1, 35, 38, 18, 8}};
    case LevelDifficulty::Expert:
      return {.minGivens = 0, .maxGivens = 2, .sizeWeights = {1, 40, 35, 18, 6}};
    default:
      return {.minGivens = 0, .maxGivens = 0, .sizeWeights = {1, 40, 35, 18, 6}};
  }
}

class CageGenerator {
 public:
  CageGenerator(const game::Digits& solution, const KillerRecipe& recipe, base::Random& random)
      : _solution(solution), _recipe(recipe), _random(random) {
    // A cage number of -1 marks a free cell.
    _cageOf.fill(-1);
  }

  // Divides the whole board into cages. Returns the letter of each cell's cage.
  std::string CreateCages() {
    while (const std::optional<int> firstCell = FindMostIsolatedCell()) {
      _cages.emplace_back();
      const int cage = static_cast<int>(_cages.size()) - 1;
      AddToCage(*firstCell, cage);
      GrowCage(cage, ChooseCageSize());
      // This has to happen before the next cage is started, because MoveToNeighbouringCage removes
      // the last cage in the list.
      if (_cages[cage].size() == 1) MoveToNeighbouringCage(*firstCell);
    }
    std::string areas(81, ' ');
    for (int cell = 0; cell < 81; ++cell) areas[cell] = static_cast<char>(LetterOf(_cageOf[cell]));
    return areas;
  }

 private:
  // Cages 0 to 25 become A to Z, and cage 26 becomes a.
  static int LetterOf(int cage) { return cage < 26 ? 'A' + cage : 'a' + cage - 26; }

  static std::vector<int> FindNeighbours(int cell, auto&& isSuitable) {
    std::vector<int> suitableCells = Neighbours(cell);
    std::erase_if(suitableCells, [&](int neighbour) { return !isSuitable(neighbour); });
    return suitableCells;
  }
  bool IsFree(int cell) const { return _cageOf[cell] < 0; }

  // Returns a free cell with as few free neighbours as possible. New cages start there, so that few single
  // cells are left over.
  std::optional<int> FindMostIsolatedCell() {
    // A cell has at most four neighbours, so the first free cell always beats this value.
    std::size_t fewestNeighbours = 5;
    std::vector<int> mostIsolatedCells;
    for (int cell = 0; cell < 81; ++cell) {
      if (!IsFree(cell)) continue;
      const std::size_t freeNeighbours =
          FindNeighbours(cell, [&](int neighbour) { return IsFree(neighbour); }).size();
      if (freeNeighbours < fewestNeighbours) mostIsolatedCells.clear();
      fewestNeighbours = std::min(fewestNeighbours, freeNeighbours);
      if (freeNeighbours == fewestNeighbours) mostIsolatedCells.push_back(cell);
    }
    if (mostIsolatedCells.empty()) return std::nullopt;
    return ChooseFrom(mostIsolatedCells);
  }

  int ChooseFrom(const std::vector<int>& cells) {
    return cells[_random.Range(0, static_cast<int>(cells.size()))];
  }

  int ChooseCageSize() {
    const std::array<int, MaxCageSize>& weights = _recipe.sizeWeights;
    int remainingWeight = _random.Range(0, std::accumulate(weights.begin(), weights.end(), 0));
    int size = 1;
    // With the weights 1, 30, 40, 20, 9 and a random value of 35, size 1 leaves 34 and size 2
    // leaves 4. This is less than 40, so the size is 3. The value starts below the total, so the
    // loop ends at size 5 at the latest.
    while (remainingWeight >= weights[size - 1]) {
      remainingWeight -= weights[size - 1];
      ++size;
    }
    return size;
  }

  void AddToCage(int cell, int cage) {
    _cages[cage].push_back(cell);
    _cageOf[cell] = cage;
  }
  bool ContainsDigitOf(int cage, int cell) const {
    return std::ranges::any_of(_cages[cage], [&](int other) { return _solution[other] == _solution[cell]; });
  }

  // Adds neighbouring cells until the cage has this size, or no more cells can be added.
  void GrowCage(int cage, int size) {
    // A cage must not contain a digit twice. This is checked again for each added cell, because
    // every addition rules out another digit.
    const auto canBeAdded = [&](int cell) { return IsFree(cell) && !ContainsDigitOf(cage, cell); };
    while (static_cast<int>(_cages[cage].size()) < size) {
      std::vector<int> candidates;
      // A cell that touches several cells of the cage is listed several times, which makes it more
      // likely to be chosen.
      for (int cell : _cages[cage])
        for (int neighbour : FindNeighbours(cell, canBeAdded)) candidates.push_back(neighbour);
      if (candidates.empty()) return;
      AddToCage(ChooseFrom(candidates), cage);
    }
  }

  // Moves the only cell of the latest cage to a neighbouring cage if possible, because the sum of a cage with
  // one cell reveals its digit.
  void MoveToNeighbouringCage(int cell) {
    const std::vector<int> suitableNeighbours = FindNeighbours(cell, [&](int neighbour) {
      const int cage = _cageOf[neighbour];
      // A cage planned with one cell can still have free neighbours. Their number -1 must be ruled
      // out before it is used as an index.
      return cage >= 0 && _cages[cage].size() < MaxCageSize && !ContainsDigitOf(cage, cell);
    });
    if (suitableNeighbours.empty()) return;
    // Removing the last cage keeps the numbers without gaps. The cell still holds the removed
    // number until AddToCage overwrites it.
    _cages.pop_back();
    AddToCage(cell, _cageOf[ChooseFrom(suitableNeighbours)]);
  }

  const game::Digits& _solution;
  const KillerRecipe& _recipe;
  base::Random& _random;
  std::vector<std::vector<int>> _cages;
  std::array<int, 81> _cageOf;
};

}  // namespace

std::optional<Level> TryCreateKillerLevel(LevelDifficulty difficulty, base::Random& random, Grader& grader) {
  static const Regions boxes = CreateSquareBoxes();
  const KillerRecipe recipe = FindKillerRecipe(difficulty);
  Level level;
  level.solution = *CreateRandomSolution(boxes, random);
  level.areas = CageGenerator(level.solution, recipe, random).CreateCages();
  // Range excludes its upper end, so 1 is added to make `maxGivens` possible.
  const int minGivens = random.Range(recipe.minGivens, recipe.maxGivens + 1);
  // Givens are added in opposite pairs, so the count can end one above the minimum: 7 usually
  // becomes 8. Only the centre cell 40 is its own opposite and adds a single given. Choosing a
  // pair again changes nothing, and the loop goes on.
  while (level.CountGivens() < minGivens) {
    const int cell = random.Range(0, 81), oppositeCell = 80 - cell;
    level.isGiven[cell] = level.isGiven[oppositeCell] = true;
  }

  Grade grade = grader.GradeKiller(level);
  // This also drops levels that the grader couldn't finish, because their grade is Undefined.
  if (grade.difficulty != difficulty) return std::nullopt;
  level.steps = std::move(grade.steps);
  return level;
}

}  // namespace make_levels
