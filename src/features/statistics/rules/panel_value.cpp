#include "features/statistics/rules/panel_value.h"

#include <stdexcept>

#include "base/time_utils.h"
#include "menu/play_time_text.h"

namespace statistics {

namespace {
using Period = std::optional<StatisticsData>;

DynamicsState StateOf(bool isBetter) {
  return isBetter ? DynamicsState::Better : DynamicsState::Worse;
}

std::string PercentText(float ratio) {
  return std::to_string(base::RoundToInt(ratio * 100)) + "%";
}

template <auto MakeValue, auto Member>
PanelValue WithChange(const Period& current, const Period& previous) {
  if (!current) return {};
  return previous ? MakeValue(*current.*Member, *previous.*Member)
                  : MakeValue(*current.*Member, std::nullopt);
}

template <auto Member>
PanelValue WithoutChange(const Period& current, const Period&) {
  return WithChange<CountValue, Member>(current, std::nullopt);
}

using Data = StatisticsData;
constexpr std::pair<std::string_view, PanelValue (*)(const Period&, const Period&)> Panels[] = {
    {"games_started", WithChange<CountValue, &Data::GamesStarted>},
    {"games_won", WithChange<CountValue, &Data::GamesWon>},
    {"win_rate", WithChange<PercentValue, &Data::WinRate>},
    {"wins_without_mistakes", WithChange<CountValue, &Data::WinsWithNoMistakes>},
    {"best_time", WithChange<DurationValue, &Data::BestTime>},
    {"average_time", WithChange<DurationValue, &Data::AverageTime>},
    {"best_score", WithChange<CountValue, &Data::BestScore>},
    {"average_score", WithChange<CountValue, &Data::AverageScore>},
    {"win_streak", WithoutChange<&Data::CurrentWinStreak>},
    {"best_win_streak", WithChange<CountValue, &Data::BestWinStreak>},
    {"days_streak", WithoutChange<&Data::DaysStreak>},
    {"cups_won", WithChange<CountValue, &Data::CupsWon>},
    {"sudoku_of_the_day_won", WithChange<CountValue, &Data::SudokuOfTheDayWon>},
    {"best_score_day", WithoutChange<&Data::DailyBestScore>},
    {"best_score_week", WithoutChange<&Data::WeeklyBestScore>},
    {"best_score_month", WithoutChange<&Data::MonthlyBestScore>},
    {"best_score_all_time", WithoutChange<&Data::AllTimeBestScore>},
};
}  // namespace

PanelValue CountValue(std::optional<int> current, std::optional<int> previous) {
  if (!current) return {};
  const int change = *current - previous.value_or(*current);
  if (change == 0) return {std::to_string(*current)};
  return {std::to_string(*current), std::to_string(change), StateOf(change > 0)};
}

PanelValue PercentValue(std::optional<float> current, std::optional<float> previous) {
  if (!current) return {};
  const float change = *current - previous.value_or(*current);
  if (change == 0) return {PercentText(*current)};
  return {PercentText(*current), PercentText(change), StateOf(change > 0)};
}

PanelValue DurationValue(std::optional<float> current, std::optional<float> previous) {
  if (!current) return {};
  const int change = base::RoundToSeconds(*current) - base::RoundToSeconds(previous.value_or(*current));
  if (change == 0) return {menu::PlayTimeText(*current)};
  return {menu::PlayTimeText(*current),
          (change < 0 ? "-" : "") + menu::PlayTimeText(static_cast<float>(std::abs(change))),
          StateOf(change < 0)};
}

PanelValue ValueOfPanel(std::string_view name, const Period& current, const Period& previous) {
  for (const auto& [panel, read] : Panels)
    if (panel == name) return read(current, previous);
  throw std::invalid_argument("unknown statistics panel " + std::string(name));
}

std::string ColourPlaceholder(std::string_view sentence, base::Colour colour) {
  const std::u32string text = base::ToCodePoints(sentence);
  const std::size_t start = text.find(U"{0}");
  if (start == text.npos) throw std::invalid_argument("Key not found");
  const std::size_t end = std::min(text.find_first_not_of(U" \u00A0%", start + 3), text.size());
  return base::Format("{0}<color={1}>{2}</color>{3}", base::ToUtf8(text.substr(0, start)), colour.ToHex(),
                      base::ToUtf8(text.substr(start, end - start)), base::ToUtf8(text.substr(end)));
}

}  // namespace statistics
