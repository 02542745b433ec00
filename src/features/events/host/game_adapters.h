// Implements the interfaces in host.h with services of the core game.
#pragma once

#include "features/events/host.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/flow/start/events_level_start_resolver.h"
#include "game/levels/difficulty/event_segments.h"
#include "game/levels/difficulty/event_user_level.h"

namespace core {
class GameProfileManager;
}
namespace seasons {
class LiveOpsController;
}

namespace events {

class CrocoQuestCacheController;

// Converts an event's difficulty number, from 0 (easy) to 6 (legend). Events never use the difficulties Fast
// and Giant.
base::LevelDifficulty RemapEventDifficulty(std::uint32_t difficulty);
EventPlayRequest ToRequest(const game::EventsLevelInfo& level);

class EventsAdapterUi final : public IEventsAdapterUi {
 public:
  ui::WindowsManager* GetWindowsManager() const override;
  void OpenStartScreen() override;
  void ReturnToWinScreen() override;
};

class EventsAdapterLevels final : public IEventsAdapterLevels {
 public:
  struct Services {
    core::GameProfileManager& Profile;
    const game::EventLevelServices& Levels;
    const game::ILiveOpsStartEvent* StartEvent;  // null if there are no seasonal events
    CrocoQuestCacheController& Croco;
  };
  explicit EventsAdapterLevels(const Services& services);

  std::uint32_t CompletedLevelsCount() const override;
  int GetSegment() override { return _segments.GetSegment(); }
  int GetSegmentationParameter(std::uint32_t eventType) override;
  void RequestLevelStart(const EventPlayRequest& request) override;
  void DeleteSavedLevels(std::uint32_t eventId) override;

  // Returns the latest request for an event level. Its EventType is 0 if there hasn't been one yet.
  const EventPlayRequest& LastRequest() const { return _lastRequest; }

 private:
  const Services _services;
  game::EventUserLevelResolverBase _userLevel;
  game::EventSegmentResolverBase _segments;
  game::EventsLevelStartResolver _starter;
  EventPlayRequest _lastRequest;
  base::Scope _scope;
};

// Some live events only start after the tutorial. In this game, the tutorial is a new player's first seasonal
// event.
class EventsAdapterTutorial final : public IEventsAdapterTutorial {
 public:
  // If `seasons` is null or disabled, the tutorial counts as completed.
  explicit EventsAdapterTutorial(seasons::LiveOpsController* seasons);
  bool IsTutorialCompleted() const override { return _isCompleted; }

 private:
  void Complete();

  bool _isCompleted = true;
  base::Scope _scope;
};

class EventsAdapterBannerType final : public IEventsAdapterBannerType {
 public:
  std::string GetBannerType() const override { return {}; }
};

// In this game, live events give awards, but no hints or coins.
class EventsAdapterRewards final : public IEventsAdapterRewards {
 public:
  bool CanShowReward(EventsRewardType) const override { return false; }
  void ClaimRewards(std::span<const EventsReward>) override {}
};

}  // namespace events
