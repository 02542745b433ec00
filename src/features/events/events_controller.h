// The hub of the live events. Each kind of event adds its module from its own binder; then the hub starts
// them, and hands each the events that the server lists for it.
//
//   if (auto* events = project.GetInstance<events::EventsController>())       // none: switched off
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
  float TimeoutConfig = 15;  // seconds
  float TimeoutPackage = 180;
  std::optional<int> SortingOrder;  // of the events' popups among all windows
  bool ClearCachedConfig = false;
  std::vector<std::uint32_t> DisabledNewEventsSubs;  // types whose new events must not start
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
  static EventsController* Instance();  // as the container has it

  // Before Initialize. A second module of one type is an error of the program.
  template <class T>
  T& Add(std::unique_ptr<T> module) {
    T& added = *module;
    AddModule(std::move(module));
    return added;
  }
  // Reads the remote switches, starts the modules, replays the cached configuration and asks for a new one.
  void Initialize();
  bool IsEnabled() const { return _isEnabled; }
  bool IsInitialized() const { return _isInitialized; }

  const Services& Game() const { return _services; }
  const EventCoreSettings& Settings() const { return _settings; }
  EventsPublicApi& PublicApi() const { return *_api; }
  EventsUi& Ui() const { return *_ui; }
  EventsProcessor& Processor() const { return *_processor; }
  core::LocalTimers& Timers() { return _timers; }
  PackageStore& Packages() const;  // while it is enabled
  MasterConfigSource& Configuration() const;

  // Between the events and the menu's strip.
  base::Signal<EventInstance&> BannerRequestShow;
  base::Signal<const EventInstance&> BannerRequestHide;

  // For what may be let go inside its own callback, or while nodes made from it are being destroyed.
  void KeepUntilFrameEnds(std::shared_ptr<const void> thing) { _leaving.push_back(std::move(thing)); }

 private:
  void AddModule(std::unique_ptr<EventModule> module);
  bool StartModules();  // whether one of them can't use the cached configuration
  void LetGo();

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
  std::vector<std::shared_ptr<const void>> _leaving;
  base::Scope _scope;
};

}  // namespace events
