#include "game/levels/selection/events_exclude_levels_storage.h"

#include <algorithm>

#include "base/runtime.h"
#include "base/time_utils.h"

namespace game {

using base::GameMode;
using base::GameType;
using base::LevelDifficulty;

namespace {
constexpr std::int64_t ExpirationTimeInSeconds = 30 * 24 * 60 * 60;

std::int64_t Now() {
  return base::ToUnixTimestamp(base::Runtime::Current().clock->UtcNow());
}
}  // namespace

EventsExcludeLevelsStorage::EventsExcludeLevelsStorage(base::Path file) : _file(std::move(file)) {
  const auto isExpired = [now = Now()](const auto& event) {
    return event.second.StartTime + ExpirationTimeInSeconds < now;
  };
  const auto removedCount = std::erase_if(_file.EditWithoutSaving().Events, isExpired);
  if (removedCount > 0) _file.Save();
}

EventExcludeData& EventsExcludeLevelsStorage::FindOrAddEvent() {
  const auto [event, isNew] = _file.EditWithoutSaving().Events.try_emplace(_eventId);
  if (isNew) event->second.StartTime = Now();
  return event->second;
}

std::vector<int> EventsExcludeLevelsStorage::GetExcludedLevels(GameMode, LevelDifficulty difficulty,
                                                               GameType) {
  const auto& levels = FindOrAddEvent().Levels;
  const auto levelsOfDifficulty = levels.find(static_cast<int>(difficulty));
  return levelsOfDifficulty == levels.end() ? std::vector<int>{} : levelsOfDifficulty->second;
}

void EventsExcludeLevelsStorage::AddExcludedLevel(const LevelConfig& config, GameType) {
  std::vector<int>& levels = FindOrAddEvent().Levels[static_cast<int>(config.Difficulty)];
  if (std::ranges::find(levels, config.LevelId) != levels.end()) return;
  levels.push_back(config.LevelId);
  _file.Save();
}

void EventsExcludeLevelsStorage::ResetExcludedLevels(GameMode, LevelDifficulty difficulty, GameType) {
  const auto levelsOfDifficulty = FindOrAddEvent().Levels.find(static_cast<int>(difficulty));
  if (levelsOfDifficulty == FindOrAddEvent().Levels.end()) return;
  levelsOfDifficulty->second.clear();
  _file.Save();
}

}  // namespace game
