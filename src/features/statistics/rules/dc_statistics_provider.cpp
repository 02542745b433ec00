/*
 * Adds the figures that only daily challenges have to those of the base class: the days in a row
 * with a win, and the cups. GetData first lets the base class read the common figures in its own
 * transaction, then completes the same object in a second one. Cups come from the monthCompleted
 * signal, which Initialize subscribes to; each signal inserts a row that CupsSql counts later.
 */
#include "features/statistics/rules/dc_statistics_provider.h"

#include "base/runtime.h"
#include "base/time_utils.h"

namespace statistics {

namespace {
// WinTimesSql and WinsOfDifficultySql cover all time. CupsSql only counts cups from the selected period.
constexpr const char* WinTimesSql =
    "SELECT won.time_unix AS time FROM started_levels AS game JOIN dc_completed_levels AS won USING (id) "
    "WHERE mode = @mode AND game_type = @game_type ORDER BY game.time_unix DESC, id DESC";
// Needs no condition on the game type, because the join keeps only levels that are in
// dc_completed_levels.
constexpr const char* WinsOfDifficultySql =
    "SELECT COUNT(*) AS games FROM dc_completed_levels JOIN started_levels USING (id) "
    "WHERE mode = @mode AND difficulty = @difficulty";
// Cups are selected by the time of receipt alone, so the count is the same for each game mode and
// difficulty.
constexpr const char* CupsSql =
    "SELECT COUNT(*) AS games FROM cups WHERE receipt_time_unix >= @from AND receipt_time_unix < @to";

// Returns the number of consecutive days with a win, up to today or yesterday.
int CountDaysInARow(const std::vector<core::DbRow>& winsNewestFirst) {
  // Starting from today's local date keeps a streak alive that ended yesterday. If today is the
  // 10th and the wins are on the 10th, 10th, 9th and 7th, the result is 2: the second win of the
  // 10th is skipped, and the gap of 2 days before the 7th ends the loop.
  base::DateTime previousDay = base::Runtime::Current().clock->Now().Date();
  int dayCount = 0;
  for (const core::DbRow& win : winsNewestFirst) {
    const base::DateTime day = base::TimestampToDateTime(win.Integer("time"), base::DateKind::Local).Date();
    const double gapInDays = (previousDay - day).TotalDays();
    if (gapInDays > 1) break;
    // The first win may also have a gap of 0, when it was won today. Checking dayCount makes sure
    // that this day is still counted once.
    const bool isDayCounted = dayCount > 0 && gapInDays < 1;
    if (isDayCounted) continue;
    previousDay = day;
    ++dayCount;
  }
  return dayCount;
}
}  // namespace

// The level condition leaves out the difficulty, so GetData and ClearStatistics cover all
// difficulties of the mode, whichever one the caller passes.
DcStatisticsProvider::DcStatisticsProvider(core::DbProvider& database)
    : DatabaseStatisticsProvider(database, base::GameType::DailyChallenge,
                                 {.levelCondition = "mode = @mode AND game_type = @game_type",
                                  .winsTable = "dc_completed_levels",
                                  .resultsTable = "dc_statistics",
                                  .savedGamesTable = "dc_saved_progress",
                                  // This table has no column for the game mode, so its rows count
                                  // for every mode.
                                  .savedGamesCondition = "TRUE"}) {}

// The date in the signal is ignored, because a cup is stored with the time at which it is
// received.
void DcStatisticsProvider::Initialize(base::Signal<base::DateTime>& monthCompleted) {
  Subscribe(monthCompleted, [this](base::DateTime) { DcControllerOnMonthCompleted(); });
}

// The empty range only fills the parameters of Query; the statement doesn't use them. It has no
// placeholders either, so it doesn't go through BuildSql.
int DcStatisticsProvider::CountWins(base::GameMode mode, base::LevelDifficulty difficulty) const {
  const auto count = [&](core::DbCommand& command) {
    return Query(command, base::GameType::DailyChallenge, mode, difficulty, {}).Count(WinsOfDifficultySql);
  };
  return Database().DoTransactionCommand(count, "DcStatisticsProvider");
}

std::optional<StatisticsData> DcStatisticsProvider::GetData(base::GameMode mode,
                                                            base::LevelDifficulty difficulty,
                                                            const DateRange& range) const {
  std::optional<StatisticsData> data = DatabaseStatisticsProvider::GetData(mode, difficulty, range);
  // Without any started level in the range there is no page, even if the player received a cup in
  // it.
  if (!data) return std::nullopt;
  // The figures cover all difficulties, so the one that was passed in would be misleading here.
  data->LevelDifficulty = base::LevelDifficulty::Undefined;
  const auto addDailyFigures = [&](core::DbCommand& command) {
    const Query query(command, base::GameType::DailyChallenge, mode, difficulty, range);
    // The streak ignores the range and always refers to the current day, while the cups below
    // respect it.
    data->DaysStreak = CountDaysInARow(query.Run(WinTimesSql));
    data->CupsWon = query.Count(CupsSql);
  };
  Database().DoTransactionCommand(addDailyFigures, "DcStatisticsProvider");
  return data;
}

void DcStatisticsProvider::DcControllerOnMonthCompleted() {
  const auto addCup = [](core::DbCommand& command) {
    command.Execute(
        "INSERT INTO cups (receipt_time_unix) VALUES (@receipt_time_unix)",
        {{"@receipt_time_unix", base::ToUnixTimestamp(base::Runtime::Current().clock->UtcNow())}});
  };
  Database().DoTransactionCommand(addCup, "DcStatisticsProvider");
}

}  // namespace statistics
