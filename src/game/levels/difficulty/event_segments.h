// Groups players into segments, which get different versions of an event.
//
//   EventSegmentResolverBase segments(startEvent, [&] { return level.GetUserLevel(eventId); });
//   segments.GetSegment();   // 24 = 20 (the player won the start event) + 4 (their difficulty is Expert)
#pragma once

#include <functional>

#include "base/terms/game_terms.h"

namespace game {

class LevelDataUtils;

// Converts difficulties to the numbers that events use, from 1 (easy) to 7 (legend), and back.
namespace LiveOpsDifficultyConverter {
int ToLiveOps(base::LevelDifficulty difficulty);
base::LevelDifficulty FromLiveOps(int number);
}  // namespace LiveOpsDifficultyConverter

// The values are stored in files, and their order matters for comparisons.
enum class LiveOpsEventState { Idle = 0, Started = 20, Lost = 30, Won = 40, Missed = 50 };

// The start event is the first seasonal event that a new player gets.
class ILiveOpsStartEvent {
 public:
  virtual ~ILiveOpsStartEvent() = default;
  virtual LiveOpsEventState StartEventState() const = 0;
};

class EventSegmentResolverBase {
 public:
  // `startEvent` is null if the game has no seasonal events.
  EventSegmentResolverBase(const ILiveOpsStartEvent* startEvent,
                           std::function<base::LevelDifficulty()> userLevel)
      : _startEvent(startEvent), _userLevel(std::move(userLevel)) {}
  // Uses the default difficulty for all players.
  EventSegmentResolverBase(const ILiveOpsStartEvent* startEvent, const LevelDataUtils& difficulties);

  int GetSegment() const { return 10 * GetSegmentPrimaryNumber() + GetSegmentSecondaryNumber(); }
  // Returns 2 if the player won their first seasonal event, 1 if they lost or missed it, and 0 if it hasn't
  // ended yet.
  int GetSegmentPrimaryNumber() const;
  int GetSegmentSecondaryNumber() const { return LiveOpsDifficultyConverter::ToLiveOps(GetUserLevel()); }
  base::LevelDifficulty GetUserLevel() const { return _userLevel(); }

 private:
  const ILiveOpsStartEvent* _startEvent;
  std::function<base::LevelDifficulty()> _userLevel;
};

}  // namespace game
