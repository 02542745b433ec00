// "ex.dat": the levels that live events have already used, so that players don't get them again too soon.
#pragma once

#include "serialization/record.h"

namespace game {

struct EventExcludeData {
  std::map<int, std::vector<int>> Levels;  // by LevelDifficulty, in order of use
  std::int64_t StartTime = 0;              // Unix time when this entry was created

  bool operator==(const EventExcludeData&) const = default;
};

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
