// "best_scores.dat": the best scores of the day, week, month and ever.
#pragma once

#include "serialization/record.h"

namespace serialization {

struct BestScorePeriodSerializableData {
  int Score = 0;
  std::uint64_t SetTimestamp = 0;  // Unix seconds of the start of the local day; 0 never set

  bool operator==(const BestScorePeriodSerializableData&) const = default;
};

struct BestScoreSerializableData {
  BestScorePeriodSerializableData DailyBestScore;
  BestScorePeriodSerializableData WeeklyBestScore;
  BestScorePeriodSerializableData MonthlyBestSCore;
  int AllTimeBestScore = 0;

  bool operator==(const BestScoreSerializableData&) const = default;
};

struct BestScoresSerializableData {
  std::map<std::uint8_t, BestScoreSerializableData> BestScoresByDifficulty;  // by LevelDifficulty
  BestScoreSerializableData UniversalDailyBestScores;                        // of all difficulties together
  bool FirstGamePlayed = false;
  bool FirstGameStarted = false;

  bool operator==(const BestScoresSerializableData&) const = default;
};

template <>
struct Record<BestScorePeriodSerializableData> {
  static constexpr RecordInfo Info{.name = "BestScorePeriodSerializableData", .classId = 3};
  static constexpr std::tuple Fields{Field{1, &BestScorePeriodSerializableData::Score},
                                     Field{2, &BestScorePeriodSerializableData::SetTimestamp}};
};

template <>
struct Record<BestScoreSerializableData> {
  static constexpr RecordInfo Info{.name = "BestScoreSerializableData", .classId = 2};
  static constexpr std::tuple Fields{Field{1, &BestScoreSerializableData::DailyBestScore},
                                     Field{2, &BestScoreSerializableData::WeeklyBestScore},
                                     Field{3, &BestScoreSerializableData::MonthlyBestSCore},
                                     Field{4, &BestScoreSerializableData::AllTimeBestScore}};
};

template <>
struct Record<BestScoresSerializableData> {
  static constexpr RecordInfo Info{.name = "BestScoresSerializableData", .classId = 1, .payloadType = 30};
  static constexpr std::tuple Fields{Field{1, &BestScoresSerializableData::BestScoresByDifficulty},
                                     Field{2, &BestScoresSerializableData::UniversalDailyBestScores},
                                     Field{3, &BestScoresSerializableData::FirstGamePlayed},
                                     Field{4, &BestScoresSerializableData::FirstGameStarted}};
};

}  // namespace serialization
