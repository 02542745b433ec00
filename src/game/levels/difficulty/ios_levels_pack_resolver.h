// Selects the set of levels on iOS. Players of our old iOS app keep their old levels until their saved games
// have been imported. Currently, GetLevelsPack() is unused, and all players have the new levels.
#pragma once

#include "game/levels/difficulty/level_data_utils.h"

namespace game {

struct ExtremeDbController {
  bool DisabledForMigration = false;  // the old app's database still exists
  bool Enabled() const { return !DisabledForMigration; }
};

class IosLevelsPackResolver {
 public:
  explicit IosLevelsPackResolver(LevelDataUtilsSerializationController& file) : _file(file) {}

  LevelsPack GetLevelsPack(const ExtremeDbController& extreme) const {
    return extreme.Enabled() ? LevelsPack::DefaultExtreme : _file.IosLevelPack();
  }
  void UseLevelPack(LevelsPack pack) { _file.SetIosLevelPack(pack); }

 private:
  LevelDataUtilsSerializationController& _file;
};

}  // namespace game
