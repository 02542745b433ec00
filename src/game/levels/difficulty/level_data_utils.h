// The difficulties that are available in this installation, and their order.
#pragma once

#include "game/levels/packs/level_settings.h"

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

class LevelDataUtils : public DifficultySettings {
 public:
  LevelDataUtils(DifficultySettings settings, LevelsPack pack, std::int64_t extremeLevelUnixTimestamp)
      : DifficultySettings(std::move(settings)),
        _pack(pack),
        _extremeLevelUnixTimestamp(extremeLevelUnixTimestamp) {}

  LevelsPack GetLevelsPack() const { return _pack; }
  // Returns when the player first had levels of the difficulty Extreme, or 0 if they have never had any.
  std::int64_t ExtremeLevelUnixTimestamp() const { return _extremeLevelUnixTimestamp; }

  // The order is Easy, Medium, Hard, Expert, Evil, Extreme, Legend. If there is no previous difficulty,
  // returns Easy. If there is no next one, returns Legend. The old difficulties Fast and Giant have neither.
  static base::LevelDifficulty GetPreviousDifficulty(base::LevelDifficulty difficulty);
  static base::LevelDifficulty GetNextDifficulty(base::LevelDifficulty difficulty);

 private:
  LevelsPack _pack;
  std::int64_t _extremeLevelUnixTimestamp;
};

}  // namespace game
