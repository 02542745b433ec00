// The awards that old medals become by the tables of their names. The recurring Android medals ("GOLD",
// "KILLER_GOLD") are not among them: the awards claim those themselves, by their seasons.
#pragma once

#include <span>

#include "features/awards/old_data/season_medals.h"

namespace migration {

std::vector<awards::ClaimAwardModel> ClaimsByName(std::span<const awards::SeasonMedalNewDTO> medals);

// The ids of a medal: that of its table, and for one that iOS gave in many seasons a further one for each
// further season. None for the recurring Android medals and for an unknown one.
std::vector<int> AwardIdsOf(const std::string& medal);

}  // namespace migration
