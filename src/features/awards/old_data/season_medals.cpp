/*
 * Loads the rows of season_medal and turns single medals into claims that are already watched and
 * marked for sync.
 */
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

ClaimAwardModel ToClaim(const SeasonMedalNewDTO& medal, int awardId) {
  // The table holds UTC but awards use local time, so the seconds are converted: with an offset of
  // two hours, 1000 becomes 8200. A negative value turns into a huge unsigned one, for which
  // ToDateTimeFromUnix() returns 1970.
  const base::DateTime utc =
      ToDateTimeFromUnix(static_cast<std::uint64_t>(medal.receipt_time_unix)).WithKind(base::DateKind::Utc);
  const std::uint64_t secondsInLocalTime = ToUnixTime(utc.ToLocalTime());
  return {.AwardId = static_cast<std::uint32_t>(awardId),
          .Type = AwardType::Event,
          .IsSyncRequired = true,
          .ReceivedTime = secondsInLocalTime,
          .IsWatched = true};
}

}  // namespace awards
