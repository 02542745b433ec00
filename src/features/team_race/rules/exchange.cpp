/*
 * Prepares the saved levels for a request, checks and merges responses, and chooses the delay
 * after a failure. Apart from reading the device's time zone and counting the short delays, the
 * results depend only on the arguments.
 */
#include "features/team_race/rules/exchange.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "core/schedule/moments.h"

namespace team_race {

void AddLevel(CompletedLevels& levels, TeamRaceLevelEventProgressData level) {
  // With the keys 0, 1 and 3 in use, the new level gets 2, so no waiting level is overwritten.
  std::int32_t key = 0;
  while (levels.contains(key)) ++key;
  levels[key] = level;
}

int ToTimeZone(base::TimeSpan offset) {
  constexpr int secondsPerHour = 3600, maxOffset = 12;
  // Rounding to seconds first keeps a tiny fraction from costing a whole hour. The division then
  // drops part hours towards zero: 19800 seconds give 5, and -12600 give -3.
  const auto hours = static_cast<int>(std::lround(offset.TotalSeconds()) / secondsPerHour);
  return std::clamp(hours, -maxOffset, maxOffset);
}

int GetTimeZone() {
  const core::UtcTime now = core::UtcNow();
  return ToTimeZone(core::ToLocal(now).ToDateTime() - now.ToDateTime());
}

TeamRaceRequestDataModel CreateRequest(const CompletedLevels& levels, int timeZone) {
  TeamRaceRequestDataModel request{.Timezone = timeZone, .Games = {}};
  for (const auto& [key, level] : levels)
    request.Games.push_back({.Score = static_cast<std::uint32_t>(level.Score), .Time = level.Timestamp});
  return request;
}

std::string_view FindResponseError(const TeamRaceResponseDataModel& response) {
  if (response.Teams.empty()) return "teams is null";
  if (std::ranges::none_of(response.Teams, &TeamRaceResponseTeamDataModel::My)) return "no player team";
  if (response.Users.empty()) return "users is null";
  if (std::ranges::none_of(response.Users, &TeamRaceResponseUserDataModel::Me))
    return "no player entry in users";
  return {};
}

void UpdateStoredResponse(TeamRaceResponseDataModel& stored, TeamRaceResponseDataModel newResponse) {
  // The old lists must be moved out before the assignment below replaces the stored response.
  if (newResponse.Awards.empty()) newResponse.Awards = std::move(stored.Awards);
  if (newResponse.ResultAwards.empty()) newResponse.ResultAwards = std::move(stored.ResultAwards);
  stored = std::move(newResponse);
}

DelayRange RetryDelays::GetNextDelay(std::int64_t responseCode) {
  constexpr std::array ShortDelays{DelayRange{.MinSeconds = 180, .MaxSeconds = 360},
                                   DelayRange{.MinSeconds = 600, .MaxSeconds = 960}};
  constexpr int BadGateway = 502, GatewayTimeout = 504;
  const bool isServerUnreachable =
      responseCode <= 0 || responseCode == BadGateway || responseCode == GatewayTimeout;
  // Only short delays advance the counter, and a success doesn't reset it. The codes 0, 500, 504
  // and 502 in a row give 180 to 360 seconds, a long delay, 600 to 960 seconds, and a long delay.
  if (!isServerUnreachable || _requestRetryCountAfterFail >= ShortDelays.size()) return LongDelay;
  return ShortDelays[_requestRetryCountAfterFail++];
}

}  // namespace team_race
