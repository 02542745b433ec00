// Determines the difficulty of an event for this player, and the segment, a number that decides which content
// of the event the player gets.
//
//   EventUserLevelResolverBase level(services);
//   EventSegmentResolverBase segments(startEvent, [&] { return level.GetUserLevel(-1); });
//   segments.GetSegment();   // 24: the start event was won, and the player is an expert
#pragma once

#include <functional>

#include "game/levels/user_level_resolver.h"

namespace game {

// Converts difficulties to the numbers that events use, from 1 (easy) to 7 (legend). Fast and giant levels
// count as easy.
namespace LiveOpsDifficultyConverter {
int ToLiveOps(base::LevelDifficulty difficulty);
base::LevelDifficulty FromLiveOps(int number);
}  // namespace LiveOpsDifficultyConverter

class EventUserLevelResolverBase : public UserLevelResolverBase {
 public:
  // `source` counts the player's wins. By default, each win counts for the difficulty that the level had.
  explicit EventUserLevelResolverBase(const UserLevelServices& services,
                                      std::unique_ptr<IDifficultyResolver> source = nullptr);
  virtual ~EventUserLevelResolverBase() = default;
  virtual base::LevelDifficulty GetUserLevel(int eventId);
};

// For seasonal events. The difficulty is determined once and then stays the same until this function is
// called for another event.
class LiveOpsUserLevelResolver final : public EventUserLevelResolverBase {
 public:
  using EventUserLevelResolverBase::EventUserLevelResolverBase;
  base::LevelDifficulty GetUserLevel(int eventId) override;
};

// These numbers are stored, and their order matters.
enum class LiveOpsEventState { Idle = 0, Started = 20, Lost = 30, Won = 40, Missed = 50 };

// Implemented by the seasonal events. The start event is the first one that a new player gets.
class ILiveOpsStartEvent {
 public:
  virtual ~ILiveOpsStartEvent() = default;
  virtual LiveOpsEventState StartEventState() const = 0;
};

class EventSegmentResolverBase {
 public:
  // `startEvent` is null if there are no seasonal events.
  EventSegmentResolverBase(const ILiveOpsStartEvent* startEvent,
                           std::function<base::LevelDifficulty()> userLevel)
      : _startEvent(startEvent), _userLevel(std::move(userLevel)) {}
  // Uses the default difficulty for all players.
  EventSegmentResolverBase(const ILiveOpsStartEvent* startEvent, const LevelDataUtils& difficulties);

  int GetSegment() const { return 10 * GetSegmentPrimaryNumber() + GetSegmentSecondaryNumber(); }
  int GetSegmentPrimaryNumber() const;  // the result of the start event: 1 lost or missed, 2 won, 0 otherwise
  int GetSegmentSecondaryNumber() const { return LiveOpsDifficultyConverter::ToLiveOps(GetUserLevel()); }
  base::LevelDifficulty GetUserLevel() const { return _userLevel(); }

 private:
  const ILiveOpsStartEvent* _startEvent;
  std::function<base::LevelDifficulty()> _userLevel;
};

}  // namespace game
