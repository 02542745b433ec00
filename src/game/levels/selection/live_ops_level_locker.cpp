#include "game/levels/selection/live_ops_level_locker.h"

#include <algorithm>

namespace game {
namespace {
constexpr std::string_view SaveKeyLevelsLocked = "liveopsLevelProviderLevelsLocked";

struct StoredPuzzle {
  base::GameMode Mode = base::GameMode::Classic;
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
  int EventLevelId = 0;
  int LevelId = 0;
};

struct LiveOpsLockedLevelInfo {
  std::map<int, std::vector<StoredPuzzle>> ByEvent;
};
}  // namespace
}  // namespace game

template <>
struct core::JsonRecord<game::StoredPuzzle> {
  using Level = game::StoredPuzzle;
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
  const std::vector<StoredPuzzle> puzzles =
      _store.GetValue<LiveOpsLockedLevelInfo>(SaveKeyLevelsLocked).ByEvent[eventId];
  const auto puzzle = std::ranges::find(puzzles, eventLevelId, &StoredPuzzle::EventLevelId);
  if (puzzle == puzzles.end()) return std::nullopt;
  return _levels.TryGetLevelData(puzzle->Mode, {.id = puzzle->LevelId, .difficulty = puzzle->Difficulty});
}

void LiveOpsLevelLocker::LockLevel(int eventId, int eventLevelId, const LevelConfig& config) {
  auto storedPuzzles = _store.GetValue<LiveOpsLockedLevelInfo>(SaveKeyLevelsLocked);
  const auto isOtherEvent = [&](const auto& event) { return event.first != eventId; };
  std::erase_if(storedPuzzles.ByEvent, isOtherEvent);

  std::vector<StoredPuzzle>& puzzles = storedPuzzles.ByEvent[eventId];
  const StoredPuzzle newPuzzle{.Mode = config.Mode,
                               .Difficulty = config.Difficulty,
                               .EventLevelId = eventLevelId,
                               .LevelId = config.LevelId};
  const auto oldPuzzle = std::ranges::find(puzzles, eventLevelId, &StoredPuzzle::EventLevelId);
  if (oldPuzzle == puzzles.end())
    puzzles.push_back(newPuzzle);
  else
    *oldPuzzle = newPuzzle;
  _store.SetValue(SaveKeyLevelsLocked, storedPuzzles);
}

}  // namespace game
