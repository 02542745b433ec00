// The data in "best_scores.dat": the best scores of the day, the week, the month and all time.
#pragma once

#include "serialization/record.h"

namespace best_scores {

// A score that counts only within its day, week or month, and therefore comes with the date on
// which it was set.
struct BestScorePeriodSerializableData {
  int Score = 0;
  std::uint64_t SetTimestamp = 0;  // Unix time of the start of the local day; 0 if never set

  // Compares the date too, so an equal score set on another day makes the data different.
  bool operator==(const BestScorePeriodSerializableData&) const = default;
};

struct BestScoreSerializableData {
  BestScorePeriodSerializableData DailyBestScore;
  BestScorePeriodSerializableData WeeklyBestScore;
  BestScorePeriodSerializableData MonthlyBestSCore;
  // Has no timestamp, because it never expires.
  int AllTimeBestScore = 0;

  bool operator==(const BestScoreSerializableData&) const = default;
};

struct BestScoresSerializableData {
  // A difficulty may have no entry at all, which is different from an entry whose scores are 0.
  std::map<std::uint8_t, BestScoreSerializableData> BestScoresByDifficulty;  // the key is a LevelDifficulty
  // Holds all four scores, not just the daily one.
  BestScoreSerializableData UniversalDailyBestScores;                        // all difficulties together
  bool FirstGamePlayed = false;
  bool FirstGameStarted = false;

  bool operator==(const BestScoresSerializableData&) const = default;
};

}  // namespace best_scores

template <>
struct serialization::Record<best_scores::BestScorePeriodSerializableData> {
  using T = best_scores::BestScorePeriodSerializableData;
  static constexpr RecordInfo Info{.name = "BestScorePeriodSerializableData", .classId = 3};
  // The numbers identify the members in the saved data. Reusing or swapping them would load
  // existing files into the wrong members, whereas the order of the members in the struct doesn't
  // matter.
  static constexpr std::tuple Fields{Field{1, &T::Score}, Field{2, &T::SetTimestamp}};
};

template <>
struct serialization::Record<best_scores::BestScoreSerializableData> {
  using T = best_scores::BestScoreSerializableData;
  // Each of the three records has its own class ID: 1 for the whole data, 2 for a set of scores
  // and 3 for a single period.
  static constexpr RecordInfo Info{.name = "BestScoreSerializableData", .classId = 2};
  static constexpr std::tuple Fields{Field{1, &T::DailyBestScore}, Field{2, &T::WeeklyBestScore},
                                     Field{3, &T::MonthlyBestSCore}, Field{4, &T::AllTimeBestScore}};
};

template <>
struct serialization::Record<best_scores::BestScoresSerializableData> {
  using T = best_scores::BestScoresSerializableData;
  // Only this outermost record has a payload type; the other two are nested in it.
  static constexpr RecordInfo Info{.name = "BestScoresSerializableData", .classId = 1, .payloadType = 30};
  static constexpr std::tuple Fields{Field{1, &T::BestScoresByDifficulty},
                                     Field{2, &T::UniversalDailyBestScores}, Field{3, &T::FirstGamePlayed},
                                     Field{4, &T::FirstGameStarted}};
};
