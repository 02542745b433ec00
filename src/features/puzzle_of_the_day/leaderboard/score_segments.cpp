#include "features/puzzle_of_the_day/leaderboard/score_segments.h"

#include <algorithm>
#include <numeric>

#include "base/geometry.h"
#include "base/seeded_random.h"
#include "features/puzzle_of_the_day/leaderboard/leaderboard_data.h"
#include "features/puzzle_of_the_day/leaderboard/player_count.h"

namespace puzzle_of_the_day {
namespace {

constexpr float NominalUsersPerSegment = 10'000;
constexpr int BestPlaceOutsideTop = TopSpots + 1;

// Returns the index of the first boundary that isn't below `seconds`, or the last index if all are below it.
std::size_t FindUpperBoundary(std::span<const float> boundaries, float seconds) {
  std::size_t index = 0;
  while (index + 1 < boundaries.size() && boundaries[index] < seconds) ++index;
  return index;
}

// Returns 0 at the lower boundary and 1 at the upper boundary.
float GetFractionOfSegment(float lowerBoundary, float upperBoundary, float seconds) {
  const float secondsToUpperBoundary = upperBoundary - std::min(seconds, upperBoundary);
  const float percentToUpperBoundary = secondsToUpperBoundary / (upperBoundary - lowerBoundary) * 100;
  return (100 - percentToUpperBoundary) / 100;
}

}  // namespace

std::vector<float> MakeTimeBoundaries(const SudokuOfTheDayLevelData& level,
                                      std::span<const float> increasePercentages) {
  const int fastestTime = level.First;
  const int slowestTime = level.Last;
  std::vector<float> boundaries{static_cast<float>(fastestTime)};
  for (std::size_t segment = 0; segment + 1 < increasePercentages.size(); ++segment)
    boundaries.push_back(boundaries.back() * (increasePercentages[segment] / 100 + 1));
  const auto endOfLastSegment = static_cast<float>(slowestTime);
  boundaries.push_back(endOfLastSegment);
  return boundaries;
}

int GetFirstPlaceTime(std::span<const float> possibleTimes, std::span<const int> weights, std::int32_t seed) {
  weights = weights.first(std::min(weights.size(), possibleTimes.size()));
  const int totalWeight = std::accumulate(weights.begin(), weights.end(), 0);
  const int randomWeight = base::SeededRandom(seed).Next(0, totalWeight);
  int weightSoFar = 0;
  for (std::size_t i = 0; i < weights.size(); ++i) {
    weightSoFar += weights[i];
    if (weightSoFar >= randomWeight) return static_cast<int>(possibleTimes[i]);
  }
  return static_cast<int>(possibleTimes.front());
}

// Interpolates between the two boundaries around the player's time. The first segment starts at the time of
// the third place instead of its lower boundary, because the top three aren't part of it.
int GeneratePlayerPosition(std::span<const float> boundaries, int totalUsers, int playerMilliseconds,
                           int thirdPlaceMilliseconds) {
  const auto toWholeSeconds = [](int milliseconds) { return static_cast<float>(milliseconds / 1000); };
  const float seconds = toWholeSeconds(playerMilliseconds);
  const std::size_t index = FindUpperBoundary(boundaries, seconds);
  const bool isDirectlyBehindThird = playerMilliseconds == thirdPlaceMilliseconds + 1;
  if (index == 0 || isDirectlyBehindThird) return BestPlaceOutsideTop;

  const float upperBoundary = boundaries[index];
  const float lowerBoundary = index == 1 ? toWholeSeconds(thirdPlaceMilliseconds) : boundaries[index - 1];
  if (upperBoundary == lowerBoundary) return BestPlaceOutsideTop;

  const int playersPerSegment =
      base::RoundToInt(NominalUsersPerSegment / NominalUsers * static_cast<float>(totalUsers));
  const int placesBeforeSegment = TopSpots + static_cast<int>(index - 1) * playersPerSegment;
  const float fractionOfSegment = GetFractionOfSegment(lowerBoundary, upperBoundary, seconds);
  const int placesInSegment = base::RoundToInt(fractionOfSegment * static_cast<float>(playersPerSegment));
  return std::max(placesBeforeSegment + placesInSegment, BestPlaceOutsideTop);
}

}  // namespace puzzle_of_the_day
