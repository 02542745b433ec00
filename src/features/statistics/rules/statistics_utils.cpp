/*
 * Finds the statistics provider for a game type in the project context and passes queries on to
 * it. The lookup happens on each call and nothing is cached here, so callers get whatever instance
 * the context holds at that moment.
 */
#include "features/statistics/rules/statistics_utils.h"

#include "core/services/project_context.h"
#include "features/statistics/rules/dc_statistics_provider.h"
#include "features/statistics/rules/default_statistics_provider.h"

namespace statistics {

namespace {
DatabaseStatisticsProvider* FindProvider(base::GameType gameType) {
  using core::ProjectContext;
  if (gameType == base::GameType::Default) return ProjectContext::GetInstance<DefaultStatisticsProvider>();
  if (gameType == base::GameType::DailyChallenge) return ProjectContext::GetInstance<DcStatisticsProvider>();
  return nullptr;
}
}  // namespace

// Returns the same object as GetProvider, but through the interface for reading data.
IStatisticsDataProvider* StatisticsUtils::GetDataProvider(base::GameType gameType) {
  return FindProvider(gameType);
}

IStatisticsProvider* StatisticsUtils::GetProvider(base::GameType gameType) {
  return FindProvider(gameType);
}

std::optional<StatisticsData> StatisticsUtils::GetData(const StatisticsParameters& parameters) {
  const IStatisticsDataProvider* provider = FindProvider(parameters.GameType);
  // A missing provider gives the same result as an unsupported game type, so callers can't tell
  // them apart.
  return provider ? provider->GetData(parameters.GameMode, parameters.Difficulty, parameters.Range)
                  : std::nullopt;
}

int StatisticsUtils::CountDailyWins(base::GameMode mode, base::LevelDifficulty difficulty) {
  const auto* provider = core::ProjectContext::GetInstance<DcStatisticsProvider>();
  // Without a provider for daily challenges there are no wins to count, hence 0.
  return provider ? provider->CountWins(mode, difficulty) : 0;
}

}  // namespace statistics
