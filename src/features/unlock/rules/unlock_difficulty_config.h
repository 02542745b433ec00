// The remote record "difficulty_unlock": whether difficulties are locked, and how many wins open each.
#pragma once

#include <map>

#include "base/terms/game_terms.h"
#include "core/settings/config_controller.h"

namespace unlock {

// Wins at the difficulty below; one that is missing needs none.
using UnlockDifficultyData = std::map<base::LevelDifficulty, int>;

struct UnlockDifficultyConfig {
  // What the remote record leaves out is as in `defaults`. An invalid one is reported and counts as missing.
  static UnlockDifficultyConfig Read(const core::IConfigController& remote,
                                     const UnlockDifficultyData& defaults);

  int GamesNeeded(base::LevelDifficulty difficulty) const;

  int Enabled = 0;
  int Style = 0;  // only validated
  int OpenMediumLvl = 0;
  int OpenHardLvl = 0;
  int OpenExpertLvl = 0;
  int OpenEvilLvl = 0;
  int OpenExtremeLvl = 0;
  int OpenLegendLvl = 0;  // not validated
};

}  // namespace unlock
