/*
 * Holds the fixed table that ties each trend type to its analytics id, storage key and text, and
 * searches it in both directions: by type when a provider is created, and by analytics id when a
 * shown trend is reported back. It also builds the keys for the last shown trend and runs an
 * action for all combinations of game type, mode and difficulty.
 */
#include "features/trends/rules/trend_types.h"

#include <stdexcept>

#include "base/terms/game_modes.h"
#include "base/text.h"

namespace trends {

namespace {
using Keys = TrendsDataKeys;
// A type needs a row here before a provider for it can be created. Analytics ids must be unique,
// because FindTrendType() returns the first match. Mind the similar names: "win_streak" is the
// record, while the plain streak is "streak_game". Localization keys may repeat, as for
// WinGamesStage and WinGamesCount.
constexpr TrendIdentity Identities[] = {
    {TrendType::WinRateImprove, "winrate", Keys::WinRateImprove, "trends_win_rate_improve"},
    {TrendType::WeeklyWinRate, "weekly_rate", Keys::WeeklyWinRate, "trends_weekly_win_rate"},
    {TrendType::WinStreak, "streak_game", Keys::WinStreak, "trends_win_streak"},
    {TrendType::WinStreakRecord, "win_streak", Keys::WinStreakRecord, "trends_win_streak_record"},
    {TrendType::WinGamesStage, "win_games", Keys::WinGamesStage, "trends_win_games"},
    {TrendType::WinGamesCount, "win_game", Keys::WinGamesCount, "trends_win_games"},
    {TrendType::WinGamesToday, "one_day_wins", Keys::WinGamesToday, "trends_today_wins"},
    {TrendType::TimeRecord, "time_record", Keys::TimeRecord, "trends_time_record"},
    {TrendType::AverageTime, "average_time", Keys::AverageTime, "trends_average_time"},
    {TrendType::ScoreRecord, "points_record", Keys::ScoreRecord, "trends_score_record"},
    {TrendType::AverageScore, "average_point", Keys::AverageScore, "trends_average_score"},
    {TrendType::WinStreakWithoutMistakes, "zero_mistake_streak", Keys::WinStreakWithoutMistakes,
     "trends_mistakeless_streak"},
    {TrendType::MistakelessGames, "zero_mistake_game", Keys::MistakelessGames, "trends_mistakeless_games"},
    {TrendType::DaysStreak, "day_streak", Keys::DayStreak, "trends_dc_day_streak"},
    {TrendType::UsersBeaten, "users_beat", Keys::UsersBeaten, "trends_users_beat"},
    {TrendType::Mock1, "trends_mock1", Keys::Mock1, "trends_mock1"},
    {TrendType::Mock2, "trends_mock2", Keys::Mock2, "trends_mock2"},
};
}  // namespace

void ForEachGameKind(const std::function<void(const GameKind&)>& action) {
  for (const base::GameType type : base::AllGameTypes)
    for (const base::GameMode mode : base::AllGameModes)
      for (const base::LevelDifficulty difficulty : base::AllLevelDifficulties)
        action({type, mode, difficulty});
}

std::string TrendsDataKeys::GetLastTrendKey(const GameKind& kind) {
  // Daily challenges share one key for all modes and difficulties, so a trend shown at one
  // difficulty is also skipped at the next. Other game types remember it for each combination.
  if (kind.GameType == base::GameType::DailyChallenge)
    return base::Format("last_trend_key_{0}", base::NameOf(kind.GameType));
  return base::Format("last_trend_key_{0}_{1}_{2}", base::NameOf(kind.GameType), base::NameOf(kind.GameMode),
                      base::NameOf(kind.Difficulty));
}

const TrendIdentity& GetTrendIdentity(TrendType type) {
  // The result refers to the constant table, so TrendProviderBase can keep the reference for its
  // whole life.
  for (const TrendIdentity& identity : Identities)
    if (identity.Type == type) return identity;
  throw std::out_of_range("unknown trend type");
}

TrendType FindTrendType(std::string_view analyticsId) {
  for (const TrendIdentity& identity : Identities)
    if (identity.AnalyticsId == analyticsId) return identity.Type;
  return TrendType::None;
}

}  // namespace trends
