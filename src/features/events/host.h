// What live events need from the core game. The classes in `host/` implement the interfaces.
#pragma once

#include <span>

#include "base/signal.h"
#include "features/events/event_levels.h"
#include "features/events/event_rewards.h"

namespace awards {
class AwardsManager;
}
namespace content {
class ENetwork;
class IApplication;
struct ServerAddresses;
}  // namespace content
namespace core {
class ApplicationFolders;
class IConfigController;
}  // namespace core
namespace engine {
class Engine;
}
namespace platform {
class IVardAbController;
class VardAppController;
class VardUtils;
class VardZendesk;
}  // namespace platform
namespace ui {
class LocalizationController;
class WindowsManager;
}  // namespace ui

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

// The services that live events need from the game. All of them must outlive the EventsController.
struct EventsServices {
  engine::Engine& Engine;
  const core::ApplicationFolders& Folders;
  const core::IConfigController& Config;
  platform::VardAppController& App;
  const platform::IVardAbController& Ab;
  const platform::VardUtils& Utils;
  platform::VardZendesk& Zendesk;
  const content::IApplication& Application;
  content::ENetwork& Network;
  const content::ServerAddresses& Addresses;
  const ui::LocalizationController& Localization;
  awards::AwardsManager& Awards;
  IEventsAdapterUi& AdapterUi;
  IEventsAdapterLevels& AdapterLevels;
  IEventsAdapterTutorial& AdapterTutorial;
  IEventsAdapterBannerType& AdapterBanner;
  IEventsAdapterRewards& AdapterRewards;
};

}  // namespace events
