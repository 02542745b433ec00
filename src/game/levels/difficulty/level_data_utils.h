// The difficulties that are available in this installation, and their order.
#pragma once

#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
#include "game/levels/packs/level_settings.h"
#include "serialization/record.h"

namespace game {

// "level_data_utils.dat": data about the set of levels. `IosLevelPack` is currently unused, because all
// players have the same levels.
struct LevelDataUtilsData {
  int IosLevelPack = 0;  // LevelsPack; new players start with 1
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

namespace game {

// The sets of levels. Each installation uses one. `Old` has the difficulties Fast and Giant, but nothing
// harder than Evil.
enum class LevelsPack {
  Undefined = 0,
  Old = 1,
  DefaultExtreme = 2,
  IosAbDiff5 = 10,
  IosAbDiff6 = 11,
  IosAbDiff7 = 12
};

// Stores the set of levels for players of our old iOS app, the set that was last reported to analytics, and
// when the "Extreme" levels became available.
class LevelDataUtilsSerializationController {
 public:
  // If the file doesn't exist yet, imports the values that earlier versions stored in the preferences.
  LevelDataUtilsSerializationController(base::Path file, const core::IDataProvider& store);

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

// Reports the set of levels to analytics if it has changed. If it is the first one with "Extreme" levels,
// stores the current time as their start.
void RecordLevelsPack(LevelsPack pack, LevelDataUtilsSerializationController& file);

class LevelDataUtils : public DifficultySettings {
 public:
  LevelDataUtils(DifficultySettings settings, LevelsPack pack,
                 const LevelDataUtilsSerializationController& file)
      : DifficultySettings(std::move(settings)), _pack(pack), _file(file) {}

  LevelsPack GetLevelsPack() const { return _pack; }
  std::int64_t ExtremeLevelUnixTimestamp() const { return _file.ExtremeLevelsEnableFrom(); }

  // The order is Easy, Medium, Hard, Expert, Evil, Extreme, Legend. At its ends, and for the old difficulties
  // Fast and Giant, these functions return Easy and Legend.
  static base::LevelDifficulty GetPreviousDifficulty(base::LevelDifficulty difficulty);
  static base::LevelDifficulty GetNextDifficulty(base::LevelDifficulty difficulty);

 private:
  LevelsPack _pack;
  const LevelDataUtilsSerializationController& _file;
};

}  // namespace game
