#include "features/statistics/rules/statistics_utils.h"

#include "core/services/project_context.h"
#include "features/statistics/rules/dc_statistics_provider.h"
#include "features/statistics/rules/default_statistics_provider.h"

namespace statistics {

namespace {
DatabaseStatisticsProvider* FindSource(base::GameType gameType) {
  using core::ProjectContext;
  if (gameType == base::GameType::Default) return ProjectContext::GetInstance<DefaultStatisticsProvider>();
  if (gameType == base::GameType::DailyChallenge) return ProjectContext::GetInstance<DcStatisticsProvider>();
  return nullptr;
}
}  // namespace

IStatisticsDataProvider* StatisticsUtils::GetDataProvider(base::GameType gameType) {
  return FindSource(gameType);
}

IStatisticsProvider* StatisticsUtils::GetProvider(base::GameType gameType) {
  return FindSource(gameType);
}

std::optional<StatisticsData> StatisticsUtils::GetData(const StatisticsParameters& parameters) {
  const IStatisticsDataProvider* source = FindSource(parameters.GameType);
  return source ? source->GetData(parameters.GameMode, parameters.Difficulty, parameters.Range)
                : std::nullopt;
}

int StatisticsUtils::CountDailyWins(base::GameMode mode, base::LevelDifficulty difficulty) {
  const auto* source = core::ProjectContext::GetInstance<DcStatisticsProvider>();
  return source ? source->CountWins(mode, difficulty) : 0;
}

}  // namespace statistics
