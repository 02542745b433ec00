// What everybody knows about the difficulties: which the installation has, and which is easier or harder than
// another.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "base/terms/game_terms.h"
#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
#include "serialization/records/progress.h"

namespace game {

// The set of levels that an installation plays. Old ones have Fast and Giant and nothing above Evil.
enum class LevelsPack {
  Undefined = 0,
  Old = 1,
  DefaultExtreme = 2,
  IosAbDiff5 = 10,
  IosAbDiff6 = 11,
  IosAbDiff7 = 12
};

// "level_data_utils.dat"
class LevelDataUtilsSerializationController {
 public:
  // The first time it takes over what earlier versions kept in the preferences.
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
  core::SaveFile<serialization::LevelDataUtilsData> _file;
};

class LevelDataUtils {
 public:
  // Each platform has its own. It is asked once, when the pack is first needed.
  using PackSource = std::function<LevelsPack()>;

  LevelDataUtils(LevelDataUtilsSerializationController& file, PackSource source)
      : _file(file), _source(std::move(source)) {}

  LevelsPack GetLevelsPack();
  std::int64_t ExtremeLevelUnixTimestamp() const { return _file.ExtremeLevelsEnableFrom(); }

  static base::LevelDifficulty GetPreviousDifficulty(base::LevelDifficulty difficulty);  // of Easy: Easy
  static base::LevelDifficulty GetNextDifficulty(base::LevelDifficulty difficulty);      // of Legend: Legend

  // As the levels that come with the game lay them down.
  base::LevelDifficulty ClassicDefaultDifficulty = base::LevelDifficulty::Medium;
  base::LevelDifficulty KillerDefaultDifficulty = base::LevelDifficulty::Medium;
  std::vector<base::LevelDifficulty> SupportedDifficulties;   // from the easiest on
  std::map<base::LevelDifficulty, int> UnlockDifficultyData;  // games to win before; missing: none

 private:
  LevelDataUtilsSerializationController& _file;
  PackSource _source;
  std::optional<LevelsPack> _pack;
};

}  // namespace game
