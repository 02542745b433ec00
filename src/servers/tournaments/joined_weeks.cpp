#include "servers/tournaments/joined_weeks.h"

#include "servers/frame/past_rounds.h"

namespace servers {

using ResultDelivery = JoinedWeek::ResultDelivery;

namespace {
// Returns the player's total score. If the player joined late, the score is extrapolated to a whole week.
double CalculateWeeklyTotal(const JoinedWeek& week) {
  const Round round = TournamentRounds.GetRound(week.number);
  return static_cast<double>(week.points.total) * static_cast<double>(round.end - round.start) /
         static_cast<double>(round.end - CalculateGroupStart(round, week.firstGame));
}

Points CalculateUsualPoints(const JoinedWeeks& weeks, int weekNumber) {
  std::vector<double> totals, bests;
  for (int earlierWeek = weekNumber - RecentRounds; earlierWeek < weekNumber; ++earlierWeek) {
    const JoinedWeek* const week = FindWeek(weeks, earlierWeek);
    if (!week) continue;
    totals.push_back(CalculateWeeklyTotal(*week));
    bests.push_back(static_cast<double>(week->points.best));
  }
  return {static_cast<std::int64_t>(EstimateUsualScore(totals)),
          static_cast<std::int64_t>(EstimateUsualScore(bests))};
}

ResultDelivery GetDeliveryAfterLeaving(int week, int current) {
  if (week > current) return ResultDelivery::Missed;
  return week < current ? ResultDelivery::Sent : ResultDelivery::Pending;
}

bool HasClientMissedResult(const JoinedWeek& week) {
  return week.resultDelivery == ResultDelivery::Missed;
}

// Returns the current tournament. But if the client has missed the result of an earlier one, returns that
// one.
int ChooseWeekToEnter(const JoinedWeeks& weeks, int current) {
  int weekToEnter = current;
  for (const JoinedWeek& week : weeks)
    if (HasClientMissedResult(week)) weekToEnter = std::min(weekToEnter, week.number);
  return weekToEnter;
}
}  // namespace

void AddGame(JoinedWeeks& weeks, std::int64_t time, int score) {
  constexpr std::int64_t MaxPlausibleTotal = 1'000'000'000;  // protects against invalid values from clients
  const int number = TournamentRounds.FindRound(time).number;
  JoinedWeek* week = FindWeek(weeks, number);
  if (!week)
    week = &weeks.emplace_back(
        JoinedWeek{.number = number, .firstGame = time, .usualPoints = CalculateUsualPoints(weeks, number)});
  week->points.total = std::min(week->points.total, MaxPlausibleTotal) + score;
  week->points.best = std::max<std::int64_t>(week->points.best, score);
  // The new game changes the result, so the client needs the result again even if it has already received it.
  if (!HasClientMissedResult(*week)) week->resultDelivery = ResultDelivery::Pending;
}

int GuessClientWeek(const JoinedWeeks& weeks, int current, bool hadPlayed) {
  for (const JoinedWeek& week : weeks)
    if (week.resultDelivery == ResultDelivery::Pending && week.number < current) return week.number;
  return hadPlayed ? current : current + 1;
}

int MoveClientToNextWeek(JoinedWeeks& weeks, std::optional<int> clientWeek, int current) {
  JoinedWeek* const previousWeek = FindWeek(weeks, clientWeek);
  if (previousWeek && previousWeek->resultDelivery != ResultDelivery::Received)
    previousWeek->resultDelivery = GetDeliveryAfterLeaving(previousWeek->number, current);
  if (clientWeek == current) return current;
  // The client left the current tournament earlier and now returns to it, so it must have received the
  // result.
  JoinedWeek* const currentWeek = FindWeek(weeks, current);
  const bool returnsAfterResultWasSent = currentWeek && currentWeek->resultDelivery == ResultDelivery::Sent;
  if (returnsAfterResultWasSent) currentWeek->resultDelivery = ResultDelivery::Received;
  return ChooseWeekToEnter(weeks, current);
}

void DeleteOldWeeks(JoinedWeeks& weeks, std::optional<int> clientWeek, int next) {
  const auto isOver = [&](const JoinedWeek& week) {
    return !HasClientMissedResult(week) && week.number != next && week.number < clientWeek.value_or(next);
  };
  RemoveOldest(weeks, RecentRounds, isOver);
  RemoveOldest(weeks, MaxPendingRounds, HasClientMissedResult);
}

}  // namespace servers
