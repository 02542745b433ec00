// Selects the set of levels for players of our old iOS app. They get the old levels until their saved games
// have been imported, and then the new ones. Currently, nothing calls GetLevelsPack(), so all players get the
// new levels at once.
#pragma once

#include "game/levels/difficulty/level_data_utils_data.h"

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
