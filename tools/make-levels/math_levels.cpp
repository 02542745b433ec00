#include "tools/make-levels/math_levels.h"

#include <algorithm>
#include <ostream>
#include <set>

#include "base/random.h"
#include "base/text.h"
#include "game/equations/math_puzzle_generator.h"

namespace make_levels {

using game::GridChar;
using game::GridText;
using game::MpGenParams;

namespace {
// Settings for a range of levels. The range starts at the previous stage's `untilLevel`, and ends before its
// own. Within the range, `tiles` and `maxValue` grow from the previous stage's values to these ones.
struct MathStage {
  int untilLevel;
  std::uint8_t size;
  int tiles;
  int maxValue;
  std::uint8_t maxLength;
};
constexpr std::array<MathStage, 8> MathStages{{{0, 5, 3, 9, 3},
                                               {6, 5, 4, 12, 3},
                                               {30, 7, 7, 20, 3},
                                               {80, 9, 9, 25, 3},
                                               {200, 9, 11, 36, 4},
                                               {400, 11, 14, 50, 4},
                                               {700, 11, 17, 72, 5},
                                               {1000, 11, 20, 99, 5}}};

using CellRun = std::vector<int>;  // an unbroken horizontal or vertical line of cells

std::vector<CellRun> RunsOf(const GridText& grid) {
  std::vector<CellRun> runs;
  for (const bool isAcross : {true, false})
    for (int line = 0; line < grid.Size; ++line) {
      CellRun run;
      for (int i = 0; i <= grid.Size; ++i) {
        const int cell = isAcross ? line * grid.Size + i : i * grid.Size + line;
        if (i < grid.Size && grid.Field[cell] != GridChar::Nothing)
          run.push_back(cell);
        else if (const CellRun ended = std::exchange(run, {}); ended.size() > 1)
          runs.push_back(ended);
      }
    }
  return runs;
}

bool IsEquation(const std::u16string& field, const CellRun& run) {
  if (run.size() < 5 || run.size() % 2 == 0) return false;
  for (std::size_t i = 0; i < run.size(); ++i) {
    const char16_t c = field[run[i]];
    const std::u16string_view signs = i + 2 == run.size() ? u"=" : run.size() == 5 ? u"+-×÷" : u"+-";
    if (i % 2 == 0 ? c != GridChar::Hole && c <= GridChar::Of(0) : signs.find(c) == signs.npos) return false;
  }
  return true;
}

// Returns true if the equation is correct or still has a hole that the player must fill.
bool MayHold(const std::u16string& field, const CellRun& run) {
  if (std::ranges::any_of(run, [&](int cell) { return field[cell] == GridChar::Hole; })) return true;
  const auto number = [&](std::size_t i) { return GridChar::ValueOf(field[run[i]]); };
  const int result = number(run.size() - 1);
  if (field[run[1]] == GridChar::Times) return number(0) * number(2) == result;
  if (field[run[1]] == GridChar::Divided) return number(0) == number(2) * result;
  int sum = number(0);
  for (std::size_t i = 2; i + 1 < run.size(); i += 2)
    sum += field[run[i - 1]] == GridChar::Plus ? number(i) : -number(i);
  return sum == result;
}

// Fills the remaining holes recursively: tries each different tile in the first hole, then continues with the
// next hole. Returns true if this leads to a solution.
bool FillHoles(std::u16string& field, const std::u16string& tiles, const std::vector<CellRun>& runs) {
  if (!std::ranges::all_of(runs, [&](const CellRun& run) { return MayHold(field, run); })) return false;
  const std::size_t hole = field.find(GridChar::Hole);
  if (hole == field.npos) return tiles.empty();
  for (std::size_t i = 0; i < tiles.size(); ++i) {
    if (tiles.find(tiles[i]) != i) continue;
    field[hole] = tiles[i];
    if (FillHoles(field, std::u16string(tiles).erase(i, 1), runs)) return true;
  }
  field[hole] = GridChar::Hole;
  return false;
}

// Returns the code from which the game generates a new level. The code contains a random seed. This seed must
// produce a valid grid at the first attempt, so that the game never has to try other seeds.
std::string FindMathCode(int level, base::Random& random, std::set<std::u16string>& fields) {
  const auto stage = std::ranges::upper_bound(MathStages, level, {}, &MathStage::untilLevel);
  const MathStage& before = *(stage - 1);
  const auto grown = [&](int from, int to) {
    return from + (to - from + 1) * (level - before.untilLevel) / (stage->untilLevel - before.untilLevel);
  };
  const auto byte = [](int value) { return static_cast<std::uint8_t>(value); };
  for (;;) {
    const MpGenParams params{.seed = random.Range(1, 1 << 30),
                             .size = stage->size,
                             .symOpts = byte(random.Range(0, 16) & 0b1011),
                             .emptyPerc = byte(random.Range(1, 6)),
                             .maxValue = byte(grown(before.maxValue, stage->maxValue)),
                             .maxLenght = stage->maxLength};
    const auto grid = game::MathPuzzleGenerator::TryOnce(params);
    if (!grid || std::ssize(grid->Clues) != grown(before.tiles, stage->tiles)) continue;
    if (SolveEquations(*grid) && fields.insert(grid->Field).second) return params.Encode();
  }
}

std::vector<std::string> ReadMathCodes(const base::Path& file) {
  std::vector<std::string> codes = base::Split(base::ReadText(file).value_or(""), '\n');
  std::erase(codes, "");
  return codes;
}
}  // namespace

std::optional<std::vector<int>> SolveEquations(const GridText& grid) {
  const std::vector<CellRun> runs = RunsOf(grid);
  std::u16string field = grid.Field;
  if (!std::ranges::all_of(runs, [&](const CellRun& run) { return IsEquation(field, run); }))
    return std::nullopt;
  if (!FillHoles(field, grid.Clues, runs)) return std::nullopt;
  std::vector<int> numbers;
  for (std::size_t cell = 0; cell < field.size(); ++cell)
    if (grid.Field[cell] == GridChar::Hole) numbers.push_back(GridChar::ValueOf(field[cell]));
  return numbers;
}

std::vector<int> TilesForHoles(const game::EquationGrid& grid) {
  game::GridText text{.Size = grid.Size()};
  for (int cell = 0; cell < grid.CellCount(); ++cell) text.Field += grid.CharacterOf(cell);
  for (int tile = 0; tile < grid.TileCount(); ++tile) text.Clues += grid.Tile(tile);
  std::vector<int> tiles;
  const std::vector<int> numbers = SolveEquations(text).value();
  for (const int number : numbers) {
    tiles.push_back(static_cast<int>(text.Clues.find(game::GridChar::Of(number))));
    text.Clues[tiles.back()] = 0;
  }
  return tiles;
}

int MakeMath(const base::Path& file, std::uint64_t seed, std::ostream& report) {
  std::vector<std::string> codes = ReadMathCodes(file);
  std::set<std::u16string> fields;
  for (const std::string& code : codes) fields.insert(game::MathPuzzleGenerator().GenerateLevel(code).Field);
  base::Random random(seed + codes.size());
  while (std::ssize(codes) < MathStages.back().untilLevel)
    codes.push_back(FindMathCode(static_cast<int>(codes.size()), random, fields));
  std::string text;
  for (const std::string& code : codes) text += code + "\n";
  if (base::WriteFileSafely(file, text)) return VerifyMath(file, report);
  report << file.string() << ": cannot be written\n";
  return 1;
}

int VerifyMath(const base::Path& file, std::ostream& report) {
  const std::vector<std::string> codes = ReadMathCodes(file);
  int faults = std::ssize(codes) < MathStages.back().untilLevel;
  for (const std::string& code : codes) {
    const MpGenParams params = MpGenParams::Decode(code).value_or(MpGenParams());
    const auto grid = params.seed != 0 ? game::MathPuzzleGenerator::TryOnce(params) : std::nullopt;
    if (grid && SolveEquations(*grid)) continue;
    ++faults;
    report << code << ": " << (grid ? "no solution" : "its seed does not produce a grid") << '\n';
  }
  report << codes.size() << " math levels, " << faults << " errors\n";
  return faults > 0;
}

}  // namespace make_levels
