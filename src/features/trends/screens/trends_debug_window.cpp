/*
 * Runs a separate Trends object on simulated levels and prints the trend that results. OnInit
 * builds it from the game's texts, percentiles and configuration, but with saved values held in
 * memory and the dates of the date control. Each button then sends the events of one level through
 * SimulateGame. The object lives as long as the window, so counts grow from one tap to the next.
 */
#include "features/trends/screens/trends_debug_window.h"

#include "core/services/project_context.h"
#include "ui/windows/windows_manager.h"

namespace trends {

using base::GameType;

void TrendsDebugWindow::Describe(engine::Fields& fields) {
  AbstractWindowViewController::Describe(fields);
  fields("date", _date);
  fields("score", _score);
  fields("time", _time);
  fields("mistakes", _mistakes);
  fields("trend", _trendText);
  fields("win", _winButton);
  fields("winDaily", _winDailyButton);
  fields("lose", _loseButton);
  fields("close", _closeButton);
}

// Trends is created here and not with the other members because it needs the date control. That
// control can switch to another date provider in its OnCreate, which therefore has to come first.
void TrendsDebugWindow::OnInit() {
  using core::ProjectContext;
  _trends.emplace(
      TrendServices{.Texts = ProjectContext::Get<ui::LocalizationController>(),
                    .SavedValues = _savedValues,
                    .Dates = _date->Dates(),
                    .Percentiles = ProjectContext::Get<statistics::IUsersBeatenPercentileProvider>(),
                    .Config = ProjectContext::Get<TrendsConfigContainer>(),
                    .Statistics = _statistics,
                    .DailyWins = statistics::StatisticsUtils::CountDailyWins});
}

void TrendsDebugWindow::OnSubscribe() {
  _clicks.Add(_winButton, [this] { SimulateGame(GameType::Default, true); });
  _clicks.Add(_winDailyButton, [this] { SimulateGame(GameType::DailyChallenge, true); });
  _clicks.Add(_loseButton, [this] { SimulateGame(GameType::Default, false); });
  _clicks.Add(_closeButton, [this] { OnBackKey(); });
}

bool TrendsDebugWindow::OnBackKey() {
  Manager().Back();
  return true;
}

// Plays one level, always classic and easy, from start to result. The events must come before the
// query because the providers answer from what they have recorded.
void TrendsDebugWindow::SimulateGame(GameType gameType, bool isWin) {
  constexpr auto Mode = base::GameMode::Classic;
  constexpr auto Difficulty = base::LevelDifficulty::Easy;
  game::TrendRegistrant trendRegistrant(&*_trends);
  trendRegistrant.StartNewGame(gameType, Mode, Difficulty);
  if (gameType == GameType::DailyChallenge)
    trendRegistrant.DcWin(gameType, Mode, Difficulty, _date->Dates().Today());
  trendRegistrant.Win(gameType, Mode, Difficulty, isWin);
  _trendText->SetText({});
  // A loss has been recorded by now, but it shows no trend and sends no score, mistakes or time.
  if (!isWin) return;
  trendRegistrant.Score(gameType, Mode, Difficulty, _score->Value());
  trendRegistrant.MistakesCount(gameType, Mode, Difficulty, _mistakes->Value());
  trendRegistrant.Time(gameType, Mode, Difficulty, static_cast<float>(_time->Value()));
  const auto trend = _trends->TryGetCurrentTrend(gameType, Mode, Difficulty);
  if (!trend) return;
  // Marks the trend as shown, as after a real level, so the next simulated level takes it into
  // account.
  _trends->SetLastSelectedTrend(gameType, Mode, Difficulty, *trend);
  _trendText->SetText(trend->Description);
}

}  // namespace trends
