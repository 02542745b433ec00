#include "game/levels/board_collection.h"

#include <algorithm>

#include "base/runtime.h"
#include "base/vdr/single_resource_vdr_package_parser.h"
#include "base/vdr/vdr_package_parser.h"

namespace game {

using base::GameMode;

int GetRandomWithExclude(int from, int toExclusive, std::span<const int> exclude) {
  std::vector<int> candidates;
  const std::set<int> excluded(exclude.begin(), exclude.end());
  for (int id = from; id < toExclusive; ++id)
    if (!excluded.contains(id)) candidates.push_back(id);
  return base::Runtime::Current().random.Choose(candidates, -1);
}

std::optional<LevelConfig> BoardCollection::TryGetLevel(const LevelProperties& properties) {
  const int id = properties.id.value_or(1);
  if (_settings.IsUsedSerializer || properties.id) {
    const auto pack = FindPack(id);
    if (!pack) return {};
    if (_settings.IsUsedSerializer) {
      const auto board = LoadLevelFromPack(*pack, id);
      return board ? GetLevelConfig(*board) : std::nullopt;
    }
    LoadLevelPack(*pack);
  }
  const bool isGraded = _settings.Mode == GameMode::Jigsaw && properties.difficultyFactor;
  const auto found = std::ranges::find_if(_data, [&](const StoredBoard& board) {
    return (!properties.id || board.Id == id) &&
           (!isGraded || board.Difficulty == *properties.difficultyFactor);
  });
  return found == _data.end() ? std::nullopt : GetLevelConfig(*found);
}

std::optional<DealtLevel> BoardCollection::TryGetLevelFilteredOrAny(std::span<const int> exclude) {
  if (auto config = SelectRandomLevel(exclude)) return DealtLevel{*std::move(config), false};
  if (auto config = SelectRandomLevel({})) return DealtLevel{*std::move(config), true};
  return {};
}

std::optional<LevelConfig> BoardCollection::SelectRandomLevel(std::span<const int> exclude) {
  for (;;) {
    std::vector<int> passedOver(exclude.begin(), exclude.end());
    passedOver.insert(passedOver.end(), _damaged.begin(), _damaged.end());
    const int id =
        GetRandomWithExclude(_settings.StartIndex, _settings.StartIndex + _settings.LevelsCount, passedOver);
    if (id < 0) return {};
    if (auto config = TryGetLevel({.id = id})) return config;
    _damaged.insert(id);
  }
}

std::optional<int> BoardCollection::FindPack(int id) const {
  if (id < _settings.StartIndex || id >= _settings.StartIndex + _settings.LevelsCount) return {};
  const int pack = (id - _settings.StartIndex) / std::max(_settings.SplitFactor, 1);
  if (pack < std::ssize(_settings.BoardDataFiles)) return pack;
  base::LogError("BoardCollection.FindPack", "no pack for level " + std::to_string(id));
  return {};
}

std::optional<StoredBoard> BoardCollection::LoadLevelFromPack(int pack, int id) {
  const base::Path& file = _settings.BoardDataFiles[pack];
  base::SingleResourceVdrPackageParser parser;
  if (parser.Initialize(file, std::to_string(id)) && parser.TryGetResourceBytes())
    return ReadLevel(_settings.Mode, *parser.TryGetResourceBytes());
  // If the pack can be opened, only this level is missing. Otherwise, the whole pack is damaged.
  if (parser.Initialize(file, WholePackResource))
    base::LogError("BoardCollection", "no level " + std::to_string(id) + " in " + file.filename().string());
  else
    GiveUpPack(pack);
  return {};
}

void BoardCollection::GiveUpPack(int pack) {
  base::LogError("BoardCollection", "unreadable pack " + _settings.BoardDataFiles[pack].filename().string());
  const int first = _settings.StartIndex + pack * _settings.SplitFactor;
  for (int id = first; id < first + _settings.SplitFactor; ++id) _damaged.insert(id);
}

// Reads each pack only once, even if it doesn't contain the requested level.
void BoardCollection::LoadLevelPack(int pack) {
  if (!_loadedPacks.insert(pack).second) return;
  base::VDRPackageParser parser;
  const auto bytes = parser.Initialize(_settings.BoardDataFiles[pack])
                         ? parser.ResourceBytes(WholePackResource)
                         : std::nullopt;
  const auto boards = bytes ? ReadWholePack(_settings.Mode, *bytes) : std::nullopt;
  if (!boards) return GiveUpPack(pack);
  for (const StoredBoard& board : *boards)
    if (_settings.Mode != GameMode::Jigsaw || HasFactor(board.Difficulty)) _data.push_back(board);
  if (_settings.Mode == GameMode::Jigsaw && _patterns.empty())
    _patterns = ParsePatterns(base::ReadText(_settings.PatternsJson).value_or(""));
}

std::optional<LevelConfig> BoardCollection::GetLevelConfig(const StoredBoard& board) const {
  LevelConfig config;
  config.Mode = _settings.Mode;
  config.Difficulty = _settings.Difficulty;
  config.Width = _settings.Width;
  config.Height = _settings.Height;
  config.MaxNumber = _settings.MaxNumber;
  if (HasBoxes(config.Mode)) {
    config.NonetWidth = _settings.NonetWidth;
    config.NonetHeight = _settings.NonetHeight;
  }
  return FillLevelConfig(board, _patterns, config) ? std::optional(std::move(config)) : std::nullopt;
}

}  // namespace game
