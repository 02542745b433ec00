#include "features/awards/old_data/season_medals.h"

namespace awards {

std::vector<SeasonMedalNewDTO> GetMedals(core::DbCommand& command) {
  std::vector<SeasonMedalNewDTO> medals;
  for (const core::DbRow& row :
       command.Select("SELECT receipt_time_unix, seasonId, medal FROM season_medal;"))
    medals.push_back(
        {row.Integer("receipt_time_unix"), static_cast<int>(row.Integer("seasonId")), row.Text("medal")});
  return medals;
}

}  // namespace awards
