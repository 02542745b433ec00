// How hard an event is made for the player: their level, and the segment of content that follows from it.
//
//   EventUserLevelResolverBase level(services);
//   EventSegmentResolverBase segments(startEvent, [&] { return level.GetUserLevel(-1); });
//   segments.GetSegment();   // 24: the start event was won, and the player is an expert
#pragma once

#include <functional>

#include "game/levels/user_level_resolver.h"

namespace game {

// Events count difficulties from 1, easy, to 7, legend. Fast and giant levels count as easy.
namespace LiveOpsDifficultyConverter {
int ToLiveOps(base::LevelDifficulty difficulty);
base::LevelDifficulty FromLiveOps(int number);
}  // namespace LiveOpsDifficultyConverter

class EventUserLevelResolverBase : public UserLevelResolverBase {
 public:
  // Without a source, every game counts as what it was called.
  explicit EventUserLevelResolverBase(const UserLevelServices& services,
                                      std::unique_ptr<IDifficultyResolver> source = nullptr);
  virtual ~EventUserLevelResolverBase() = default;
  virtual base::LevelDifficulty GetUserLevel(int eventId);
};

// For seasonal events: the first answer about an event holds until another one is asked about.
class LiveOpsUserLevelResolver final : public EventUserLevelResolverBase {
 public:
  using EventUserLevelResolverBase::EventUserLevelResolverBase;
  base::LevelDifficulty GetUserLevel(int eventId) override;
};

// Stored, and compared by magnitude.
enum class LiveOpsEventState { Idle = 0, Started = 20, Lost = 30, Won = 40, Missed = 50 };

// Bound by the seasonal events: how far the first one of a new player has come.
class ILiveOpsStartEvent {
 public:
  virtual ~ILiveOpsStartEvent() = default;
  virtual LiveOpsEventState StartEventState() const = 0;
};

class EventSegmentResolverBase {
 public:
  // `startEvent` is none while there are no seasonal events.
  EventSegmentResolverBase(const ILiveOpsStartEvent* startEvent,
                           std::function<base::LevelDifficulty()> userLevel)
      : _startEvent(startEvent), _userLevel(std::move(userLevel)) {}
  // For everybody the default difficulty.
  EventSegmentResolverBase(const ILiveOpsStartEvent* startEvent, const LevelDataUtils& difficulties);

  int GetSegment() const { return 10 * GetSegmentPrimaryNumber() + GetSegmentSecondaryNumber(); }
  int GetSegmentPrimaryNumber() const;  // of the start event: 1 lost or missed, 2 won, else 0
  int GetSegmentSecondaryNumber() const { return LiveOpsDifficultyConverter::ToLiveOps(GetUserLevel()); }
  base::LevelDifficulty GetUserLevel() const { return _userLevel(); }

 private:
  const ILiveOpsStartEvent* _startEvent;
  std::function<base::LevelDifficulty()> _userLevel;
};

}  // namespace game
