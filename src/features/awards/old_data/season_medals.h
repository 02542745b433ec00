// Reads the season medals that were imported from the game's older apps into the save database.
#pragma once

#include "core/saves/db_provider.h"
#include "features/awards/rules/collection.h"

namespace awards {

struct SeasonMedalNewDTO {
  std::int64_t receipt_time_unix = 0;  // UTC
  int seasonId = 0;
  std::string medal;
};

std::vector<SeasonMedalNewDTO> GetMedals(core::DbCommand& command);  // in the order of the table
// Converts a medal to an award that keeps the medal's date, in local time, and isn't marked as new.
ClaimAwardModel ToClaim(const SeasonMedalNewDTO& medal, int awardId);

}  // namespace awards
