/*
 * Owns the parts of the live events framework and controls their lifetime. Initialize creates the
 * package store and config source, starts the modules, and then feeds them event lists, first from
 * the cache if it is usable and then from the server. Each list travels from the config source's
 * signal through the processor to the modules. Objects handed over for safekeeping are released
 * when a frame ends or on destruction.
 */
#include "features/events/events_controller.h"

#include <algorithm>

#include "content/network/network.h"
#include "core/services/project_context.h"
#include "core/settings/config_controller.h"
#include "engine/engine.h"
#include "features/events/content/master_config_source.h"
#include "features/events/content/package_store.h"
#include "features/events/events_processor.h"
#include "features/events/public_api.h"
#include "features/events/screens/events_ui.h"

namespace events {

EventsController::EventsController(const EventsServices& services, EventCoreSettings settings)
    : _services(services),
      _settings(std::move(settings)),
      _timers(services.Engine),
      _ui(std::make_unique<EventsUi>(*this)),
      _api(std::make_unique<EventsPublicApi>(*this)),
      _processor(std::make_unique<EventsProcessor>(_settings.DisabledNewEventsSubs)) {
  _scope.Listen(services.Engine.FrameEnding, [this] { ReleaseKeptObjects(); });
}

// Destroys the modules and their events while this object still exists, because the events' destructors pass
// their packs to KeepUntilFrameEnds(). Then releases these packs.
EventsController::~EventsController() {
  // Stops the signals first, so that neither a frame's end nor a new config reaches this object
  // while it is being taken apart.
  _scope.Clear();
  // Kept events hold references to their modules, so they must go before the modules do.
  ReleaseKeptObjects();
  // Reset by hand because _keptUntilFrameEnds is declared later and would otherwise be destroyed
  // first, while the events' destructors still add to it.
  _processor.reset();
  ReleaseKeptObjects();
}

void EventsController::ReleaseKeptObjects() {
  // Destructors may keep further objects, so the list is swapped out before anything is destroyed.
  // If releasing A keeps B, the first round frees A and the second frees B.
  while (!_keptUntilFrameEnds.empty()) {
    std::vector<std::shared_ptr<const void>> released;
    released.swap(_keptUntilFrameEnds);
  }
}

EventsController* EventsController::Instance() {
  return core::ProjectContext::GetInstance<EventsController>();
}

bool EventsController::IsOffline() const {
  return !_services.Network.HasInternet();
}

void EventsController::AddModule(std::unique_ptr<EventModule> module) {
  if (_isEnabled) throw std::logic_error("modules must be added before the live events start");
  _processor->Add(std::move(module));
}

PackageStore& EventsController::Packages() const {
  if (!_packages) throw std::logic_error("the live events are not running");
  return *_packages;
}

MasterConfigSource& EventsController::Configuration() const {
  if (!_configuration) throw std::logic_error("the live events are not running");
  return *_configuration;
}

void EventsController::Initialize() {
  const bool areEventsAllowed = _services.Config.GetConfigValue("events_core_enabled", 1) == 1;
  if (_isEnabled || !areEventsAllowed) return;
  // Set before the modules start, so a module can't add another one from its own OnInitialize.
  _isEnabled = true;
  _configuration = std::make_unique<MasterConfigSource>(*this);
  _packages = std::make_unique<PackageStore>(*this);
  // Must be connected before the cached list is loaded below, or the modules could miss it.
  _scope.Listen(_configuration->MasterConfigReceived,
                [this](const MasterConfig& config, bool isFromCache, bool /*isChanged*/) {
                  _processor->PassEventsToModules(config, isFromCache);
                });

  // A module that throws an exception stays disabled. The remaining modules are still started.
  for (EventModule* module : _processor->Subs()) base::CatchExceptions([&] { module->Initialize(); })();
  _processor->SendAnalyticsInitialAvailability();
  _isInitialized = true;
  // Asked only after startup, since the answer is valid only for enabled modules. One outdated
  // module is enough to discard the cached list for all of them.
  const bool isCachedConfigOutdated =
      std::ranges::any_of(_processor->EnabledModules(), &EventModule::HasOutdatedPackages);
  if (isCachedConfigOutdated || _settings.ClearCachedConfig)
    _configuration->RemoveCachedMasterConfig();
  else
    _configuration->LoadCachedMasterConfig();
  // Sent even when a cached list was loaded, as that list may be old.
  _configuration->RequestMasterConfig();
}

}  // namespace events
