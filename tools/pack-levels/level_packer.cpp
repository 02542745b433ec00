#include "tools/pack-levels/level_packer.h"

#include <algorithm>
#include <numeric>
#include <stdexcept>

#include "base/terms/game_modes.h"
#include "base/vdr/vdr_packer.h"

namespace pack_levels {

using base::GameMode;
using game::LevelPacks;
using game::StoredBoard;
using make_levels::Level;

namespace {
constexpr int Width = 9;
constexpr int Cells = Width * Width;

int BoxOf(int cell) {
  return cell / Width / 3 * 3 + cell % Width / 3;
}

// Between neighbours of one box, read from the cell: the third character to the right, the fourth down.
std::string SignsOf(const Level& level) {
  std::string signs(4 * Cells, ' ');
  const auto sign = [&](int cell, int neighbour, int place) {
    if (neighbour < Cells && BoxOf(cell) == BoxOf(neighbour))
      signs[4 * cell + place] = level.solution[cell] < level.solution[neighbour] ? '<' : '>';
  };
  for (int cell = 0; cell < Cells; ++cell) {
    if (cell % Width < Width - 1) sign(cell, cell + 1, 2);
    sign(cell, cell + Width, 3);
  }
  return signs;
}

std::vector<std::vector<int>> CagesOf(const std::string& areas) {
  std::map<char, std::vector<int>> cages;
  for (int cell = 0; cell < Cells; ++cell) cages[areas[cell]].push_back(cell);
  std::vector<std::vector<int>> list;
  for (auto& [name, cells] : cages) list.push_back(std::move(cells));
  return list;
}

// The board without its first row and column, which hold the clues.
std::string InteriorOf(const Level& level) {
  std::string interior;
  for (int cell = Width; cell < Cells; ++cell)
    if (cell % Width > 0) interior += static_cast<char>('0' + level.solution[cell]);
  return interior;
}

void Write(const base::Path& file, std::string_view text) {
  if (!base::WriteFileSafely(file, text)) throw std::runtime_error("cannot write " + file.string());
}

void WritePack(const base::Path& file, GameMode mode, const std::vector<StoredBoard>& boards) {
  std::map<std::string, base::Bytes> resources;
  if (game::HasLevelsOfTheirOwn(mode))
    for (const StoredBoard& board : boards) resources[std::to_string(board.Id)] = WriteLevel(mode, board);
  else
    resources[std::string(game::WholePackResource)] = WriteWholePack(mode, boards);
  std::string failure;
  if (!base::PackResources(resources, file, true, failure)) throw std::runtime_error(failure);
}
}  // namespace

int PatternTable::Add(const std::string& areas) {
  const auto found = std::ranges::find(_patterns, areas);
  if (found == _patterns.end()) _patterns.push_back(areas);
  return static_cast<int>(std::ranges::find(_patterns, areas) - _patterns.begin());
}

std::string PatternTable::ToJson() const {
  std::map<int, std::vector<std::string>> table;
  for (int id = 0; id < std::ssize(_patterns); ++id)
    for (int row = 0; row < Width; ++row) table[id].push_back(_patterns[id].substr(row * Width, Width));
  return core::ToJson(table);
}

StoredBoard ToBoard(const Level& level, GameMode mode, PatternTable& patterns) {
  StoredBoard board{.Id = level.id};
  if (mode == GameMode::Kakuro) {
    board.CellsData = InteriorOf(level);
    board.VisibilityData.assign(Cells, '0');
    return board;
  }
  const auto givens = level.Givens();
  board.ConstValues.assign(givens.begin(), givens.end());
  board.IdealValues.assign(level.solution.begin(), level.solution.end());
  if (mode == GameMode::Killer) board.Groups = CagesOf(level.areas);
  if (mode == GameMode::MoreLess) board.SignsInfo = SignsOf(level);
  if (mode == GameMode::Jigsaw) {
    board.PatternId = patterns.Add(level.areas);
    board.Difficulty = std::accumulate(level.steps.begin(), level.steps.end(), 0);
  }
  return board;
}

void PackLevels(const base::Path& levels, const base::Path& packs) {
  LevelPacks::Index index;
  PatternTable patterns;
  for (const auto& shelf : make_levels::Shelves) {
    base::MakeFolder(packs / std::string(shelf.folder));
    for (const auto& difficulty : make_levels::Difficulties) {
      const auto collection = make_levels::ReadCollection(levels, shelf, difficulty);
      const int count = static_cast<int>(collection.levels.size());
      if (count == 0) continue;
      index[std::string(shelf.folder)][difficulty.difficulty] = count;
      for (int first = 0; first < count; first += LevelPacks::SplitFactor) {
        std::vector<StoredBoard> boards;
        for (int i = first; i < std::min(count, first + LevelPacks::SplitFactor); ++i)
          boards.push_back(ToBoard(collection.levels[i], shelf.mode, patterns));
        WritePack(packs / LevelPacks::PackFile(shelf.folder, difficulty.difficulty,
                                               first / LevelPacks::SplitFactor),
                  shelf.mode, boards);
      }
    }
  }
  Write(packs / LevelPacks::PatternsFile, patterns.ToJson());
  Write(packs / LevelPacks::IndexFile, core::ToJson(index));
}

}  // namespace pack_levels
