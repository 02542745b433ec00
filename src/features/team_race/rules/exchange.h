// Rules for the communication with the race server: what a request contains, which responses are valid, and
// how long to wait after a failed request.
#pragma once

#include <string_view>

#include "base/date_time.h"
#include "features/team_race/wire/race_saves.h"

namespace team_race {

void AddLevel(CompletedLevels& levels, TeamRaceLevelEventProgressData level);  // uses the smallest free key

int ToTimeZone(base::TimeSpan offset);  // in whole hours, from -12 to 12
int GetTimeZone();                      // the device's time zone
TeamRaceRequestDataModel CreateRequest(const CompletedLevels& levels, int timeZone);

// Returns the error in a response, or an empty string if the response is valid.
std::string_view FindResponseError(const TeamRaceResponseDataModel& response);
// Replaces the stored response, but keeps its lists of awards if those in the new response are empty.
void UpdateStoredResponse(TeamRaceResponseDataModel& stored, TeamRaceResponseDataModel newResponse);

struct DelayRange {
  int MinSeconds = 0;
  int MaxSeconds = 0;
  bool operator==(const DelayRange&) const = default;
};
inline constexpr DelayRange LongDelay{18000, 25200};

// Calculates how long to wait after a failed request. If the server can't be reached, the first two delays
// are short, and then all delays are long until the game is restarted.
class RetryDelays {
 public:
  DelayRange GetNextDelay(std::int64_t responseCode);

 private:
  std::size_t _requestRetryCountAfterFail = 0;
};

}  // namespace team_race
