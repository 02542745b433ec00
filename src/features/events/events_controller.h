// The central object of the live events framework. The feature of each live event adds its module, which
// contains the code for one type of event. Initialize() then starts all modules and requests the server's
// list of events, and each module receives the events of its type.
//
//   // Null if config/features.xml disables live events.
//   if (auto* events = project.GetInstance<events::EventsController>())
//     events->Add(std::make_unique<RaceController>(*events, settings));
#pragma once

#include <memory>
#include <span>
#include <vector>

#include "base/scope.h"
#include "core/schedule/wall_timers.h"
#include "features/events/host.h"

namespace events {

class EventInstance;
class EventModule;
class EventsProcessor;
class EventsPublicApi;
class EventsUi;
class MasterConfigSource;
class PackageStore;

struct EventCoreSettings {
  // Timeouts for server requests, in seconds.
  float TimeoutConfig = 15;
  float TimeoutPackage = 180;
  std::optional<int> SortingOrder;  // for popups that events open
  bool ClearCachedConfig = false;
  std::vector<std::uint32_t> DisabledNewEventsSubs;  // event types for which no new events may start
};

class EventsController final : public base::Tracked {
 public:
  EventsController(const EventsServices& services, EventCoreSettings settings);
  ~EventsController();
  static EventsController* Instance();  // from the service container; may be null

  // Call this before Initialize(). Throws an exception if the event type already has a module.
  template <class T>
  T& Add(std::unique_ptr<T> module) {
    T& added = *module;
    AddModule(std::move(module));
    return added;
  }
  // Starts the modules, and requests the list of events from the server. Does nothing if the remote
  // configuration disables live events.
  void Initialize();
  bool IsEnabled() const { return _isEnabled; }
  bool IsInitialized() const { return _isInitialized; }

  const EventsServices& Game() const { return _services; }
  const EventCoreSettings& Settings() const { return _settings; }
  EventsPublicApi& PublicApi() const { return *_api; }
  EventsUi& Ui() const { return *_ui; }
  EventsProcessor& Processor() const { return *_processor; }
  core::LocalTimers& Timers() { return _timers; }
  bool IsOffline() const;
  // Packages() and Configuration() throw an exception unless IsEnabled() is true.
  PackageStore& Packages() const;
  MasterConfigSource& Configuration() const;

  // Raised when an event wants to show or hide its banner in the menu.
  base::Signal<EventInstance&> BannerRequestShow;
  base::Signal<const EventInstance&> BannerRequestHide;

  // Keeps an object alive until the end of the frame. Use it for objects that may be released during one of
  // their own callbacks, or while nodes that were created from them are being destroyed.
  void KeepUntilFrameEnds(std::shared_ptr<const void> object) {
    _keptUntilFrameEnds.push_back(std::move(object));
  }

 private:
  void AddModule(std::unique_ptr<EventModule> module);
  void ReleaseKeptObjects();

  const EventsServices _services;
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
