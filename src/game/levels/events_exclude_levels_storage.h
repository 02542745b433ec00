// Stores which levels each live event has already used, so that they aren't repeated too soon. The data is
// deleted 30 days after the event was first played.
#pragma once

#include "core/saves/save_file.h"
#include "game/levels/save_managers.h"
#include "game/levels/selection/events_exclude_data.h"

namespace game {

class EventsExcludeLevelsStorage final : public IExcludedLevelSaveManager {
 public:
  explicit EventsExcludeLevelsStorage(base::Path file);

  // Selects the event for the functions below. They ignore the game mode and the game type.
  void SetEventId(int eventId) { _eventId = eventId; }

  std::vector<int> GetExcludedLevels(base::GameMode mode, base::LevelDifficulty difficulty,
                                     base::GameType gameType) override;
  void AddExcludedLevel(const LevelConfig& config, base::GameType gameType) override;
  void ResetExcludedLevels(base::GameMode mode, base::LevelDifficulty difficulty,
                           base::GameType gameType) override;

 private:
  EventExcludeData& FindOrAddEvent();

  core::SaveFile<EventsExcludeLevelsData> _file;
  int _eventId = 0;
};

}  // namespace game
