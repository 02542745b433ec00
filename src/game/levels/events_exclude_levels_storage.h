// Which levels each timed event has dealt, so that none comes twice within an event. Events are forgotten
// after 30 days.
#pragma once

#include "core/saves/save_file.h"
#include "game/levels/save_managers.h"
#include "serialization/records/events_exclude.h"

namespace game {

class EventsExcludeLevelsStorage final : public IExcludedLevelSaveManager {
 public:
  explicit EventsExcludeLevelsStorage(base::Path file);

  // Whose levels everything below is about. Mode and type of game don't matter within an event.
  void SetEventId(int eventId) { _eventId = eventId; }

  std::vector<int> GetExcludedLevels(base::GameMode mode, base::LevelDifficulty difficulty,
                                     base::GameType gameType) override;
  void AddExcludedLevel(const LevelConfig& config, base::GameType gameType) override;
  void ResetExcludedLevels(base::GameMode mode, base::LevelDifficulty difficulty,
                           base::GameType gameType) override;

 private:
  serialization::EventExcludeData& Event();

  core::SaveFile<serialization::EventsExcludeLevelsData> _file;
  int _eventId = 0;
};

}  // namespace game
