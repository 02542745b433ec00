// The statistics of the daily challenge, of all difficulties together, with the run of days and the cups.
// The daily challenge binds it; until then the window has no page for it.
//
//   project.Bind<statistics::DcStatisticsProvider>(database).Initialize(controller.MonthCompleted);
#pragma once

#include "base/disposable.h"
#include "features/statistics/rules/database_statistics_provider.h"

namespace statistics {

class DcStatisticsProvider final : public DatabaseStatisticsProvider, public base::DisposableObject {
 public:
  explicit DcStatisticsProvider(core::DbProvider& database);

  // From now until it is disposed, each completed month is a cup.
  void Initialize(base::Signal<base::DateTime>& monthCompleted);

  int CountWins(base::GameMode mode, base::LevelDifficulty difficulty) const;  // of this difficulty alone

 private:
  void AddOwnFigures(const Query& query, StatisticsData& data) const override;
  void DcControllerOnMonthCompleted() const;
};

}  // namespace statistics
