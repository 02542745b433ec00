#include "tools/pack-levels/level_packer.h"

#include <algorithm>
#include <numeric>
#include <set>
#include <sstream>
#include <stdexcept>

#include "base/text.h"
#include "base/vdr/vdr_packer.h"
#include "game/levels/board_storage_provider.h"
#include "serialization/records/progress.h"
#include "serialization/serializer.h"
#include "tools/make-levels/level_kinds.h"
#include "tools/make-levels/other_sizes.h"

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

// Returns the greater-than and less-than signs between neighbouring cells of the same box. Each cell has four
// characters. The third one is the sign to the cell's right, and the fourth one is the sign below it.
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

// Returns the digits of a kakuro level. Leaves out the first row and column, which only contain sums.
std::string InteriorOf(const Level& level) {
  std::string interior;
  for (int cell = Width; cell < Cells; ++cell)
    if (cell % Width > 0) interior += static_cast<char>('0' + level.solution[cell]);
  return interior;
}

// Numbers the region layouts of jigsaw boards. Boards with the same regions share one entry.
class PatternTable {
 public:
  // Returns the number that identifies this region layout. The board stores it instead of the regions
  // themselves.
  int Add(const std::string& areas) {
    return _numbers.try_emplace(areas, static_cast<int>(_numbers.size())).first->second;
  }
  std::string ToJson() const {
    std::map<int, std::vector<std::string>> table;
    for (const auto& [areas, number] : _numbers)
      for (int row = 0; row < Width; ++row) table[number].push_back(areas.substr(row * Width, Width));
    return core::ToJson(table);
  }

 private:
  std::map<std::string, int> _numbers;
};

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

// Reads all levels of one kind, such as killer. Leaves out difficulties that have no levels.
std::map<base::LevelDifficulty, std::vector<StoredBoard>> ReadShelf(const base::Path& levels,
                                                                    const make_levels::LevelKind& shelf,
                                                                    PatternTable& patterns) {
  std::map<base::LevelDifficulty, std::vector<StoredBoard>> boards;
  for (const auto& named : make_levels::Difficulties)
    for (const Level& level : make_levels::ReadCollection(levels, shelf, named).levels)
      boards[named.difficulty].push_back(ToBoard(level, shelf.mode, patterns));
  if (!shelf.hasOtherSizes) return boards;
  for (const auto& size : make_levels::OtherSizes)
    for (int id = 1; const auto& level : make_levels::ReadSized(levels, shelf, size))
      boards[size.difficulty.difficulty].push_back({id++, level.givens, level.solution});
  return boards;
}

[[noreturn]] void Refuse(const base::Path& file, const std::string& reason) {
  throw std::runtime_error(file.string() + ": " + reason);
}

std::string Read(const base::Path& file) {
  auto text = base::ReadText(file);
  if (!text) Refuse(file, "cannot be read");
  return *std::move(text);
}

void Write(const base::Path& file, std::string_view content) {
  if (!base::MakeFolder(file.parent_path()) || !base::WriteFileSafely(file, content))
    Refuse(file, "cannot be written");
}

void WritePack(const base::Path& file, GameMode mode, const std::vector<StoredBoard>& boards) {
  std::map<std::string, base::Bytes> resources;
  if (game::HasResourceForEachLevel(mode))
    for (const StoredBoard& board : boards) resources[std::to_string(board.Id)] = WriteLevel(mode, board);
  else
    resources[std::string(game::WholePackResource)] = WriteWholePack(mode, boards);
  std::string failure;
  if (!base::PackResources(resources, file, true, failure)) throw std::runtime_error(failure);
}

// Reads the fixed order in which the levels of one difficulty are played, as a list of ids. `count` is the
// number of levels. Throws an exception if an id is invalid or occurs twice.
std::vector<int> ReadOrder(const base::Path& file, int count) {
  std::istringstream words(Read(file));
  std::vector<int> order;
  std::set<int> seen;
  for (int id; words >> id; order.push_back(id)) {
    if (id < 1 || id > count) Refuse(file, base::Format("level {0} does not exist", id));
    if (!seen.insert(id).second) Refuse(file, base::Format("level {0} is listed twice", id));
  }
  if (!words.eof() || order.empty()) Refuse(file, "not a list of level ids");
  return order;
}

void PackOrders(const base::Path& levels, const base::Path& packs, LevelPacks::Index::mapped_type counts) {
  for (const game::LevelOrder order : {game::LevelOrder::Line1, game::LevelOrder::Line2})
    for (const base::LevelDifficulty difficulty : game::OrderedDifficulties) {
      if (counts[difficulty] == 0) continue;
      const base::Path file = LevelPacks::OrderFile(order, difficulty);
      const auto ids = ReadOrder((levels / file).replace_extension(".txt"), counts[difficulty]);
      Write(packs / file, base::AsText(serialization::Serialize(serialization::LevelOrderData{ids}).value()));
    }
}

void PackSettings(const base::Path& levels, const base::Path& packs) {
  const base::Path file = levels / LevelPacks::SettingsFile;
  const std::string text = Read(file);
  if (std::string fault; !game::ParseLevelSettings(text, fault)) Refuse(file, fault);
  Write(packs / LevelPacks::SettingsFile, core::Json::Parse(text)->ToText());
}
}  // namespace

void PackLevels(const base::Path& levels, const base::Path& packs) {
  LevelPacks::Index index;
  PatternTable patterns;
  for (const auto& shelf : make_levels::LevelKinds) {
    base::MakeFolder(packs / std::string(shelf.folder));
    for (const auto& [difficulty, boards] : ReadShelf(levels, shelf, patterns)) {
      const int count = static_cast<int>(boards.size());
      index[std::string(shelf.folder)][difficulty] = count;
      for (int first = 0; first < count; first += LevelPacks::SplitFactor)
        WritePack(
            packs / LevelPacks::PackFile(shelf.folder, difficulty, first / LevelPacks::SplitFactor),
            shelf.mode,
            {boards.begin() + first, boards.begin() + std::min(count, first + LevelPacks::SplitFactor)});
    }
  }
  Write(packs / LevelPacks::PatternsFile, patterns.ToJson());
  PackOrders(levels, packs, index["classic"]);
  PackSettings(levels, packs);
  // Write this file last, because the build considers the packs complete as soon as it exists.
  Write(packs / LevelPacks::IndexFile, core::ToJson(index));
}

}  // namespace pack_levels
