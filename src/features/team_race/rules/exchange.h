// The rules of the talk with the race's server: what is sent, which answer counts, and when to ask again.
#pragma once

#include <string_view>

#include "base/date_time.h"
#include "features/team_race/wire/race_saves.h"

namespace team_race {

void AddLevel(CompletedLevels& levels, TeamRaceLevelEventProgressData level);  // under the smallest free key

int TimeZoneOf(base::TimeSpan offset);  // whole hours, from -12 to 12
int GetTimeZone();                      // of the device
TeamRaceRequestDataModel RequestFor(const CompletedLevels& levels, int timeZone);

std::string_view FaultOf(const TeamRaceResponseDataModel& response);  // empty for a valid one
// Awards that the new answer leaves out stay as they were.
void Replace(TeamRaceResponseDataModel& stored, TeamRaceResponseDataModel fresh);

struct DelayRange {
  int From = 0;  // seconds
  int Below = 0;
  bool operator==(const DelayRange&) const = default;
};
inline constexpr DelayRange LongDelay{18000, 25200};

// A server that can't be reached is asked again soon, but only twice in a run of the game.
class RetryDelays {
 public:
  DelayRange After(std::int64_t responseCode);

 private:
  std::size_t _requestRetryCountAfterFail = 0;
};

}  // namespace team_race
