// Reads from the remote configuration whether difficulties are locked, and how many wins unlock each one.
#pragma once

#include <map>

#include "base/terms/game_terms.h"
#include "core/settings/config_controller.h"

namespace unlock {

// How many wins at the next lower difficulty unlock each difficulty. Those that aren't in this map need no
// wins.
using UnlockDifficultyData = std::map<base::LevelDifficulty, int>;

struct UnlockDifficultyConfig {
  // Missing values are taken from `defaults`. If any value is invalid, ignores the whole remote
  // configuration.
  static UnlockDifficultyConfig Read(const core::IConfigController& remoteConfig,
                                     const UnlockDifficultyData& defaults);

  int GamesNeeded(base::LevelDifficulty difficulty) const;

  int Enabled = 0;
  int Style = 0;  // validated, but not used
  int OpenMediumLvl = 0;
  int OpenHardLvl = 0;
  int OpenExpertLvl = 0;
  int OpenEvilLvl = 0;
  int OpenExtremeLvl = 0;
  int OpenLegendLvl = 0;  // not validated
};

}  // namespace unlock
