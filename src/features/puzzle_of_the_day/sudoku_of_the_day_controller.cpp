#include "features/puzzle_of_the_day/sudoku_of_the_day_controller.h"

#include "base/number_text.h"
#include "base/terms/window_ids.h"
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
  _services.LeaderboardGenerator.Update(Model().UtcNow());
}

void SudokuOfTheDayController::HandleLevelResolved(const base::LevelSignalData& level) {
  if (level.GameType != base::GameType::SudokuOfTheDay) return;
  const int levelId = base::ParseNumber<int>(level.Id).value_or(0);
  const int milliseconds = static_cast<int>(level.Time * 1000);
  OnSudokuOfTheDayWin(levelId, milliseconds, level.Difficulty);
}

void SudokuOfTheDayController::OnSudokuOfTheDayWin(int levelId, int milliseconds,
                                                   base::LevelDifficulty difficulty) {
  const auto today = static_cast<std::uint64_t>(Model().TodayTimestamp());
  auto& savedData = _services.Serialization.Data();
  savedData.PrevLevel = savedData.PassedLevel;
  savedData.PassedLevel = {.Timestamp = today,
                           .Time = milliseconds,
                           .LevelId = static_cast<std::uint16_t>(levelId),
                           .CountryCode = Model().CountryCode,
                           .Difficulty = static_cast<std::uint8_t>(difficulty)};
  StorePredictedFinalPlaces(difficulty);
  savedData.Statistic[today] = savedData.PassedLevel.Difficulty;
  _services.Serialization.SaveData();
  UpdateData();
}

void SudokuOfTheDayController::StorePredictedFinalPlaces(base::LevelDifficulty difficulty) {
  const base::DateTime endOfDay = Model().UtcNow().Date().AddDays(1) - base::TimeSpan::FromMinutes(1);
  const PlayerPlaces places = _services.LeaderboardGenerator.CalculatePlayerPlaces(endOfDay, difficulty);
  auto& passedLevel = _services.Serialization.Data().PassedLevel;
  passedLevel.GlobalPlace = places.Global;
  passedLevel.LocalPlace = places.Local;
  passedLevel.Rating = places.Rating;
}

}  // namespace puzzle_of_the_day
