// The best scores as they are stored: for all difficulties together, which is "no difficulty" here, and for
// each by itself. A period's best counts only while the day on which it was written lies in the period.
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
  base::DateTime DateTime;  // a local midnight
  BestScoreType Type = BestScoreType::AllTime;
  bool UseSnapshot = false;  // as it was when the level started
};

using BestScoresDataSnapshot = std::array<int, BestScoreTypes.size()>;  // by BestScoreType

class BestScoresSerializationController {
 public:
  explicit BestScoresSerializationController(base::Path file) : _file(std::move(file)) {}

  // 0: none. A new month begins with this week's best, and is written when it is first read.
  int GetScore(const GetBestScoreArgs& args);
  void SetScore(base::DateTime date, int score, std::optional<base::LevelDifficulty> difficulty);
  void ResetScore(std::optional<base::LevelDifficulty> difficulty);
  BestScoresDataSnapshot GetSnapshot(base::DateTime date, std::optional<base::LevelDifficulty> difficulty);

  bool FirstGamePlayed() const { return _file.Get().FirstGamePlayed; }
  bool FirstGameStarted() const { return _file.Get().FirstGameStarted; }
  void SetFirstGameStarted();

 private:
  BestScoreSerializableData& GetData(std::optional<base::LevelDifficulty> difficulty);

  core::SaveFile<BestScoresSerializableData> _file;
};

}  // namespace best_scores
