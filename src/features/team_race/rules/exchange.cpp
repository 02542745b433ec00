#include "features/team_race/rules/exchange.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "core/schedule/moments.h"

namespace team_race {

void AddLevel(CompletedLevels& levels, TeamRaceLevelEventProgressData level) {
  std::int32_t key = 0;
  while (levels.contains(key)) ++key;
  levels[key] = level;
}

int ToTimeZone(base::TimeSpan offset) {
  return std::clamp(static_cast<int>(std::lround(offset.TotalSeconds()) / 3600), -12, 12);
}

int GetTimeZone() {
  const core::UtcTime now = core::UtcNow();
  return ToTimeZone(core::ToLocal(now).ToDateTime() - now.ToDateTime());
}

TeamRaceRequestDataModel CreateRequest(const CompletedLevels& levels, int timeZone) {
  TeamRaceRequestDataModel request{timeZone, {}};
  for (const auto& [key, level] : levels)
    request.Games.push_back({static_cast<std::uint32_t>(level.Score), level.Timestamp});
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
  if (newResponse.Awards.empty()) newResponse.Awards = std::move(stored.Awards);
  if (newResponse.ResultAwards.empty()) newResponse.ResultAwards = std::move(stored.ResultAwards);
  stored = std::move(newResponse);
}

DelayRange RetryDelays::GetNextDelay(std::int64_t responseCode) {
  constexpr std::array ShortDelays{DelayRange{180, 360}, DelayRange{600, 960}};
  constexpr int BadGateway = 502, GatewayTimeout = 504;
  const bool isServerUnreachable =
      responseCode <= 0 || responseCode == BadGateway || responseCode == GatewayTimeout;
  if (!isServerUnreachable || _requestRetryCountAfterFail >= ShortDelays.size()) return LongDelay;
  return ShortDelays[_requestRetryCountAfterFail++];
}

}  // namespace team_race
