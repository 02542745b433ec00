// Converts medals of the old apps to awards by looking up their names. Recurring Android medals ("GOLD",
// "KILLER_GOLD") are left out, because the awards feature converts them itself.
#pragma once

#include <span>

#include "features/awards/old_data/season_medals.h"

namespace migration {

std::vector<awards::ClaimAwardModel> MakeAwardClaims(std::span<const awards::SeasonMedalNewDTO> medals);

// Returns the award ids of a medal. Recurring iOS medals have one id for each season. The result is empty for
// recurring Android medals and for unknown names.
std::vector<int> GetAwardIds(const std::string& medal);

}  // namespace migration
