// This game's answers to what the live events ask of it.
#pragma once

#include "features/events/adapters.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/flow/start/event_level_start_resolvers.h"
#include "game/levels/event_user_level.h"

namespace core {
class GameProfileManager;
}
namespace seasons {
class LiveOpsController;
}

namespace events {

class CrocoQuestCacheController;

// Events don't count the fast and giant levels.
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
    const game::ILiveOpsStartEvent* StartEvent;  // none without seasonal events
    CrocoQuestCacheController& Croco;
  };
  explicit EventsAdapterLevels(const Services& services);

  std::uint32_t CompletedLevelsCount() const override;
  int GetSegment() override { return _segments.GetSegment(); }
  int GetSegmentationParameter(std::uint32_t eventType) override;
  void RequestLevelStart(const EventPlayRequest& request) override;
  void ForgetLevels(std::uint32_t eventId) override;

  const EventPlayRequest& LastRequest() const { return _lastRequest; }  // of type 0 before the first

 private:
  const Services _services;
  game::EventUserLevelResolverBase _userLevel;
  game::EventSegmentResolverBase _segments;
  game::EventsLevelStartResolver _starter;
  EventPlayRequest _lastRequest;
  base::Scope _scope;
};

// The tutorial is the first seasonal event of a new player; it is over once any seasonal event is, or another
// one runs.
class EventsAdapterTutorial final : public IEventsAdapterTutorial {
 public:
  explicit EventsAdapterTutorial(seasons::LiveOpsController* seasons);  // none: nothing to wait for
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

// Events give awards in this game, and no hints or coins.
class EventsAdapterRewards final : public IEventsAdapterRewards {
 public:
  bool CanShowReward(EventsRewardType) const override { return false; }
  void ClaimRewards(std::span<const EventsReward>) override {}
};

}  // namespace events
