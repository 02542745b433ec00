#include "features/puzzle_of_the_day/rules/analytics.h"

#include "base/text.h"
#include "platform/analytics/screens_analytics.h"

namespace puzzle_of_the_day {
namespace {

constexpr auto CacheLifetime = base::TimeSpan::FromMinutes(5);
constexpr std::string_view TutorialType = "sudoku_day";

void SendWithPlace(platform::VardimontAnalytics event, std::optional<game::FeatureAnalytics::Place> place) {
  if (place) event.AddParam("sd_place", base::Format("{0},{1}", place->Global, place->Local));
  event.Send();
}

}  // namespace

std::optional<SudokuOfTheDayAnalytics::Place> SudokuOfTheDayAnalytics::GetCurrentData() {
  const auto& passedLevel = _serialization.Data().PassedLevel;
  const auto now = _model.TryGetUtcNow();
  if (passedLevel.LevelId == 0 || !now) return {};
  const bool isCacheValid = _cachedPlaces && _cachedPlaces->LevelId == passedLevel.LevelId &&
                            *now - _cachedPlaces->Time <= CacheLifetime;
  if (!isCacheValid) {
    const auto difficulty = static_cast<base::LevelDifficulty>(passedLevel.Difficulty);
    _cachedPlaces = {.Places = _generator.CalculatePlayerPlaces(*now, difficulty),
                     .Time = *now,
                     .LevelId = passedLevel.LevelId};
  }
  const PlayerPlaces& places = _cachedPlaces->Places;
  const bool hasPlaces = places.Global > 0 && places.Local > 0;
  if (!hasPlaces) return {};
  return Place{places.Global, places.Local};
}

void SudokuOfTheDayAnalytics::SendScreen(std::string_view screen, std::string_view from) {
  SendScreen(screen, from, GetCurrentData());
}

void SudokuOfTheDayAnalytics::SendScreenAction(std::string_view screen, std::string_view action) {
  SendScreenAction(screen, action, GetCurrentData());
}

void SudokuOfTheDayAnalytics::SendScreen(std::string_view screen, std::string_view from,
                                         std::optional<Place> place) {
  SendWithPlace(platform::ScreensAnalytics::GetScreen(screen, from), place);
}

void SudokuOfTheDayAnalytics::SendScreenAction(std::string_view screen, std::string_view action,
                                               std::optional<Place> place) {
  SendWithPlace(platform::ScreensAnalytics::GetScreenAction(screen, action), place);
}

void SudokuOfTheDayAnalytics::SendShowWidget() {
  if (_serialization.Data().WidgetEventSent) return;
  _serialization.Data().WidgetEventSent = true;
  platform::VardimontAnalytics::Create("sd_show_banner").Send();
  _serialization.SaveData();
}

void SudokuOfTheDayAnalytics::SendTutorialDisplay(std::string_view placement) {
  platform::VardimontAnalytics::Create("g_tutorial_display")
      .AddParam("type", TutorialType)
      .AddParam("from", placement)
      .Send();
}

void SudokuOfTheDayAnalytics::SendTutorialFinish() {
  platform::VardimontAnalytics::Create("g_tutorial_finish").AddParam("type", TutorialType).Send();
}

}  // namespace puzzle_of_the_day
