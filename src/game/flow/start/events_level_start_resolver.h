// Starts levels of live events, with random puzzles. Within an event, a new level only repeats a puzzle if
// all others of the same difficulty have been used.
//
//   EventsLevelStartResolver _resolver{project.Get<EventLevelServices>()};
//   _resolver.RequestLevelStart({.EventId = 12, .LevelId = "3", .Difficulty = Hard, .LevelNum = 3,
//                                .LevelInfo = info, .PlayButton = button, .EventType = 106});
#pragma once

#include "game/flow/start/event_level_start_resolver_base.h"

namespace game {

class EventsLevelStartResolver final : public EventLevelStartResolverBase {
 public:
  explicit EventsLevelStartResolver(const EventLevelServices& services);

  // In the Team Race, or if `UseAnyLevel` is set, continues the saved ordinary level or starts a new one.
  // Otherwise, starts the event's own level.
  bool RequestLevelStart(const EventLevelRequest& request) override;

  void UpdateGameMode(base::GameMode mode) { _gameMode = mode; }

  // Currently unused: sets the limits for new levels. −1 means the puzzle's own limit.
  void SetTimeLimits(int timeLimit, int mistakes);

 private:
  base::GameMode EventGameMode() const override { return _gameMode; }
  ui::WindowsManager* WindowsManager() const override;
  float ActionSheetOffsetY(const EventLevelRequest& request) const override;
  void UpdateLimits(LevelConfig& config) const override;
  bool ContinueOrStartOrdinaryLevel();
  base::LevelDifficulty GetUnlockDifficulty();

  TournamentsLevelDifficultyResolver _difficulties;
  int _timeLimit = -1;
  int _maxMistakes = -1;
  base::GameMode _gameMode = base::GameMode::Classic;
};

}  // namespace game
