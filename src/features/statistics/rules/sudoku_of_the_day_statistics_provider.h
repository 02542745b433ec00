// How many puzzles of the day were won, from that feature's own record. The feature binds it, unless it is
// switched off for good; until then no page has a row for it.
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
  virtual bool IsEnabled() const = 0;    // for this player, even before they can see it
  virtual bool IsAvailable() const = 0;  // they can play it

  // The difficulty's number for each won day, by the Unix seconds of its start in UTC.
  virtual std::map<std::uint64_t, std::uint8_t>& Statistic() = 0;
  virtual base::LevelDifficulty PrevLevelDifficulty() const = 0;
  virtual void ForgetPrevLevelPlaces() = 0;  // its country code and both places
  virtual void SaveData() = 0;
};

// It knows no modes.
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
