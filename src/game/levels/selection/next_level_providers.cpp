#include "game/levels/selection/next_level_providers.h"

#include <functional>

#include "base/runtime.h"
#include "base/text.h"
#include "core/reports/error_handler.h"
#include "game/levels/difficulty/level_data_utils.h"

namespace game {

using base::GameMode;
using base::GameType;
using base::LevelDifficulty;

namespace {
void ReportMissingDifficulty(GameType gameType, LevelDifficulty missingDifficulty,
                             LevelDifficulty easierDifficulty) {
  using core::HandleError;
  core::ErrorHandler::Send(
      {HandleError::ModuleType::game, HandleError::SourceType::config,
       HandleError::ReasonType::invalid_difficulty,
       base::Format("{0}: try to start level with missing difficulty {1} > {2}", base::NameOf(gameType),
                    base::NameOf(missingDifficulty), base::NameOf(easierDifficulty))});
}

// Calls `selectLevel` with `difficulty` and then with easier ones, until it returns a level.
template <class SelectLevel, class Report>
std::optional<LevelConfig> SelectLevelOrEasier(LevelDifficulty difficulty, SelectLevel selectLevel,
                                               Report reportMissing) {
  for (;;) {
    if (auto level = selectLevel(difficulty)) return level;
    const LevelDifficulty easierDifficulty = LevelDataUtils::GetPreviousDifficulty(difficulty);
    reportMissing(difficulty, easierDifficulty);
    if (easierDifficulty == difficulty) return {};
    difficulty = easierDifficulty;
  }
}
}  // namespace

std::optional<LevelConfig> INextLevelProvider::GetLevelConfig(GameMode mode, LevelDifficulty difficulty,
                                                              int levelId) const {
  return _levels.TryGetLevelData(mode, {.id = levelId, .difficulty = difficulty});
}

std::optional<LevelConfig> SequentialLevelProvider::GetNextLevel(GameType gameType, GameMode mode,
                                                                 LevelDifficulty difficulty) {
  const auto selectLevel = [&](LevelDifficulty wantedDifficulty) {
    return SelectNextLevel(mode, wantedDifficulty);
  };
  const auto reportMissing = [&](LevelDifficulty missingDifficulty, LevelDifficulty easierDifficulty) {
    if (gameType != GameType::LiveOps) return;
    base::Log(base::LogKind::Exception,
              base::Format("{0} -> {1}", base::NameOf(missingDifficulty), base::NameOf(easierDifficulty)),
              base::Format("{0}: try to start level with missing difficulty {1}", base::NameOf(gameType),
                           base::NameOf(missingDifficulty)));
    ReportMissingDifficulty(gameType, missingDifficulty, easierDifficulty);
  };
  return SelectLevelOrEasier(difficulty, selectLevel, reportMissing);
}

// Returns a reference to the stored id of the next level, initially `firstId`.
int& SequentialLevelProvider::NextId(GameMode mode, LevelDifficulty difficulty, int firstId) {
  if (!_nextIds) _nextIds = _store.GetValue<NextIds>(_saveKey);
  std::map<LevelDifficulty, int>& nextIdsOfMode = (*_nextIds)[mode];
  nextIdsOfMode.try_emplace(difficulty, firstId);
  return nextIdsOfMode[difficulty];
}

// Returns the next level, or the first one again if the next one is missing or damaged.
std::optional<LevelConfig> SequentialLevelProvider::SelectNextLevel(GameMode mode,
                                                                    LevelDifficulty difficulty) {
  const int firstId = _levels.GetFirstLevelId(mode, difficulty);
  const bool isAvailable = firstId >= 0 && _levels.GetAvailableDifficulties(mode).contains(difficulty);
  if (!isAvailable) return {};
  int& nextId = NextId(mode, difficulty, firstId);
  std::optional<LevelConfig> level = GetLevelConfig(mode, difficulty, nextId);
  if (!level && nextId != firstId) {
    nextId = firstId;
    level = GetLevelConfig(mode, difficulty, firstId);
  }
  if (!level) return {};
  ++nextId;
  _store.SetValue(_saveKey, *_nextIds);
  return level;
}

std::optional<LevelConfig> EventRandomLevelProvider::GetNextLevel(GameType gameType, GameMode mode,
                                                                  LevelDifficulty difficulty) {
  constexpr GameType IgnoredGameType = GameType::Default;  // `_excludedLevels` doesn't use it
  const auto availableDifficulties = _levels.GetAvailableDifficulties(mode);
  const auto selectLevel = [&](LevelDifficulty wantedDifficulty) -> std::optional<LevelConfig> {
    if (!availableDifficulties.contains(wantedDifficulty)) return std::nullopt;
    return _levels.TryGetLevelData(mode, wantedDifficulty, _excludedLevels, IgnoredGameType);
  };
  return SelectLevelOrEasier(difficulty, selectLevel, std::bind_front(ReportMissingDifficulty, gameType));
}

}  // namespace game
