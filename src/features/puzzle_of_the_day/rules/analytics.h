// Sends the analytics events of the puzzle of the day.
#pragma once

#include <optional>

#include "features/puzzle_of_the_day/leaderboard/leaderboard_generator.h"
#include "game/analytics/feature_analytics.h"
#include "menu/win/win_features.h"

namespace puzzle_of_the_day {

class SudokuOfTheDayAnalytics final : public menu::ISudokuOfTheDayAnalytics {
 public:
  using Place = game::FeatureAnalytics::Place;

  SudokuOfTheDayAnalytics(SudokuOfTheDayLeaderboardGenerator& generator, const SudokuOfTheDayModel& model,
                          SudokuOfTheDaySerializationController& serialization)
      : _generator(generator), _model(model), _serialization(serialization) {}

  // Returns the player's places in the global and the local leaderboard, or std::nullopt if they aren't
  // known. The places may be up to five minutes old.
  std::optional<Place> GetCurrentData();

  void SendScreen(std::string_view screen, std::string_view from) override;
  void SendScreenAction(std::string_view screen, std::string_view action) override;
  static void SendScreen(std::string_view screen, std::string_view from, std::optional<Place> place);
  static void SendScreenAction(std::string_view screen, std::string_view action, std::optional<Place> place);
  static void SendScreenActionWithoutPlace(std::string_view screen, std::string_view action) {
    SendScreenAction(screen, action, std::nullopt);
  }

  void SendShowWidget();  // sent only once per installation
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
  std::optional<CachingPlace> _cachedPlaces;
};

}  // namespace puzzle_of_the_day
