#include "features/puzzle_of_the_day/leaderboard/player_count.h"

#include "base/seeded_random.h"
#include "features/puzzle_of_the_day/clock/day_timestamp.h"

namespace puzzle_of_the_day {
namespace {

constexpr float PlayersAtMidnight = 200;
constexpr float MinutesInHour = 60;
constexpr int MinutesInQuarter = 15;
constexpr float MinutesOfDeviation = 0.1f;

}  // namespace

int GetTotalUsersCount(std::int32_t dateSeed, base::LevelDifficulty difficulty) {
  constexpr int MinUsers = NominalUsers / 5 * 4;
  base::SeededRandom random(ToSeed(std::int64_t{dateSeed} + static_cast<int>(difficulty)));
  return random.Next(MinUsers, NominalUsers);
}

std::array<float, 4> SeparateWithDeviation(std::int32_t dateSeed) {
  base::SeededRandom random(dateSeed);
  std::array<float, 4> minutesOfQuarters{0, 0, 0, MinutesInHour};
  for (std::size_t i = 0; i < 3; ++i) {
    const bool isLonger = random.Next(0, 2) == 1;
    minutesOfQuarters[i] = MinutesInQuarter + (isLonger ? MinutesOfDeviation : -MinutesOfDeviation);
    minutesOfQuarters.back() -= minutesOfQuarters[i];
  }
  return minutesOfQuarters;
}

// Adds up the players of all past hours, and a part of the current hour's players.
int GetPlayersPassedCount(const HourShares& hourShares, base::DateTime utc,
                          base::LevelDifficulty difficulty) {
  const std::int32_t dateSeed = ToSeed(DayTimestamp(utc));
  const auto totalPlayers = static_cast<float>(GetTotalUsersCount(dateSeed, difficulty));
  float count = PlayersAtMidnight;
  for (const auto& [hour, share] : hourShares) {
    if (hour > utc.Hour()) break;
    const float playersOfHour = share * totalPlayers;
    const bool isCurrentHour = hour == utc.Hour();
    if (isCurrentHour) {
      const auto minutesPerQuarter = SeparateWithDeviation(dateSeed);
      for (int quarter = 0; quarter * MinutesInQuarter <= utc.Minute(); ++quarter)
        count += playersOfHour / MinutesInHour * minutesPerQuarter[static_cast<std::size_t>(quarter)];
    }
    count += playersOfHour;
  }
  return static_cast<int>(count);
}

}  // namespace puzzle_of_the_day
