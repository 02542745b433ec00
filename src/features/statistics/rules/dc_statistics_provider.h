// Statistics of the daily challenge, for all difficulties together.
//
//   project.Bind<statistics::DcStatisticsProvider>(database).Initialize(controller.MonthCompleted);
#pragma once

#include "base/disposable.h"
#include "features/statistics/rules/database_statistics_provider.h"

namespace statistics {

class DcStatisticsProvider final : public DatabaseStatisticsProvider, public base::DisposableObject {
 public:
  explicit DcStatisticsProvider(core::DbProvider& database);

  // Adds a cup whenever the player completes a month of daily challenges.
  void Initialize(base::Signal<base::DateTime>& monthCompleted);

  std::optional<StatisticsData> GetData(base::GameMode mode, base::LevelDifficulty difficulty,
                                        const DateRange& range) const override;
  int CountWins(base::GameMode mode, base::LevelDifficulty difficulty) const;  // only wins of this difficulty

 private:
  void DcControllerOnMonthCompleted();
};

}  // namespace statistics
