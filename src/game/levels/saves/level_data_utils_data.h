// "level_data_utils.dat": data about the set of levels. `IosLevelPack` is currently unused, because all
// players have the same levels.
#pragma once

#include "serialization/record.h"

namespace game {

struct LevelDataUtilsData {
  int IosLevelPack = 0;  // game::LevelsPack; new players start with 1
  // The Unix time when the extreme levels became available, or 0 if they aren't available yet.
  std::int64_t ExtremeLevelsEnableFrom = 0;
  int DatabaseInfoEventState = 0;  // the LevelsPack that was last reported to analytics; 0 if none
  bool IsMigrated = false;

  bool operator==(const LevelDataUtilsData&) const = default;
};

}  // namespace game

template <>
struct serialization::Record<game::LevelDataUtilsData> {
  using Data = game::LevelDataUtilsData;
  static constexpr RecordInfo Info{.name = "LevelDataUtilsData", .classId = 250, .payloadType = 25};
  static constexpr std::tuple Fields{Field{1, &Data::IosLevelPack}, Field{2, &Data::ExtremeLevelsEnableFrom},
                                     Field{3, &Data::DatabaseInfoEventState}, Field{4, &Data::IsMigrated}};
};
