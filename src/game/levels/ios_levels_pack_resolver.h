// Which set of levels an installation plays on the platform whose players keep theirs until the games of the
// earlier application have been taken over.
#pragma once

#include "game/levels/level_data_utils.h"

namespace game {

struct ExtremeDbController {
  bool DisabledForMigration = false;  // the earlier application's database is still there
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
