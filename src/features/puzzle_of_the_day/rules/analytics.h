// What the puzzle of the day tells analytics. Most events carry the player's present places as "sd_place".
#pragma once

#include <optional>

#include "features/puzzle_of_the_day/leaderboard/leaderboard_generator.h"
#include "game/analytics/level_facts.h"
#include "menu/win/win_features.h"

namespace puzzle_of_the_day {

class SudokuOfTheDayAnalytics final : public menu::ISudokuOfTheDayAnalytics {
 public:
  using Place = game::LevelFacts::Place;

  SudokuOfTheDayAnalytics(SudokuOfTheDayLeaderboardGenerator& generator, const SudokuOfTheDayModel& model,
                          SudokuOfTheDaySerializationController& serialization)
      : _generator(generator), _model(model), _serialization(serialization) {}

  // At this time of the day, and up to five minutes old. None without a win, a clock or a board.
  std::optional<Place> GetCurrentData();

  void SendScreen(std::string_view screen, std::string_view from) override;
  void SendScreenAction(std::string_view screen, std::string_view action) override;
  static void SendScreen(std::string_view screen, std::string_view from, std::optional<Place> place);
  static void SendScreenAction(std::string_view screen, std::string_view action, std::optional<Place> place);
  static void SendScreenActionWithoutPlace(std::string_view screen, std::string_view action) {
    SendScreenAction(screen, action, std::nullopt);
  }

  void SendShowWidget();  // once for an installation
  static void SendTutorialDisplay(std::string_view placement);
  static void SendTutorialFinish();

 private:
  struct CachingPlace {
    PlayerPlaces Places;
    base::DateTime Time;
    std::uint16_t LevelId = 0;
  };

  SudokuOfTheDayLeaderboardGenerator& _generator;
  const SudokuOfTheDayModel& _model;
  SudokuOfTheDaySerializationController& _serialization;
  std::optional<CachingPlace> _cache;
};

}  // namespace puzzle_of_the_day
