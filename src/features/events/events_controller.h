// The central object of the live events. Each feature with a live event adds its module here in its binder.
// Initialize() then starts the modules, and each enabled module receives the events of its type that the
// server lists.
//
//   // Null if config/features.xml disables the live events.
//   if (auto* events = project.GetInstance<events::EventsController>())
//     events->Add(std::make_unique<RaceController>(*events, settings));
#pragma once

#include <memory>
#include <span>
#include <vector>

#include "base/scope.h"
#include "core/schedule/wall_timers.h"
#include "features/events/adapters.h"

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
namespace platform {
class IVardAbController;
class VardAppController;
class VardUtils;
class VardZendesk;
}  // namespace platform
namespace ui {
class LocalizationController;
}

namespace events {

class EventInstance;
class EventModule;
class EventsProcessor;
class EventsPublicApi;
class EventsUi;
class MasterConfigSource;
class PackageStore;

struct EventCoreSettings {
  float TimeoutConfig = 15;  // in seconds, like TimeoutPackage
  float TimeoutPackage = 180;
  std::optional<int> SortingOrder;  // of popups that events open
  bool ClearCachedConfig = false;
  std::vector<std::uint32_t> DisabledNewEventsSubs;  // event types of which no new event may start
};

class EventsController final : public base::Tracked {
 public:
  struct Services {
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

  EventsController(const Services& services, EventCoreSettings settings);
  ~EventsController();
  static EventsController* Instance();  // from the service container; may be null

  // Call this before Initialize(). Throws if there is already a module for the same event type.
  template <class T>
  T& Add(std::unique_ptr<T> module) {
    T& added = *module;
    AddModule(std::move(module));
    return added;
  }
  // Does nothing if live events are disabled remotely. Otherwise starts the modules, gives them the cached
  // list of events if it is still usable, and requests a new list from the server.
  void Initialize();
  bool IsEnabled() const { return _isEnabled; }
  bool IsInitialized() const { return _isInitialized; }

  const Services& Game() const { return _services; }
  const EventCoreSettings& Settings() const { return _settings; }
  EventsPublicApi& PublicApi() const { return *_api; }
  EventsUi& Ui() const { return *_ui; }
  EventsProcessor& Processor() const { return *_processor; }
  core::LocalTimers& Timers() { return _timers; }
  // Packages() and Configuration() throw an exception unless IsEnabled() is true.
  PackageStore& Packages() const;
  MasterConfigSource& Configuration() const;

  // Raised when an event wants to show or hide its banner in the menu. EventsBannersAdapter subscribes to
  // both signals.
  base::Signal<EventInstance&> BannerRequestShow;
  base::Signal<const EventInstance&> BannerRequestHide;

  // Delays the destruction of an object to the end of the frame. Use it for objects that may be released in
  // one of their own callbacks, or while nodes that were created from them are being destroyed.
  void KeepUntilFrameEnds(std::shared_ptr<const void> object) {
    _keptUntilFrameEnds.push_back(std::move(object));
  }

 private:
  void AddModule(std::unique_ptr<EventModule> module);
  bool StartModules();  // returns true if the cached list of events must be deleted
  void ReleaseKeptObjects();

  const Services _services;
  const EventCoreSettings _settings;
  bool _isEnabled = false;
  bool _isInitialized = false;
  core::LocalTimers _timers;
  std::unique_ptr<PackageStore> _packages;
  std::unique_ptr<MasterConfigSource> _configuration;
  std::unique_ptr<EventsUi> _ui;
  std::unique_ptr<EventsPublicApi> _api;
  std::unique_ptr<EventsProcessor> _processor;
  std::vector<std::shared_ptr<const void>> _keptUntilFrameEnds;
  base::Scope _scope;
};

}  // namespace events
