#include "servers/frame/past_rounds.h"

namespace servers {

double EstimateUsualScore(std::span<const double> roundScores) {
  constexpr double MaxScore = 1e9;  // protects against invalid values from clients
  double sum = 0, sumOfSquares = 0, previousScore = 0, betterOfLastTwo = 0;
  for (const double roundScore : roundScores) {
    const double score = std::clamp(roundScore, 0.0, MaxScore);
    if (score == 0) continue;
    sum += score;
    sumOfSquares += score * score;
    betterOfLastTwo = std::max(previousScore, score);
    previousScore = score;
  }
  if (sum == 0) return 0;
  const double averageFavouringHighScores = sumOfSquares / sum;
  return std::min(averageFavouringHighScores, betterOfLastTwo);
}

}  // namespace servers
