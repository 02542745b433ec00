/*
 * Builds the events for a finished level and for autocompletion, and passes screen events on to
 * ScreensAnalytics. The finish event grows in stages: id and difficulty from CreateLevelEvent(),
 * counters from the board model, then data that depends on the rules and the installed features.
 * It is sent once, at the end.
 */
#include "game/analytics/level_reports.h"

#include <array>

#include "game/analytics/sudoku_analytics.h"
#include "platform/analytics/difficulty_label.h"
#include "platform/analytics/screens_analytics.h"

namespace game {

using platform::VardimontAnalytics;

void LevelReports::SendFinishAnyGame(BoardModel& model, const Finish& finish) {
  const LevelStatistics& statistics = model.Data().Statistics;
  // The model must already hold its Analytics object, which is dereferenced here.
  const LevelAnalyticsData& counters = *model.Data().Analytics;
  // std::visit needs the same return type for every alternative of the variant, so the lambda
  // names core::Json explicitly.
  const core::Json trendParameter =
      std::visit([](const auto& value) -> core::Json { return value; }, finish.Trend.TrendParameter);

  VardimontAnalytics event = CreateLevelEvent("g_finish_anyGame", model, finish.GameType);
  event.AddParam("time_1s", statistics.Time1S())
      .AddParam("undos", counters.Undos)
      .AddParam("erases", counters.Erases)
      .AddParam("hints", counters.HintsUsed)
      .AddParam("notesFilled", counters.NotesFilled)
      .AddParam("points", statistics.Score)
      .AddParam("trends", finish.Trend.AnalyticsId)
      .AddParam("trends_param", trendParameter)
      .AddParam("count_mistakes", statistics.AllMistakes)
      .AddParam("pregame_wr", finish.IsStartMessageShown ? "yes" : "no")
      .AddParam("smart_hints", counters.HintsSmartUsed)
      .AddParam("mistake_status", finish.MistakesLimit)
      .AddParam("check_status", finish.AutoCheckMistakes);
  // With autocomplete off, these three parameters are absent rather than zero.
  if (_rules.AutocompleteEnabled())
    event.AddParam("streak", counters.AutocompleteStreaks)
        .AddParam("autocomplete_error_corr", counters.AutocompleteCorrections)
        .AddParam("autocomplete_digits", counters.AutocompleteFills);
  _features.AddDiffProgress(event);
  // Reports the number of entries in the collection, so 0 means that the mode exists but wasn't
  // used.
  if (_rules.FastModeExists()) event.AddParam("fast_mode", counters.FastModeFilledCell.size());
  // AddSudokuOfTheDay() doesn't know the game type and would add a place to other games too, so
  // the check has to be here.
  if (finish.GameType == base::GameType::SudokuOfTheDay) _features.AddSudokuOfTheDay(event);
  _features.AddExperience(event);
  _features.AddBestScores(event, model.Config().Difficulty);
  event.AddParam("start_numbers", model.Cells().CountPresetCells()).Send();
}

void LevelReports::SendAutocomplete(const LevelConfig& config, AutocompleteType type, int sequenceCount,
                                    int playSeconds) {
  // The index is the numeric value of AutocompleteType, so the names must stay in the enum's
  // order: value 3 gives "final". A value above 4 makes at() throw std::out_of_range.
  static constexpr std::array<std::string_view, 5> TypeNames{"block", "row", "column", "final", "series"};
  VardimontAnalytics::Create("g_autocomplete")
      .AddParam("levelId", config.LevelId)
      .AddParam("difficulty", platform::GetDifficultyName(config.Difficulty))
      .AddParam("type", TypeNames.at(static_cast<std::size_t>(type)))
      .AddParam("count", sequenceCount)
      .AddParam("time_1s", playSeconds)
      .Send();
}

void LevelReports::SendScreen(std::string_view screen, std::string_view from) {
  platform::ScreensAnalytics::SendScreen(screen, from);
}

void LevelReports::SendScreenAction(std::string_view screen, std::string_view action) {
  platform::ScreensAnalytics::SendScreenAction(screen, action);
}

}  // namespace game
