#include "features/puzzle_of_the_day/leaderboard/score_segments.h"

#include <algorithm>
#include <numeric>

#include "base/geometry.h"
#include "base/seeded_random.h"
#include "features/puzzle_of_the_day/leaderboard/leaderboard_data.h"
#include "features/puzzle_of_the_day/leaderboard/player_count.h"

namespace puzzle_of_the_day {
namespace {

constexpr float UsersInSegment = 10'000;
constexpr int BestPlaceOutsideTop = TopSpots + 1;

// Returns the index of the first boundary that isn't below `seconds`, or of the last one.
std::size_t FindUpperBoundary(std::span<const float> segments, float seconds) {
  std::size_t index = 0;
  while (index + 1 < segments.size() && segments[index] < seconds) ++index;
  return index;
}

// Returns 0 at the lower boundary and 1 at the upper boundary.
float GetFractionOfSegment(float lowerBoundary, float upperBoundary, float seconds) {
  const float secondsToUpperBoundary = upperBoundary - std::min(seconds, upperBoundary);
  const float percentToUpperBoundary = secondsToUpperBoundary / (upperBoundary - lowerBoundary) * 100;
  return (100 - percentToUpperBoundary) / 100;
}

}  // namespace

std::vector<float> MakeScoreSegments(const SudokuOfTheDayLevelData& level, std::span<const float> increases) {
  std::vector<float> segments{static_cast<float>(level.First)};
  for (std::size_t i = 1; i < increases.size(); ++i) {
    const float percentage = increases[i - 1];
    segments.push_back(segments.back() * (percentage / 100 + 1));
  }
  segments.push_back(static_cast<float>(level.Last));
  return segments;
}

int GetFirstPlaceTime(std::span<const float> segments, std::span<const int> weights, std::int32_t seed) {
  weights = weights.first(std::min(weights.size(), segments.size()));
  const int totalWeight = std::accumulate(weights.begin(), weights.end(), 0);
  const int randomWeight = base::SeededRandom(seed).Next(0, totalWeight);
  int weightSoFar = 0;
  for (std::size_t i = 0; i < weights.size(); ++i) {
    weightSoFar += weights[i];
    if (weightSoFar >= randomWeight) return static_cast<int>(segments[i]);
  }
  return static_cast<int>(segments.front());
}

// Estimates the player's place by interpolation. The first segment starts at `thirdTime`.
int GeneratePlayerPosition(std::span<const float> segments, int totalUsers, int time, int thirdTime) {
  constexpr int MillisecondsPerSecond = 1000;
  const auto seconds = static_cast<float>(time / MillisecondsPerSecond);
  const std::size_t index = FindUpperBoundary(segments, seconds);
  const bool isJustBehindThird = time == thirdTime + 1;
  if (index == 0 || isJustBehindThird) return BestPlaceOutsideTop;

  const float upperBoundary = segments[index];
  const auto thirdSeconds = static_cast<float>(thirdTime / MillisecondsPerSecond);
  const float lowerBoundary = index == 1 ? thirdSeconds : segments[index - 1];
  if (upperBoundary == lowerBoundary) return BestPlaceOutsideTop;

  const int playersPerSegment =
      base::RoundToInt(UsersInSegment / NominalUsers * static_cast<float>(totalUsers));
  const int placesBeforeSegment = TopSpots + static_cast<int>(index - 1) * playersPerSegment;
  const float fractionOfSegment = GetFractionOfSegment(lowerBoundary, upperBoundary, seconds);
  const int placesInSegment = base::RoundToInt(fractionOfSegment * static_cast<float>(playersPerSegment));
  return std::max(placesBeforeSegment + placesInSegment, BestPlaceOutsideTop);
}

}  // namespace puzzle_of_the_day
