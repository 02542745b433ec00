/*
 * Copies the old app's trend records into the new store, for the daily challenge and for each of
 * the old difficulties. MigrateTrends drives a TrendCopier, whose Copy reads and writes a number
 * under the same key and leaves out missing, zero and negative ones, so that they don't replace
 * anything. The last shown trend is different: both its key and its value are translated.
 */
#include "features/migration/ios/trends.h"

#include "base/runtime.h"
#include "base/terms/game_modes.h"
#include "base/text.h"
#include "base/time_utils.h"
#include "features/trends/rules/trend_types.h"

namespace migration {

namespace {
constexpr base::GameMode ImportedGameMode = base::GameModeHelper::CurrentGameMode;
using TrendKeys = trends::TrendsDataKeys;

// Some old names look alike but mean different trends, such as "win_game" and "win_games". A
// missing setting or a name that isn't listed gives None, and CopyLastShownTrend then stores
// nothing.
trends::TrendType ConvertTrendType(std::string_view name) {
  using enum trends::TrendType;
  constexpr std::pair<std::string_view, trends::TrendType> Names[]{
      {"winrate", WinRateImprove},
      {"weekly_rate", WeeklyWinRate},
      {"streak_game", WinStreak},
      {"win_streak", WinStreakRecord},
      {"win_games", WinGamesStage},
      {"win_game", WinGamesCount},
      {"one_day_wins", WinGamesToday},
      {"time_record", TimeRecord},
      {"average_time", AverageTime},
      {"score_record", ScoreRecord},
      {"average_point", AverageScore},
      {"zero_mistake_streak", WinStreakWithoutMistakes},
      {"zero_mistake_game", MistakelessGames},
      {"day_streak", DaysStreak},
      {"users_beat", UsersBeaten}};
  for (const auto& [oldName, type] : Names)
    if (oldName == name) return type;
  return None;
}

// Holds references, so the settings and the store must outlive the copier.
struct TrendCopier {
  const SettingsDTO& old;
  core::IDataProvider& store;

  template <class T>
  void Copy(std::string_view name, const std::string& suffix = {}) const {
    const std::string key = std::string(name) + suffix;
    const std::optional<T> value = old.TryGet<T>(key);
    if (value && *value > 0) store.SetValue(key, *value);
  }
  void CopyRecords(const std::string& suffix) const {
    Copy<float>(TrendKeys::TimeRecord, suffix);
    Copy<float>(TrendKeys::WinRateImprove, suffix);
    // The games count belongs to the win rate above and has the same key plus a postfix, but it is
    // an int.
    Copy<int>(TrendKeys::WinRateImprove, suffix + std::string(TrendKeys::GamesCountPostfix));
  }
  void CopyLastShownTrend(const std::string& key, const trends::GameKind& kind) const {
    const trends::TrendType type = ConvertTrendType(old.Text(key));
    if (type != trends::TrendType::None) store.SetValue(TrendKeys::GetLastTrendKey(kind), type);
  }
  void CopyDayStreak() const {
    const std::string lastWin = std::string(TrendKeys::DayStreak) + std::string(TrendKeys::LastWinPostfix);
    const auto seconds = old.TryGet<std::int64_t>(lastWin);
    // An empty optional compares as less than 0, so a missing date ends here too. The length of
    // the streak isn't copied without its date.
    const bool hasStreak = seconds > 0;
    if (!hasStreak) return;
    store.SetValue(lastWin, base::TimestampToDateTime(*seconds, base::DateKind::Local));
    Copy<int>(TrendKeys::DayStreak, std::string(TrendKeys::DaysStreakPostfix));
  }
  void CopyWinsOfYesterdayAndToday() const {
    Copy<int>(TrendKeys::YesterdayWinsKey);
    Copy<int>(TrendKeys::TodayWinsKey);
    // The dates come from the clock, not from the old settings, and are written even if neither
    // count was copied.
    const base::DateTime today = base::Runtime::Current().clock->Now().Date();
    store.SetValue(TrendKeys::YesterdayDateKey, today.AddDays(-1));
    store.SetValue(TrendKeys::TodayDateKey, today);
  }
};
}  // namespace

void MigrateTrends(const SettingsDTO& oldSettings, core::IDataProvider& store) {
  const TrendCopier trends{oldSettings, store};
  trends.CopyLastShownTrend(
      "trend_last_dc", {base::GameType::DailyChallenge, ImportedGameMode, base::LevelDifficulty::Undefined});
  const std::string dailyChallengeSuffix;
  trends.CopyRecords(dailyChallengeSuffix);
  for (const base::LevelDifficulty difficulty : OldIosDifficulties) {
    const std::string name(base::NameOf(difficulty));
    // The names keep their case in this suffix, while the old key of the last trend needs the
    // difficulty in lower case.
    const std::string suffix = "_" + std::string(base::NameOf(ImportedGameMode)) + "_" + name;
    trends.CopyLastShownTrend("trend_last_st_" + base::ToLower(name),
                              {base::GameType::Default, ImportedGameMode, difficulty});
    trends.Copy<int>(TrendKeys::ScoreRecord, suffix);
    trends.CopyRecords(suffix);
  }
  trends.CopyDayStreak();
  trends.Copy<int>(TrendKeys::MistakelessGames);
  trends.CopyWinsOfYesterdayAndToday();
}

}  // namespace migration
