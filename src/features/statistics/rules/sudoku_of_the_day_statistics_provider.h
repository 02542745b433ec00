// Counts the puzzles of the day that the player has won.
//
//   project.Bind<statistics::SudokuOfTheDayStatisticsProvider>(adapter);
#pragma once

#include <cstdint>
#include <map>

#include "features/statistics/rules/statistics_data.h"

namespace statistics {

class ISudokuOfTheDayRecord {
 public:
  virtual ~ISudokuOfTheDayRecord() = default;
  virtual bool IsEnabled() const = 0;    // the feature is on, even if the player can't see it yet
  virtual bool IsAvailable() const = 0;  // the player can play the puzzle of the day

  // Maps days to the difficulty of the puzzle that was won. The key is the Unix time when the day starts in
  // UTC.
  virtual std::map<std::uint64_t, std::uint8_t>& Statistic() = 0;
  virtual base::LevelDifficulty PrevLevelDifficulty() const = 0;
  // Deletes the country code and the leaderboard places that are stored for the previous puzzle.
  virtual void ForgetPrevLevelPlaces() = 0;
  virtual void SaveData() = 0;
};

// All functions of this class ignore the game mode.
class SudokuOfTheDayStatisticsProvider final : public IStatisticsProvider, public IStatisticsDataProvider {
 public:
  explicit SudokuOfTheDayStatisticsProvider(ISudokuOfTheDayRecord& record) : _record(record) {}

  bool IsEnabled() const { return _record.IsEnabled(); }
  bool IsAvailable() const { return _record.IsAvailable(); }
  int GetValue(base::LevelDifficulty difficulty, const DateRange& range) const;

  void ClearStatistics(base::GameMode mode, base::LevelDifficulty difficulty) override;
  bool IsCommonStatisticsExists(base::GameMode, base::LevelDifficulty difficulty,
                                const DateRange& range) const override {
    return GetValue(difficulty, range) > 0;
  }
  std::optional<StatisticsData> GetData(base::GameMode, base::LevelDifficulty difficulty,
                                        const DateRange& range) const override {
    return StatisticsData{.SudokuOfTheDayWon = GetValue(difficulty, range)};
  }

 private:
  ISudokuOfTheDayRecord& _record;
};

}  // namespace statistics
