// The interfaces through which live events use the core game. Implemented in host/game_adapters.h.
#pragma once

#include <span>

#include "base/signal.h"
#include "features/events/terms.h"

namespace ui {
class WindowsManager;
}

namespace events {

class IEventsAdapterUi {
 public:
  virtual ~IEventsAdapterUi() = default;
  virtual ui::WindowsManager* GetWindowsManager() const = 0;  // null if the current scene has none
  virtual void OpenStartScreen() = 0;
  virtual void ReturnToWinScreen() = 0;
};

class IEventsAdapterLevels {
 public:
  virtual ~IEventsAdapterLevels() = default;
  virtual std::uint32_t CompletedLevelsCount() const = 0;
  base::Signal<> CompletedLevelsCountChanged;
  virtual int GetSegment() = 0;
  virtual int GetSegmentationParameter(std::uint32_t eventType) = 0;
  virtual void RequestLevelStart(const EventPlayRequest& request) = 0;
  virtual void DeleteSavedLevels(std::uint32_t eventId) = 0;
};

class IEventsAdapterTutorial {
 public:
  virtual ~IEventsAdapterTutorial() = default;
  virtual bool IsTutorialCompleted() const = 0;
  base::Signal<> TutorialCompleted;
};

class IEventsAdapterBannerType {
 public:
  virtual ~IEventsAdapterBannerType() = default;
  virtual std::string GetBannerType() const = 0;  // empty for the standard banner
};

class IEventsAdapterRewards {
 public:
  virtual ~IEventsAdapterRewards() = default;
  virtual bool CanShowReward(EventsRewardType type) const = 0;
  virtual void ClaimRewards(std::span<const EventsReward> rewards) = 0;
};

}  // namespace events
