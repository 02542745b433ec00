// Stores the best scores for each difficulty, and for all difficulties together (std::nullopt).
#pragma once

#include <array>
#include <optional>

#include "base/date_time.h"
#include "base/terms/game_terms.h"
#include "core/saves/save_file.h"
#include "features/best_scores/wire/best_scores.h"

namespace best_scores {

enum class BestScoreType { Daily = 0, Weekly = 1, Monthly = 2, AllTime = 3 };
inline constexpr std::array BestScoreTypes{BestScoreType::Daily, BestScoreType::Weekly,
                                           BestScoreType::Monthly, BestScoreType::AllTime};

struct GetBestScoreArgs {
  std::optional<base::LevelDifficulty> LevelDifficulty;
  base::DateTime DateTime;  // local date, without a time
  BestScoreType Type = BestScoreType::AllTime;
  bool UseSnapshot = false;  // use the best scores from the start of the level
};

using BestScoresDataSnapshot = std::array<int, BestScoreTypes.size()>;  // indexed by BestScoreType

class BestScoresSerializationController {
 public:
  explicit BestScoresSerializationController(base::Path file) : _file(std::move(file)) {}

  // Returns 0 if there is no score.
  int GetScore(const GetBestScoreArgs& args);
  void SetScore(base::DateTime date, int score, std::optional<base::LevelDifficulty> difficulty);
  void ResetScore(std::optional<base::LevelDifficulty> difficulty);
  BestScoresDataSnapshot GetSnapshot(base::DateTime date, std::optional<base::LevelDifficulty> difficulty);

  bool FirstGamePlayed() const { return _file.Get().FirstGamePlayed; }
  bool FirstGameStarted() const { return _file.Get().FirstGameStarted; }
  void SetFirstGameStarted();

 private:
  BestScoreSerializableData& GetData(std::optional<base::LevelDifficulty> difficulty);
  void CarryWeeklyScoreIntoNewMonth(BestScoreSerializableData& record, base::DateTime date);

  core::SaveFile<BestScoresSerializableData> _file;
};

}  // namespace best_scores
