// Stores which set of levels was last reported to analytics, and when the player first had levels of the
// difficulty Extreme.
#pragma once

#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
#include "game/levels/difficulty/level_data_utils.h"
#include "serialization/record.h"

namespace game {

// "level_data_utils.dat". `IosLevelPack` is currently unused, because all players have the same levels.
struct LevelDataUtilsData {
  int IosLevelPack = 0;                      // LevelsPack; new players start with 1
  std::int64_t ExtremeLevelsEnableFrom = 0;  // Unix time; 0 if the player has never had extreme levels
  int DatabaseInfoEventState = 0;            // the LevelsPack that was last reported to analytics; 0 if none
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

namespace game {

class LevelDataUtilsSerializationController {
 public:
  // If the file doesn't exist yet, imports the values that earlier versions stored in the preferences.
  LevelDataUtilsSerializationController(base::Path file, const core::IDataProvider& store);

  // Call this at startup with the current set of levels. Reports it to analytics if it has changed. If it is
  // the first one with extreme levels, stores the current time as `ExtremeLevelsEnableFrom`.
  void RecordLevelsPack(LevelsPack pack);

  LevelsPack IosLevelPack() const { return static_cast<LevelsPack>(_file.Get().IosLevelPack); }
  void SetIosLevelPack(LevelsPack pack);
  std::int64_t ExtremeLevelsEnableFrom() const { return _file.Get().ExtremeLevelsEnableFrom; }
  void SetExtremeLevelsEnableFrom(std::int64_t unixSeconds);
  LevelsPack DatabaseInfoEventState() const {
    return static_cast<LevelsPack>(_file.Get().DatabaseInfoEventState);
  }
  void SetDatabaseInfoEventState(LevelsPack pack);

 private:
  core::SaveFile<LevelDataUtilsData> _file;
};

}  // namespace game
