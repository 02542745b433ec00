#include "servers/tournaments/joined_weeks.h"

namespace servers {

using Result = JoinedWeek::Result;

namespace {
// Returns the player's total score. If the player joined late, the score is extrapolated to a whole week.
double WeeklyTotal(const JoinedWeek& week) {
  const Round round = Tournaments.Number(week.number);
  return static_cast<double>(week.brought.total) * static_cast<double>(round.end - round.start) /
         static_cast<double>(round.end - GroupStart(round, week.firstGame));
}

Points UsualBefore(const JoinedWeeks& weeks, int number) {
  std::vector<double> totals, bests;
  for (int earlier = number - RecentRounds; earlier < number; ++earlier) {
    const JoinedWeek* const week = FindWeek(weeks, earlier);
    if (!week) continue;
    totals.push_back(WeeklyTotal(*week));
    bests.push_back(static_cast<double>(week->brought.best));
  }
  return {static_cast<std::int64_t>(TypicalScore(totals)), static_cast<std::int64_t>(TypicalScore(bests))};
}
}  // namespace

void CountGame(JoinedWeeks& weeks, std::int64_t time, int score) {
  constexpr std::int64_t MostTotal = 1'000'000'000;  // protects against invalid values from clients
  const int number = Tournaments.At(time).number;
  JoinedWeek* week = FindWeek(weeks, number);
  if (!week) week = &weeks.emplace_back(JoinedWeek{number, time, {}, UsualBefore(weeks, number)});
  week->brought.total = std::min(week->brought.total, MostTotal) + score;
  week->brought.best = std::max<std::int64_t>(week->brought.best, score);
  if (week->result != Result::Left) week->result = Result::Due;
}

int LikelyWeek(const JoinedWeeks& weeks, int current, bool hadPlayed) {
  for (const JoinedWeek& week : weeks)
    if (week.result == Result::Due && week.number < current) return week.number;
  return hadPlayed ? current : current + 1;
}

int NextWeek(JoinedWeeks& weeks, std::optional<int> known, int current) {
  if (JoinedWeek* const week = FindWeek(weeks, known); week && week->result != Result::Had)
    week->result = known > current ? Result::Left : known < current ? Result::Sent : Result::Due;
  if (known == current) return current;
  // The client has left this tournament and now returns to it, so it must have received the result.
  if (JoinedWeek* const week = FindWeek(weeks, current); week && week->result == Result::Sent)
    week->result = Result::Had;

  int next = current;
  for (const JoinedWeek& week : weeks)
    if (week.result == Result::Left) next = std::min(next, week.number);
  return next;
}

void ForgetOldWeeks(JoinedWeeks& weeks, std::optional<int> known, int next) {
  const auto isLeft = [](const JoinedWeek& week) { return week.result == Result::Left; };
  const auto isOver = [&](const JoinedWeek& week) {
    return !isLeft(week) && week.number != next && week.number < known.value_or(next);
  };
  KeepLatest(weeks, RecentRounds, isOver);
  KeepLatest(weeks, MostWaitingRounds, isLeft);
}

}  // namespace servers
