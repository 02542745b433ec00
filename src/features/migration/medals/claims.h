// Converts medals of the old apps to awards. Leaves out Android medals that can be won in every season, which
// the awards feature converts itself.
#pragma once

#include <span>

#include "features/awards/old_data/season_medals.h"

namespace migration {

std::vector<awards::ClaimAwardModel> MakeAwardClaims(std::span<const awards::SeasonMedalNewDTO> medals);

// Returns the award ids of a medal: several if it can be won in every season, none if the name is unknown.
std::vector<int> GetAwardIds(const std::string& medal);

}  // namespace migration
