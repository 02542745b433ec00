#include "game/levels/next_level_providers.h"

#include "base/runtime.h"
#include "base/text.h"
#include "core/reports/error_handler.h"
#include "game/levels/level_data_utils.h"

namespace game {

using base::GameMode;
using base::GameType;
using base::LevelDifficulty;

namespace {
void ReportMissing(GameType gameType, LevelDifficulty missing, LevelDifficulty easier) {
  using core::HandleError;
  core::ErrorHandler::Send(
      {HandleError::ModuleType::game, HandleError::SourceType::config,
       HandleError::ReasonType::invalid_difficulty,
       base::Format("{0}: try to start level with missing difficulty {1} > {2}", base::NameOf(gameType),
                    base::NameOf(missing), base::NameOf(easier))});
}

// Calls `take` with `difficulty` and then with each easier difficulty, until it returns a level. Returns
// std::nullopt if there isn't even an easy level.
template <class Take, class Report>
std::optional<LevelConfig> TakeOrEasier(LevelDifficulty difficulty, Take take, Report report) {
  for (;;) {
    if (auto level = take(difficulty)) return level;
    const LevelDifficulty easier = LevelDataUtils::GetPreviousDifficulty(difficulty);
    report(difficulty, easier);
    if (easier == difficulty) return {};
    difficulty = easier;
  }
}
}  // namespace

std::optional<LevelConfig> SequentialLevelProvider::GetNextLevel(GameType gameType, GameMode mode,
                                                                 LevelDifficulty difficulty) {
  return TakeOrEasier(
      difficulty, [&](LevelDifficulty wanted) { return TakeNext(mode, wanted); },
      [&](LevelDifficulty missing, LevelDifficulty easier) {
        if (gameType != GameType::LiveOps) return;
        base::Log(base::LogKind::Exception,
                  base::Format("{0} -> {1}", base::NameOf(missing), base::NameOf(easier)),
                  base::Format("{0}: try to start level with missing difficulty {1}", base::NameOf(gameType),
                               base::NameOf(missing)));
        ReportMissing(gameType, missing, easier);
      });
}

// Returns the level with the next id. If this level is missing or damaged, starts again with the first one.
std::optional<LevelConfig> SequentialLevelProvider::TakeNext(GameMode mode, LevelDifficulty difficulty) {
  const int first = Levels().GetFirstLevelId(mode, difficulty);
  if (first < 0 || !Levels().GetAvailableDifficulties(mode).contains(difficulty)) return {};
  if (!_nextIds) _nextIds = _store.GetValue<NextIds>(_saveKey);
  int& next = (*_nextIds)[mode].try_emplace(difficulty, first).first->second;
  auto level = GetLevelConfig(mode, difficulty, next);
  if (!level && next != first) level = GetLevelConfig(mode, difficulty, next = first);
  if (!level) return {};
  ++next;
  _store.SetValue(_saveKey, *_nextIds);
  return level;
}

std::optional<LevelConfig> SequentialLevelProvider::GetLevelConfig(GameMode mode, LevelDifficulty difficulty,
                                                                   int levelId) {
  return Levels().TryGetLevelData(mode, {.id = levelId, .difficulty = difficulty});
}

std::optional<LevelConfig> EventRandomLevelProvider::GetNextLevel(GameType gameType, GameMode mode,
                                                                  LevelDifficulty difficulty) {
  const auto available = Levels().GetAvailableDifficulties(mode);
  return TakeOrEasier(
      difficulty,
      [&](LevelDifficulty wanted) {
        return available.contains(wanted)
                   ? Levels().TryGetLevelData(mode, wanted, _excluded, GameType::Default)
                   : std::nullopt;
      },
      [&](LevelDifficulty missing, LevelDifficulty easier) { ReportMissing(gameType, missing, easier); });
}

std::optional<LevelConfig> EventRandomLevelProvider::GetLevelConfig(GameMode mode, LevelDifficulty difficulty,
                                                                    int levelId) {
  return Levels().TryGetLevelData(mode, {.id = levelId, .difficulty = difficulty});
}

}  // namespace game
