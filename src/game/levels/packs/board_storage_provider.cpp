#include "game/levels/packs/board_storage_provider.h"

#include "base/runtime.h"
#include "base/text.h"

namespace game {

using base::GameMode;
using base::LevelDifficulty;

namespace {
constexpr std::pair<std::string_view, GameMode> Collections[] = {
    {"classic", GameMode::Classic}, {"killer", GameMode::Killer}, {"daily", GameMode::Classic},
    {"jigsaw", GameMode::Jigsaw},   {"kakuro", GameMode::Kakuro}, {"greater_less", GameMode::MoreLess},
    {"even_odd", GameMode::EvenOdd}};

// The "Fast" difficulty has boards of 6 × 6 cells, and "Giant" has 16 × 16 cells.
void SetBoardSize(BoardCollectionSettings& collection) {
  const bool isFast = collection.Difficulty == LevelDifficulty::Fast;
  if (!isFast && collection.Difficulty != LevelDifficulty::Giant) return;
  collection.NonetWidth = isFast ? 3 : 4;
  collection.NonetHeight = isFast ? 2 : 4;
  collection.Width = collection.Height = collection.MaxNumber =
      collection.NonetWidth * collection.NonetHeight;
}

LevelPacks::Index ReadIndex(const base::Path& file) {
  const auto text = base::ReadText(file);
  std::string error = "the file can't be read";
  auto index = text ? core::FromJson<LevelPacks::Index>(*text, &error) : std::nullopt;
  if (!index) base::LogError("BoardStorageProvider", "invalid level index: " + error);
  return index.value_or(LevelPacks::Index{});
}

LevelSettings ReadSettings(const base::Path& file) {
  std::string error;
  auto settings = ParseLevelSettings(base::ReadText(file).value_or(""), error);
  if (!settings) base::LogError("BoardStorageProvider", "invalid level settings: " + error);
  return std::move(settings).value_or(LevelSettings{});
}
}  // namespace

std::string LevelPacks::PackFile(std::string_view collectionName, LevelDifficulty difficulty, int pack) {
  return std::string(collectionName) + "/" + base::ToLower(base::NameOf(difficulty)) + "_" +
         std::to_string(pack) + ".vdr";
}

base::Path LevelPacks::OrderFile(LevelOrder order, LevelDifficulty difficulty) {
  return base::Format("order/line{0}/{1}.dat", static_cast<int>(order),
                      base::ToLower(base::NameOf(difficulty)));
}

BoardStorageProvider::BoardStorageProvider(const base::Path& folder)
    : _folder(folder), _settings(ReadSettings(folder / LevelPacks::SettingsFile)) {
  const LevelPacks::Index index = ReadIndex(folder / LevelPacks::IndexFile);
  for (const auto& [name, mode] : Collections) _storages.emplace(name, CreateStorage(index, name, mode));
}

BoardStorage BoardStorageProvider::CreateStorage(const LevelPacks::Index& index,
                                                 std::string_view collectionName, GameMode mode) const {
  std::vector<BoardCollectionSettings> settings;
  const auto levelCounts = index.find(std::string(collectionName));
  if (levelCounts == index.end()) return BoardStorage({});
  for (const auto& [difficulty, levelCount] : levelCounts->second) {
    BoardCollectionSettings& collection = settings.emplace_back();
    collection.Mode = mode;
    collection.Difficulty = difficulty;
    SetBoardSize(collection);
    collection.LevelsCount = levelCount;
    collection.SplitFactor = LevelPacks::SplitFactor;
    collection.PatternsJson = _folder / LevelPacks::PatternsFile;
    collection.BoardDataFiles = ListPackFiles(collectionName, difficulty, levelCount);
  }
  return BoardStorage(std::move(settings));
}

std::vector<base::Path> BoardStorageProvider::ListPackFiles(std::string_view collectionName,
                                                            LevelDifficulty difficulty,
                                                            int levelCount) const {
  constexpr int LevelsPerPack = LevelPacks::SplitFactor;
  std::vector<base::Path> files;
  for (int pack = 0; pack * LevelsPerPack < levelCount; ++pack)
    files.push_back(_folder / LevelPacks::PackFile(collectionName, difficulty, pack));
  return files;
}

BoardStorageProvider::Storages BoardStorageProvider::NormalGameStorage() {
  return {{GameMode::Classic, &_storages.at("classic")}, {GameMode::Killer, &_storages.at("killer")}};
}

BoardStorageProvider::Storages BoardStorageProvider::DcGameStorage() {
  return {{GameMode::Classic, &_storages.at("daily")}};
}

BoardStorageProvider::Storages BoardStorageProvider::DeveloperLevels() {
  return {{GameMode::Jigsaw, &_storages.at("jigsaw")},
          {GameMode::Kakuro, &_storages.at("kakuro")},
          {GameMode::MoreLess, &_storages.at("greater_less")},
          {GameMode::EvenOdd, &_storages.at("even_odd")}};
}

std::vector<DifficultyOrderFile> BoardStorageProvider::GetLevelOrderFiles(LevelOrder order) const {
  std::vector<DifficultyOrderFile> files;
  if (order == LevelOrder::Default) return files;
  for (const LevelDifficulty difficulty : OrderedDifficulties)
    files.push_back({difficulty, _folder / LevelPacks::OrderFile(order, difficulty)});
  return files;
}

}  // namespace game
