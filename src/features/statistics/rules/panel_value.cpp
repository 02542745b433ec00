/*
 * Turns one figure of StatisticsData into the text of a panel. GetPanelValue looks up the panel's
 * name in a table, whose entry picks the member and the function that formats it. The formatting
 * functions compare the value with that of the previous period and add the change and its
 * direction. A missing current value gives a default PanelValue, which shows a dash.
 */
#include "features/statistics/rules/panel_value.h"

#include <stdexcept>

#include "base/time_utils.h"
#include "menu/play_time_text.h"

namespace statistics {

namespace {
using Period = std::optional<StatisticsData>;

DynamicsState GetDynamicsState(bool isBetter) {
  return isBetter ? DynamicsState::Better : DynamicsState::Worse;
}

// Expects a ratio, not a percentage: 0.456 becomes "46%". A negative change keeps its minus sign.
std::string FormatPercent(float ratio) {
  return std::to_string(base::RoundToInt(ratio * 100)) + "%";
}

// Adapts a formatting function and a member to the common signature of the table. Both kinds of
// member work, because a plain int converts to the std::optional parameter.
template <auto MakeValue, auto Member>
PanelValue WithChange(const Period& current, const Period& previous) {
  if (!current) return {};
  return previous ? MakeValue(*current.*Member, *previous.*Member)
                  : MakeValue(*current.*Member, std::nullopt);
}

// Passes no previous period on, so the panel shows its value without a change.
template <auto Member>
PanelValue WithoutChange(const Period& current, const Period&) {
  return WithChange<MakeCountValue, Member>(current, std::nullopt);
}

using Data = StatisticsData;
// Each entry must pair a member with a function for its unit: ratios need MakePercentValue, and
// seconds need MakeDurationValue. A new panel only needs a line here.
constexpr std::pair<std::string_view, PanelValue (*)(const Period&, const Period&)> Panels[] = {
    {"games_started", WithChange<MakeCountValue, &Data::GamesStarted>},
    {"games_won", WithChange<MakeCountValue, &Data::GamesWon>},
    {"win_rate", WithChange<MakePercentValue, &Data::WinRate>},
    {"wins_without_mistakes", WithChange<MakeCountValue, &Data::WinsWithNoMistakes>},
    {"best_time", WithChange<MakeDurationValue, &Data::BestTime>},
    {"average_time", WithChange<MakeDurationValue, &Data::AverageTime>},
    {"best_score", WithChange<MakeCountValue, &Data::BestScore>},
    {"average_score", WithChange<MakeCountValue, &Data::AverageScore>},
    {"win_streak", WithoutChange<&Data::CurrentWinStreak>},
    {"best_win_streak", WithChange<MakeCountValue, &Data::BestWinStreak>},
    {"days_streak", WithoutChange<&Data::DaysStreak>},
    {"cups_won", WithChange<MakeCountValue, &Data::CupsWon>},
    {"sudoku_of_the_day_won", WithChange<MakeCountValue, &Data::SudokuOfTheDayWon>},
    {"best_score_day", WithoutChange<&Data::DailyBestScore>},
    {"best_score_week", WithoutChange<&Data::WeeklyBestScore>},
    {"best_score_month", WithoutChange<&Data::MonthlyBestScore>},
    {"best_score_all_time", WithoutChange<&Data::AllTimeBestScore>},
};
}  // namespace

// A missing previous value is replaced by the current one, which makes the change 0 and leaves the
// change text empty. With 12 now and 15 before, the result is "12", "-3" and Worse.
PanelValue MakeCountValue(std::optional<int> current, std::optional<int> previous) {
  if (!current) return {};
  const int change = *current - previous.value_or(*current);
  if (change == 0) return {std::to_string(*current)};
  return {std::to_string(*current), std::to_string(change), GetDynamicsState(change > 0)};
}

// The change is the difference between the two ratios, in percentage points: 0.5 after 0.25 gives
// "50%", "25%" and Better.
PanelValue MakePercentValue(std::optional<float> current, std::optional<float> previous) {
  if (!current) return {};
  const float change = *current - previous.value_or(*current);
  if (change == 0) return {FormatPercent(*current)};
  return {FormatPercent(*current), FormatPercent(change), GetDynamicsState(change > 0)};
}

// Both times are rounded before subtracting, so 90.2 after 90.4 seconds counts as no change. With
// 85 after 90 seconds, the change is -5: the text is built from the absolute value with the minus
// sign put in front, and the state is Better.
PanelValue MakeDurationValue(std::optional<float> current, std::optional<float> previous) {
  if (!current) return {};
  const int change = base::RoundToSeconds(*current) - base::RoundToSeconds(previous.value_or(*current));
  if (change == 0) return {menu::PlayTimeText(*current)};
  return {menu::PlayTimeText(*current),
          (change < 0 ? "-" : "") + menu::PlayTimeText(static_cast<float>(std::abs(change))),
          GetDynamicsState(change < 0)};
}

// The name is checked even if both periods are empty, so a misspelled panel throws instead of
// showing a dash.
PanelValue GetPanelValue(std::string_view name, const Period& current, const Period& previous) {
  for (const auto& [panel, makeValue] : Panels)
    if (panel == name) return makeValue(current, previous);
  throw std::invalid_argument("unknown statistics panel " + std::string(name));
}

}  // namespace statistics
