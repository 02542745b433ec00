#include "game/levels/board_storage_provider.h"

#include "base/runtime.h"
#include "base/terms/game_modes.h"
#include "base/text.h"

namespace game {

using base::GameMode;
using base::LevelDifficulty;

namespace {
// Kakuro boards have no boxes, and their first row and column hold the clues.
struct Variant {
  GameMode mode;
  std::string_view collections;
};
constexpr Variant Variants[] = {{GameMode::Classic, "classic"},       {GameMode::Killer, "killer"},
                                {GameMode::Jigsaw, "jigsaw"},         {GameMode::Kakuro, "kakuro"},
                                {GameMode::MoreLess, "greater_less"}, {GameMode::EvenOdd, "even_odd"}};

LevelPacks::Index ReadIndex(const base::Path& file) {
  const auto text = base::ReadText(file);
  std::string failure = "there is none";
  auto index = text ? core::FromJson<LevelPacks::Index>(*text, &failure) : std::nullopt;
  if (!index) base::LogError("BoardStorageProvider", "unreadable index of the levels: " + failure);
  return index.value_or(LevelPacks::Index{});
}
}  // namespace

std::string LevelPacks::PackFile(std::string_view collections, LevelDifficulty difficulty, int pack) {
  return std::string(collections) + "/" + base::ToLower(base::NameOf(difficulty)) + "_" +
         std::to_string(pack) + ".vdr";
}

BoardStorageProvider::BoardStorageProvider(const base::Path& folder) : _folder(folder), _daily({}) {
  const LevelPacks::Index index = ReadIndex(folder / LevelPacks::IndexFile);
  for (const auto& [mode, collections] : Variants) _storages.emplace(mode, Open(index, collections, mode));
  _daily = Open(index, "daily", GameMode::Classic);
}

BoardStorage BoardStorageProvider::Open(const LevelPacks::Index& index, std::string_view collections,
                                        GameMode mode) const {
  std::vector<BoardCollectionSettings> settings;
  const auto found = index.find(std::string(collections));
  if (found == index.end()) return BoardStorage({});
  for (const auto& [difficulty, count] : found->second) {
    BoardCollectionSettings& made = settings.emplace_back();
    made.Mode = mode;
    made.Difficulty = difficulty;
    made.LevelsCount = count;
    made.SplitFactor = LevelPacks::SplitFactor;
    made.IsUsedSerializer = HasLevelsOfTheirOwn(mode);
    made.PatternsJson = _folder / LevelPacks::PatternsFile;
    for (int pack = 0; pack * LevelPacks::SplitFactor < count; ++pack)
      made.BoardDataFiles.push_back(_folder / LevelPacks::PackFile(collections, difficulty, pack));
  }
  return BoardStorage(std::move(settings));
}

BoardStorageProvider::Storages BoardStorageProvider::NormalGameStorage() {
  return {{GameMode::Classic, &_storages.at(GameMode::Classic)},
          {GameMode::Killer, &_storages.at(GameMode::Killer)}};
}

BoardStorageProvider::Storages BoardStorageProvider::DcGameStorage() {
  return {{GameMode::Classic, &_daily}};
}

BoardStorageProvider::Storages BoardStorageProvider::OtherVariants() {
  Storages others;
  for (auto& [mode, storage] : _storages)
    if (mode != GameMode::Classic && mode != GameMode::Killer) others.emplace(mode, &storage);
  return others;
}

std::vector<DifficultyOrderFile> BoardStorageProvider::GetLevelOrderFiles(LevelOrder order) const {
  std::vector<DifficultyOrderFile> files;
  if (order == LevelOrder::Default) return files;
  const std::string line = order == LevelOrder::Line2 ? "line2" : "line1";
  for (const LevelDifficulty difficulty : SupportedDifficulties) {
    const base::Path file = _folder / "order" / line / (base::ToLower(base::NameOf(difficulty)) + ".dat");
    if (base::FileExists(file)) files.push_back({difficulty, file});
  }
  return files;
}

}  // namespace game
