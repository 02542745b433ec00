// The difficulties that are available in this installation, and their order.
#pragma once

#include "game/levels/packs/level_settings.h"

namespace game {

class LevelDataUtilsSerializationController;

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
  LevelDataUtils(DifficultySettings settings, LevelsPack pack,
                 const LevelDataUtilsSerializationController& file)
      : DifficultySettings(std::move(settings)), _pack(pack), _file(file) {}

  LevelsPack GetLevelsPack() const { return _pack; }
  // Returns when the player first had levels of the difficulty Extreme, or 0 if they have never had any.
  std::int64_t ExtremeLevelUnixTimestamp() const;

  // The order is Easy, Medium, Hard, Expert, Evil, Extreme, Legend. If there is no previous difficulty,
  // returns Easy. If there is no next one, returns Legend. The old difficulties Fast and Giant have neither.
  static base::LevelDifficulty GetPreviousDifficulty(base::LevelDifficulty difficulty);
  static base::LevelDifficulty GetNextDifficulty(base::LevelDifficulty difficulty);

 private:
  LevelsPack _pack;
  const LevelDataUtilsSerializationController& _file;
};

}  // namespace game
