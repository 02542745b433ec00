/*
 * Runs the seasonal events behind the controller: it builds the parts, loads the lists of events
 * and reports changes through the controller's signals. Control starts in Start, whose order
 * matters: progress and packs first, then the listeners, then the requests for the stored list and
 * the server's list. Each list ends up in OnConfigLoaded, which passes it to eventSelection. The
 * parts don't call the controller themselves, because the listeners set up here translate their
 * signals. Several handlers ask the controller for the current event, so it has to be ready to
 * answer before Start is called.
 */
#include "features/seasons/live_ops_parts.h"

#include "base/text.h"
#include "features/seasons/rules/level_hooks.h"
#include "features/seasons/rules/live_ops_deeplink.h"
#include "features/seasons/rules/live_ops_time.h"
#include "ui/sound/playback_controller.h"
#include "ui/windows/windows_manager.h"

namespace seasons {

// The controller's _settings must already be constructed, since the backend and the config receive
// it here. The parts take their services from the `services` copy, which works because that field
// is declared before them. The callbacks given to config hold a pointer to this object, so it
// can't be moved, and they mustn't be called before construction ends.
LiveOpsController::Parts::Parts(LiveOpsController& ownerController,
                                const LiveOpsInitializationData& initServices)
    : controller(ownerController),
      services(initServices),
      analytics(services.DataProvider),
      commonProgress(services.DataProvider),
      packs(services.Engine, services.DataProvider, services.Folders),
      levelPacks(packs),
      backend(services.Engine, services.WebRequestProvider, ownerController._settings),
      config({.Engine = services.Engine,
              .Store = services.DataProvider,
              .BackendApi = backend,
              .Settings = ownerController._settings,
              .GetAbGroup = services.AbProvider,
              .GetPlayedEvent = std::bind_front(&Parts::GetPlayedEvent, this)},
             std::bind_front(&Parts::OnConfigLoaded, this)),
      downloads({.Store = services.DataProvider,
                 .BackendApi = backend,
                 .Packs = packs,
                 .Storage = services.Storage}),
      timers(services.Engine, core::TimerOrder::NewestFirst),
      eventServices{.ProgressCollection = services.ProgressCollection,
                    .CommonProgress = commonProgress,
                    .Packs = packs,
                    .LevelPacks = levelPacks,
                    .Analytics = analytics,
                    .AppState = services.AppStateSender,
                    .Presentation = services.Presentation,
                    .Medals = services.Medals,
                    .Timers = timers},
      currentEvent({.Events = eventServices,
                    .Downloads = downloads,
                    .UiAdapter = services.UiAdapter,
                    .Windows = services.WindowsManager}),
      eventSelection(currentEvent, eventServices, downloads) {}

// --- initialisation

void LiveOpsController::Parts::Start(std::string_view startLink) {
  LoadSounds();
  commonProgress.Initialize(controller._settings.AppVersion, services.AppStateSender.InstallDate(),
                            std::bind_front(&Parts::UpgradeModule, this));
  // Has to precede RequestCachedConfig, or the list that should be discarded would be loaded once
  // more.
  if (services.UpdateSavedConfig) config.ClearSavedConfig();
  packs.ApplyUpdates();
  SelectEventOfLink(startLink);
  ListenToGame();
  // Both groups of listeners must be in place before the next line, because handling the stored
  // list can already raise signals.
  ListenToEvents();
  config.RequestCachedConfig();
  config.RequestConfig(GetCurrentEventIdForBackend(), services.AppStateSender.GetBannerType());
}

// Without a sound asset, nothing is loaded or registered. Otherwise the loaded record is kept in
// _sounds, so it lives as long as this object.
void LiveOpsController::Parts::LoadSounds() {
  const std::string& soundAsset = controller._settings.SoundAsset;
  if (soundAsset.empty()) return;
  _sounds = engine::LoadRecord<ui::SoundEngineSettings>(services.Engine, soundAsset);
  services.Playback.AddSettings(_sounds);
}

void LiveOpsController::Parts::SelectEventOfLink(std::string_view startLink) {
  const auto link = LiveOpsDeeplink::Parse(startLink);
  const bool hasCurrentEvent = commonProgress.CurrentEventId() != NoEvent;
  // An event that is already in progress wins over the link. For example, if event 5 is current, a
  // link to event 8 is ignored. If there is no current event, 8 is stored unless the player has
  // finished it.
  if (!link || !link->EventId || hasCurrentEvent) return;
  if (!commonProgress.IsEventFinished(*link->EventId)) commonProgress.SetCurrentEventId(*link->EventId);
}

// The stored list is discarded on every call, whatever the previous version was. The cache folder
// is moved only if the comparison with 3.0.0 yields IsOlder.
void LiveOpsController::Parts::UpgradeModule(const std::string& previousVersion) {
  config.ClearSavedConfig();
  constexpr int IsOlder = 1;
  if (base::CompareVersions(previousVersion, "3.0.0") == IsOlder) packs.MoveCacheFolder();
}

void LiveOpsController::Parts::ListenToGame() {
  const auto listenForCurrentEvent = [this](auto& signal, auto handler) {
    _scope.Listen(signal, [this, handler](const LevelReport& report) {
      // The shared pointer keeps the event alive while the handler runs, even if the handler
      // causes another event to become current.
      const auto event = controller.CurrentEvent();
      if (event && event->Id() == report.EventId) handler(*event, report, analytics);
    });
  };
  AppStateSignals& levelSignals = services.AppStateSender.Signals();
  listenForCurrentEvent(levelSignals.LiveOpsLevelStarted, OnLiveOpsLevelStarted);
  listenForCurrentEvent(levelSignals.LiveOpsLevelProgressChanged, OnLiveOpsLevelProgressChanged);
  listenForCurrentEvent(levelSignals.LiveOpsLevelComplete, OnLevelFinish);
  listenForCurrentEvent(levelSignals.LiveOpsLevelFailed, OnLevelFailed);
  // Unlike the handlers above, this one doesn't compare the report's event id with the current
  // event.
  _scope.Listen(levelSignals.LiveOpsLevelStarted, [this](const LevelReport&) { config.StorePlayedEvent(); });
  // Session changes are ignored until the first list has arrived.
  _scope.Listen(services.AppStateSender.SessionChanged, [this] {
    if (isInitialized) config.OnSessionChanged();
  });
  _scope.Listen(services.UiAdapter.HideLiveOpsUi, [this] { controller.HideAllLiveOpsUi(); });
}

void LiveOpsController::Parts::ListenToEvents() {
  _scope.Listen(downloads.PackageDownloaded, [this](int eventId, LiveOpsResourceType type) {
    if (const auto event = eventSelection.GetSelectableById(eventId))
      event->PackagesValidation().SetPackageDownloaded(type);
  });
  _scope.Listen(eventServices.ConditionsReached,
                [this](LiveOpsEvent&) { eventSelection.TryToSelectEvent(); });
  _scope.Listen(eventServices.StateChanged, std::bind_front(&Parts::OnEventStateChanged, this));
  // Compares addresses, not ids, so a different object with the same id doesn't count as the
  // current event.
  const auto isCurrent = [this](const LiveOpsEvent& event) { return currentEvent.Event().get() == &event; };
  const auto notifyIfCurrent = [this, isCurrent](LiveOpsEvent& event) {
    if (isCurrent(event)) controller.EventInitializationStateChanged.Invoke(event);
  };
  _scope.Listen(eventServices.CanShowBanner, notifyIfCurrent);
  _scope.Listen(eventServices.CanShowFullUi, [this, isCurrent, notifyIfCurrent](LiveOpsEvent& event) {
    notifyIfCurrent(event);
    // The check is repeated since a listener of the previous signal may have changed the current
    // event.
    if (isCurrent(event)) services.UiAdapter.ReadyToShowEvent();
  });
  // Passes a part's signal on with its arguments unchanged. The target is captured by reference,
  // so the controller's signals must exist for as long as the listeners do.
  const auto forward = [this](auto& signal, auto& controllerSignal) {
    _scope.Listen(signal, [&controllerSignal](const auto&... values) { controllerSignal.Invoke(values...); });
  };
  forward(currentEvent.Changed, controller.EventChanged);
  forward(eventSelection.EventFinished, controller.EventFinished);
  forward(eventServices.ApplyReward, controller.ApplyReward);
  forward(eventServices.SequenceUpdated, controller.SequenceUpdated);
}

// Returns the id that is sent to the server, so that it keeps the event in its list. Returns NoEvent if the
// player hasn't seen the event's banner yet or can no longer open its screen.
int LiveOpsController::Parts::GetCurrentEventIdForBackend() const {
  const auto progress =
      services.ProgressCollection.GetProgress<LiveOpsEventProgress>(commonProgress.CurrentEventId());
  const bool wasBannerShown = progress && progress->IsCustomValue(LiveOpsEventProgress::BannerShown);
  // From here on `progress` is known to exist. This also covers the case without a current event,
  // where no progress with a shown banner is found.
  if (!wasBannerShown) return NoEvent;
  const bool wouldLoseLevels = progress->IsCustomValue(LiveOpsEventProgress::HasDoneLevels);
  // An impossible start time alone leads to a restart, and the server needn't keep the event. If
  // the player has completed levels, there is no restart, and only the finish time decides.
  const bool willRestart = progress->HasImpossibleStartTime() && !wouldLoseLevels;
  const core::LocalTime finishTime = LiveOpsTimeManager::FromLiveopsLong(progress->FinishTimeLong);
  const bool serverMustKeepEvent = !willRestart && !IsUiTimeFinished(finishTime);
  return serverMustKeepEvent ? commonProgress.CurrentEventId() : NoEvent;
}

// Returns null until the current event has the GeScreen mark. The pointer refers to the event's
// config, so it shouldn't be kept after the event is replaced.
const LiveOpsEventConfig* LiveOpsController::Parts::GetPlayedEvent() const {
  const auto event = currentEvent.Event();
  const bool hasOpenedScreen = event && event->IsCustomValue(LiveOpsEventProgress::GeScreen);
  return hasOpenedScreen ? &event->Config() : nullptr;
}

void LiveOpsController::Parts::OnConfigLoaded(const LiveOpsConfig& loadedConfig, bool isFromCache,
                                              bool isChanged) {
  const bool isFirstConfig = !isInitialized;
  // Set before the callback, which may therefore rely on the flag.
  isInitialized = true;
  if (isFirstConfig && services.InitializedCallback) services.InitializedCallback();
  // Only delete packs after the server has sent a new list. The stored one may be empty after a game update.
  const bool hasServerSentNewConfig = isChanged && !isFromCache;
  if (hasServerSentNewConfig && !_areOldPacksRemoved) {
    _areOldPacksRemoved = true;
    // The current event's config is passed along with the new list, so that its packs can be
    // recognised even if the list no longer contains it.
    packs.RemoveUnusedPackages(controller.CurrentEventConfig(), loadedConfig,
                               commonProgress.GetFinishedEventsIds());
  }
  if (isChanged) analytics.ConfigUpdated(loadedConfig, isFromCache, controller.CurrentEventId());
  // Comes last because it can change the current event, while the pack removal and the analytics
  // above need the one from before this list. It also runs for an unchanged list.
  eventSelection.WorkWithConfig(loadedConfig, isChanged);
}

void LiveOpsController::Parts::OnEventStateChanged(LiveOpsEvent& event, LiveOpsEventState state) {
  // Each state except Started is reported as completed. Won gives the reason "progress", and any
  // other state gives "time".
  if (state != LiveOpsEventState::Started) {
    const std::string_view endReason = state == LiveOpsEventState::Won ? "progress" : "time";
    analytics.LiveOpsState(event.Tag(), AnalyticsEventState::state_completed, endReason);
  }
  // Done before the signal, so its listeners find the start event's progress already updated.
  if (event.IsStartEvent()) commonProgress.AdvanceStartEventState(state);
  controller.EventStateChanged.Invoke(event, state);
}

}  // namespace seasons
