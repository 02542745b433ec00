#include "features/puzzle_of_the_day/sudoku_of_the_day_controller.h"

#include "base/number_text.h"
#include "base/terms/window_ids.h"
#include "features/puzzle_of_the_day/clock/day_timestamp.h"
#include "features/puzzle_of_the_day/screens/leaderboard_controller.h"
#include "ui/windows/windows_manager.h"

namespace puzzle_of_the_day {

SudokuOfTheDayController::SudokuOfTheDayController(Services services) : _services(std::move(services)) {
  _scope.Listen(_services.Signals.LevelResolved, [this](const auto& level) { HandleLevelResolved(level); });
  _scope.Listen(_services.Signals.SudokuOfTheDayWidgetClicked, [this] { OnWidgetClicked(); });
}

void SudokuOfTheDayController::OnWidgetClicked() {
  constexpr std::string_view Menu = base::WindowsId::MainMenuWindow;
  if (!Model().IsInternetAvailable()) return;
  if (Model().PassedToday()) {
    _services.Analytics.SendScreenAction(Menu, "results");
    return OpenLeaderboard(Menu);
  }
  SudokuOfTheDayAnalytics::SendScreenActionWithoutPlace(Menu, "play");
  StartLevel();
}

void SudokuOfTheDayController::OpenLeaderboard(std::string_view placement) {
  _services.Windows().Open<SudokuOfTheDayLeaderboardController>(
      SudokuOfTheDayLeaderboardConfig{std::string(placement)});
}

void SudokuOfTheDayController::UpdateData() {
  _services.LeaderboardGenerator.Update(Model().LeaderboardTime());
}

void SudokuOfTheDayController::HandleLevelResolved(const base::LevelSignalData& level) {
  if (level.GameType != base::GameType::SudokuOfTheDay) return;
  const int levelId = base::ParseNumber<int>(level.Id).value_or(0);
  const int milliseconds = static_cast<int>(level.Time * 1000);
  OnSudokuOfTheDayWin(levelId, milliseconds, level.Difficulty);
}

void SudokuOfTheDayController::OnSudokuOfTheDayWin(int levelId, int milliseconds,
                                                   base::LevelDifficulty difficulty) {
  const auto day = static_cast<std::uint64_t>(_services.Starter.GetDayOfStartedLevel());
  auto& savedData = _services.Serialization.Data();
  savedData.PrevLevel = savedData.PassedLevel;
  savedData.PassedLevel = {.Timestamp = day,
                           .Time = milliseconds,
                           .LevelId = static_cast<std::uint16_t>(levelId),
                           .CountryCode = Model().CountryCode,
                           .Difficulty = static_cast<std::uint8_t>(difficulty)};
  _services.Model.SolvedAfterMidnight = !Model().PassedToday();
  StorePredictedFinalPlaces(difficulty);
  savedData.Statistic[day] = savedData.PassedLevel.Difficulty;
  _services.Serialization.SaveData();
  UpdateData();
}

void SudokuOfTheDayController::StorePredictedFinalPlaces(base::LevelDifficulty difficulty) {
  auto& passedLevel = _services.Serialization.Data().PassedLevel;
  const base::DateTime endOfDay = EndOfDay(static_cast<std::int64_t>(passedLevel.Timestamp));
  const PlayerPlaces places = _services.LeaderboardGenerator.CalculatePlayerPlaces(endOfDay, difficulty);
  passedLevel.GlobalPlace = places.Global;
  passedLevel.LocalPlace = places.Local;
  passedLevel.Rating = places.Rating;
}

}  // namespace puzzle_of_the_day
