// Stores which levels each live event has already used, so that they aren't repeated too soon. The data is
// deleted 30 days after the event was first played.
#pragma once

#include "core/saves/save_file.h"
#include "game/levels/saves/save_managers.h"
#include "serialization/record.h"

namespace game {

struct EventExcludeData {
  std::map<int, std::vector<int>> Levels;  // by LevelDifficulty, in order of use
  std::int64_t StartTime = 0;              // Unix time when this entry was created

  bool operator==(const EventExcludeData&) const = default;
};

// "ex.dat": the levels that live events have already used, so that players don't get them again too soon.
struct EventsExcludeLevelsData {
  std::map<int, EventExcludeData> Events;  // by event id

  bool operator==(const EventsExcludeLevelsData&) const = default;
};

}  // namespace game

template <>
struct serialization::Record<game::EventExcludeData> {
  using Data = game::EventExcludeData;
  static constexpr RecordInfo Info{.name = "EventExcludeData", .classId = 81};
  static constexpr std::tuple Fields{Field{1, &Data::Levels, FieldRule::List}, Field{2, &Data::StartTime}};
};

template <>
struct serialization::Record<game::EventsExcludeLevelsData> {
  using Data = game::EventsExcludeLevelsData;
  static constexpr RecordInfo Info{.name = "EventsExcludeLevelsData", .classId = 80, .payloadType = 8};
  static constexpr std::tuple Fields{Field{1, &Data::Events}};
};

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
