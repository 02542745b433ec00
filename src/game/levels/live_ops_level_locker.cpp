#include "game/levels/live_ops_level_locker.h"

#include <algorithm>

namespace game {
namespace {
constexpr std::string_view SaveKeyLevelsLocked = "liveopsLevelProviderLevelsLocked";

struct LockedLevel {
  base::GameMode Mode = base::GameMode::Classic;
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
  int EventLevelId = 0;
  int LevelId = 0;
};

struct LiveOpsLockedLevelInfo {
  std::map<int, std::vector<LockedLevel>> ByEvent;
};
}  // namespace
}  // namespace game

template <>
struct core::JsonRecord<game::LockedLevel> {
  using Level = game::LockedLevel;
  static constexpr std::tuple Fields{
      JsonField{"Mode", &Level::Mode}, JsonField{"Difficulty", &Level::Difficulty},
      JsonField{"EventLevelId", &Level::EventLevelId}, JsonField{"LevelId", &Level::LevelId}};
};

template <>
struct core::JsonRecord<game::LiveOpsLockedLevelInfo> {
  static constexpr std::tuple Fields{JsonField{"_lockedLevelInfo", &game::LiveOpsLockedLevelInfo::ByEvent}};
};

namespace game {

std::optional<LevelConfig> LiveOpsLevelLocker::TryGetLockedLevel(int eventId, int eventLevelId) const {
  const std::vector<LockedLevel> levels =
      _store.GetValue<LiveOpsLockedLevelInfo>(SaveKeyLevelsLocked).ByEvent[eventId];
  const auto level = std::ranges::find(levels, eventLevelId, &LockedLevel::EventLevelId);
  if (level == levels.end()) return std::nullopt;
  return _levels.TryGetLevelData(level->Mode, {.id = level->LevelId, .difficulty = level->Difficulty});
}

void LiveOpsLevelLocker::LockLevel(int eventId, int eventLevelId, const LevelConfig& config) {
  std::vector<LockedLevel> levels =
      _store.GetValue<LiveOpsLockedLevelInfo>(SaveKeyLevelsLocked).ByEvent[eventId];
  const LockedLevel lockedLevel{config.Mode, config.Difficulty, eventLevelId, config.LevelId};
  const auto existing = std::ranges::find(levels, eventLevelId, &LockedLevel::EventLevelId);
  if (existing == levels.end())
    levels.push_back(lockedLevel);
  else
    *existing = lockedLevel;
  _store.SetValue(SaveKeyLevelsLocked, LiveOpsLockedLevelInfo{{{eventId, std::move(levels)}}});
}

}  // namespace game
