// The types of trends (progress lines on the win screen), and the keys for storing their values.
#pragma once

#include <string>
#include <string_view>

#include "base/enum_names.h"
#include "game/core/play/level_services.h"

namespace trends {

// These numbers are stored, so don't change them.
enum class TrendType {
  // The value read when no trend was shown yet, and the result for an unknown analytics id. It has
  // no TrendIdentity.
  None = 0,
  // A new type can take any free number, but must not reuse one that may already be stored.
  WinRateImprove = 10,
  WeeklyWinRate = 11,
  WinStreak = 20,
  WinStreakRecord = 21,
  WinGamesStage = 22,
  WinGamesCount = 23,
  WinGamesToday = 24,
  TimeRecord = 30,
  AverageTime = 31,
  ScoreRecord = 40,
  AverageScore = 41,
  WinStreakWithoutMistakes = 50,
  MistakelessGames = 51,
  DaysStreak = 60,
  UsersBeaten = 70,
  // The mock types have an identity, but are in neither of the orders from which trends are
  // chosen.
  Mock1 = 9990,
  Mock2 = 9991
};
// Lists the name of each type, None included. A new enumerator needs an entry here as well as a
// row in the table of identities.
constexpr auto NamesOf(TrendType) {
  using enum TrendType;
  return base::EnumNames<TrendType>({{None, "None"},
                                     {WinRateImprove, "WinRateImprove"},
                                     {WeeklyWinRate, "WeeklyWinRate"},
                                     {WinStreak, "WinStreak"},
                                     {WinStreakRecord, "WinStreakRecord"},
                                     {WinGamesStage, "WinGamesStage"},
                                     {WinGamesCount, "WinGamesCount"},
                                     {WinGamesToday, "WinGamesToday"},
                                     {TimeRecord, "TimeRecord"},
                                     {AverageTime, "AverageTime"},
                                     {ScoreRecord, "ScoreRecord"},
                                     {AverageScore, "AverageScore"},
                                     {WinStreakWithoutMistakes, "WinStreakWithoutMistakes"},
                                     {MistakelessGames, "MistakelessGames"},
                                     {DaysStreak, "DaysStreak"},
                                     {UsersBeaten, "UsersBeaten"},
                                     {Mock1, "Mock1"},
                                     {Mock2, "Mock2"}});
}

// The kind of level that a trend or an event belongs to.
struct GameKind {
  // Kinds are often created as {type, mode, difficulty}, so the order of these fields must stay as
  // it is.
  base::GameType GameType = base::GameType::Default;
  base::GameMode GameMode = base::GameMode::Classic;
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
};
void ForEachGameKind(const std::function<void(const GameKind&)>& action);

// Adds the type to what the rest of the game sees. Trends::TryGetCurrentTrend() returns only the
// base part, so the type is lost there and is later found again by its AnalyticsId.
struct TrendDataModel : game::CurrentTrend {
  trends::TrendType TrendType = trends::TrendType::None;
};

// Player data is saved under these strings. If one is changed, the values saved under the old
// string are no longer found.
struct TrendsDataKeys {
  static constexpr std::string_view Mock1 = "trends_mock1";
  static constexpr std::string_view Mock2 = "trends_mock2";
  static constexpr std::string_view WinRateImprove = "trends_current_win_rate";
  static constexpr std::string_view WeeklyWinRate = "trends_weekly_win_rate";
  static constexpr std::string_view ScoreRecord = "trends_game_score_record";
  static constexpr std::string_view AverageScore = "trends_game_average_score";
  static constexpr std::string_view TimeRecord = "trends_game_time_record";
  static constexpr std::string_view AverageTime = "trends_average_time";
  // Counts separately from CurrentWinStreakKey, although both grow with wins: each trend has its
  // own configuration and clears its own values.
  static constexpr std::string_view WinStreak = "trends_win_streak";
  static constexpr std::string_view WinGamesStage = "trends_win_games_stage";
  static constexpr std::string_view WinGamesCount = "trends_win_games_count";
  static constexpr std::string_view WinGamesToday = "trends_win_games_today";
  // The longest streak so far. It only grows until the data is cleared, while CurrentWinStreakKey
  // goes back to 0 after a loss.
  static constexpr std::string_view WinStreakRecord = "trends_win_streak_record";
  static constexpr std::string_view CurrentWinStreakKey = "trends_win_streak_record_current_value";
  // The current streak of levels without mistakes, which goes back to 0. MistakelessGames is a
  // total that mistakes don't reset.
  static constexpr std::string_view WinStreakWithoutMistakes = "trends_win_streak_without_mistakes";
  static constexpr std::string_view MistakelessGames = "trends_mistakeless_games";
  // Only the beginning of a key: the days streak always adds a postfix, and the mode and
  // difficulty if they are kept separately.
  static constexpr std::string_view DayStreak = "trends_day_streak";
  static constexpr std::string_view UsersBeaten = "trends_users_beat";
  // GetDataKey() appends this at the very end, after the mode and difficulty. With neither of
  // them, the date of the last win is saved under "trends_day_streak_last_win_date".
  static constexpr std::string_view LastWinPostfix = "_last_win_date";
  // The number of days, saved next to the date with the same prefix. Both must be deleted
  // together, or the date would no longer fit the number.
  static constexpr std::string_view DaysStreakPostfix = "_streak";
  static constexpr std::string_view GamesCountPostfix = "_games_count";
  static constexpr std::string_view TodayDateKey = "trends_last_today_date_key";
  static constexpr std::string_view TodayWinsKey = "trends_today_wins_key";
  static constexpr std::string_view YesterdayDateKey = "trends_yesterday_date_key";
  static constexpr std::string_view YesterdayWinsKey = "trends_yesterday_wins_key";

  // Returns the key that stores which type of trend was shown last.
  static std::string GetLastTrendKey(const GameKind& kind);
};

// A trend type's names in analytics and stored data, and its localization key.
struct TrendIdentity {
  TrendType Type;
  // Also the way back from a shown trend to its type, so it must differ for each type.
  std::string_view AnalyticsId;
  // The complete key for trends with a single value, or the beginning of it for those that use
  // GetDataKey().
  std::string_view Key;
  // Names the text pattern into which MakeModel() puts its values. Two types may share it.
  std::string_view LocalizationKey;
};
const TrendIdentity& GetTrendIdentity(TrendType type);  // throws std::out_of_range for None
TrendType FindTrendType(std::string_view analyticsId);  // None if the id is unknown

}  // namespace trends
