// Determines an event's difficulty for this player, and the player's segment, a number that decides which
// version of the event's content the player gets.
//
//   EventUserLevelResolverBase level(services);
//   EventSegmentResolverBase segments(startEvent, [&] { return level.GetUserLevel(-1); });
//   segments.GetSegment();   // 24: the start event was won, and the player is an expert
#pragma once

#include <functional>

#include "game/levels/user_level_resolver.h"

namespace game {

// Events use numbers for difficulties, from 1 (easy) to 7 (legend). These functions convert them. Fast and
// giant levels count as easy.
namespace LiveOpsDifficultyConverter {
int ToLiveOps(base::LevelDifficulty difficulty);
base::LevelDifficulty FromLiveOps(int number);
}  // namespace LiveOpsDifficultyConverter

class EventUserLevelResolverBase : public UserLevelResolverBase {
 public:
  // `difficultyResolver` counts the player's wins. By default, each win counts towards the difficulty that
  // the level had.
  explicit EventUserLevelResolverBase(const UserLevelServices& services,
                                      std::unique_ptr<IDifficultyResolver> difficultyResolver = nullptr);
  virtual ~EventUserLevelResolverBase() = default;
  virtual base::LevelDifficulty GetUserLevel(int eventId);
};

// Determines the difficulty of seasonal events. It is chosen once per event, and stays the same until
// GetUserLevel() is called for another event.
class LiveOpsUserLevelResolver final : public EventUserLevelResolverBase {
 public:
  using EventUserLevelResolverBase::EventUserLevelResolverBase;
  base::LevelDifficulty GetUserLevel(int eventId) override;
};

// These values are stored in files. They are also compared with `<` and `>`, so their order matters.
enum class LiveOpsEventState { Idle = 0, Started = 20, Lost = 30, Won = 40, Missed = 50 };

// Implemented by the seasonal events. The start event is the first event that a new player gets.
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
  // Returns 1 if the player lost or missed the start event, 2 if they won it, and 0 otherwise.
  int GetSegmentPrimaryNumber() const;
  int GetSegmentSecondaryNumber() const { return LiveOpsDifficultyConverter::ToLiveOps(GetUserLevel()); }
  base::LevelDifficulty GetUserLevel() const { return _userLevel(); }

 private:
  const ILiveOpsStartEvent* _startEvent;
  std::function<base::LevelDifficulty()> _userLevel;
};

}  // namespace game
