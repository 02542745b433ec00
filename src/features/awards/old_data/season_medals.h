// The medals that the import of an earlier application has left in the save database.
#pragma once

#include "core/saves/db_provider.h"
#include "features/awards/rules/award_terms.h"

namespace awards {

struct SeasonMedalNewDTO {
  std::int64_t receipt_time_unix = 0;  // UTC
  int seasonId = 0;
  std::string medal;
};

std::vector<SeasonMedalNewDTO> GetMedals(core::DbCommand& command);    // in the order of the table
ClaimAwardModel ClaimOf(const SeasonMedalNewDTO& medal, int awardId);  // with its old date, and not as news

}  // namespace awards
