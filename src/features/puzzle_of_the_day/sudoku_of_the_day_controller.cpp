#include "features/puzzle_of_the_day/sudoku_of_the_day_controller.h"

#include "base/number_text.h"
#include "base/terms/window_ids.h"
#include "features/puzzle_of_the_day/screens/leaderboard_controller.h"
#include "ui/windows/windows_manager.h"

namespace puzzle_of_the_day {

SudokuOfTheDayController::SudokuOfTheDayController(Services services) : _services(std::move(services)) {
  const auto& passed = _services.Serialization.Data().PassedLevel;
  _services.Model.LastTimePassedTimestamp = passed.Timestamp;
  _services.Model.PassedTime = passed.Time;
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
  _services.Generator.Update(Model().UtcNow());
}

void SudokuOfTheDayController::HandleLevelResolved(const base::LevelSignalData& level) {
  if (level.GameType != base::GameType::SudokuOfTheDay) return;
  OnSudokuOfTheDayWin(base::ParseNumber<int>(level.Id).value_or(0), static_cast<int>(level.Time * 1000),
                      level.Difficulty);
}

void SudokuOfTheDayController::OnSudokuOfTheDayWin(int levelId, int milliseconds,
                                                   base::LevelDifficulty difficulty) {
  SudokuOfTheDayModel& model = _services.Model;
  const auto day = static_cast<std::uint64_t>(model.TodayTimestamp());
  model.PassedLevel = _services.Data.GetLevelData(levelId, difficulty);
  model.PassedTime = milliseconds;
  model.LastTimePassedTimestamp = day;

  // Update the saved record before calculating the places, because the generator reads the won level from it
  // if the model doesn't contain that level.
  auto& saved = _services.Serialization.Data();
  saved.PrevLevel = std::exchange(saved.PassedLevel, {.Timestamp = day,
                                                      .Time = milliseconds,
                                                      .LevelId = static_cast<std::uint16_t>(levelId),
                                                      .CountryCode = model.CountryCode,
                                                      .Difficulty = static_cast<std::uint8_t>(difficulty)});
  _services.Generator.GeneratePlayerScores();
  const base::DateTime endOfDay = model.UtcNow().Date().AddDays(1) - base::TimeSpan::FromMinutes(1);
  const PlayerPlaces places = _services.Generator.CalculatePlayerPlaces(endOfDay, difficulty);
  saved.PassedLevel.GlobalPlace = places.Global;
  saved.PassedLevel.LocalPlace = places.Local;
  saved.PassedLevel.Rating = places.Rating;
  saved.Statistic[day] = saved.PassedLevel.Difficulty;
  _services.Serialization.SaveData();
  UpdateData();
}

}  // namespace puzzle_of_the_day
