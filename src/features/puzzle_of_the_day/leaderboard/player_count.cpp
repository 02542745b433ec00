/*
 * Estimates how many players have solved the puzzle by a given time. GetPlayersPassedCount() draws
 * the day's total, adds the shares of the finished hours, and extends the latest one into the
 * current hour in quarter-hour steps. The seeds come from the date, so the count is repeatable.
 */
#include "features/puzzle_of_the_day/leaderboard/player_count.h"

#include <span>

#include "base/seeded_random.h"
#include "features/puzzle_of_the_day/clock/day_timestamp.h"

namespace puzzle_of_the_day {
namespace {

constexpr float PlayersAtMidnight = 200;
constexpr float MinutesInHour = 60;
constexpr int MinutesInQuarter = 15;
constexpr float MinutesOfDeviation = 0.1f;

// Assumes that as many players finish per minute as in the previous hour. Returns the new total.
float AddPlayersOfCurrentHour(float playerCount, float playersOfPreviousHour, int currentMinute,
                              std::int32_t dateSeed) {
  const float playersPerMinute = playersOfPreviousHour / MinutesInHour;
  const auto minutesOfQuarters = SeparateWithDeviation(dateSeed);
  // A quarter counts in full as soon as it begins: at minute 20, quarters 0 and 1 are added, about
  // 30 minutes' worth of players.
  for (int quarter = 0; quarter * MinutesInQuarter <= currentMinute; ++quarter)
    playerCount += playersPerMinute * minutesOfQuarters[static_cast<std::size_t>(quarter)];
  return playerCount;
}

}  // namespace

int GetTotalUsersCount(std::int32_t dateSeed, base::LevelDifficulty difficulty) {
  constexpr int MinUsers = NominalUsers / 5 * 4;
  // The difficulty shifts the seed, so each difficulty has its own repeatable total for the day.
  base::SeededRandom random(ToSeed(std::int64_t{dateSeed} + static_cast<int>(difficulty)));
  return random.Next(MinUsers, NominalUsers);
}

std::array<float, 4> SeparateWithDeviation(std::int32_t dateSeed) {
  base::SeededRandom random(dateSeed);
  std::array<float, 4> minutesOfQuarters{};
  float remainingMinutes = MinutesInHour;
  for (float& minutes : std::span(minutesOfQuarters).first<3>()) {
    const bool isLonger = random.Next(0, 2) == 1;
    minutes = MinutesInQuarter + (isLonger ? MinutesOfDeviation : -MinutesOfDeviation);
    remainingMinutes -= minutes;
  }
  // Takes the rest, so that the sum stays 60: after 15.1, 15.1 and 14.9, the last quarter gets
  // 14.9.
  minutesOfQuarters.back() = remainingMinutes;
  return minutesOfQuarters;
}

// Adds up the players of all past hours, and estimates those of the current hour from the previous hour.
int GetPlayersPassedCount(const HourShares& hourShares, base::DateTime utc,
                          base::LevelDifficulty difficulty) {
  const std::int32_t dateSeed = ToSeed(DayTimestamp(utc));
  const auto totalPlayers = static_cast<float>(GetTotalUsersCount(dateSeed, difficulty));
  float count = PlayersAtMidnight;
  // The break below needs ascending hours. At 10:20, entries up to 10 count, and entry 10 also
  // supplies the estimate.
  for (const auto& [hourEnd, share] : hourShares) {
    const bool isPastHour = hourEnd <= utc.Hour();
    if (!isPastHour) break;
    const float playersOfHour = share * totalPlayers;
    const bool isPreviousHour = hourEnd == utc.Hour();
    if (isPreviousHour) count = AddPlayersOfCurrentHour(count, playersOfHour, utc.Minute(), dateSeed);
    count += playersOfHour;
  }
  return static_cast<int>(count);
}

}  // namespace puzzle_of_the_day
