/*
 * Feeds lists of events and reports from the game into the current event, and passes the outcome
 * on through the shared signals. Start prepares the saved progress and the packs, then attaches
 * the listeners, and only then asks for the stored list and a new one from the server. Both lists
 * arrive in OnConfigLoaded, which hands them to EventSelection. After that, level reports,
 * finished downloads and reached conditions come in through the listeners held by _scope.
 * CurrentEvent is the shared state that decides whether a level report or a banner signal is acted
 * on.
 */
#include "features/seasons/live_ops_module.h"

#include "base/text.h"
#include "features/seasons/rules/level_hooks.h"
#include "features/seasons/rules/live_ops_deeplink.h"
#include "features/seasons/rules/live_ops_time.h"
#include "ui/sound/playback_controller.h"
#include "ui/windows/windows_manager.h"

namespace seasons {

// The parts receive the `settings` parameter rather than `_settings`, because `_settings` is
// declared after them and isn't bound yet when they are built. Config gets callbacks bound to this
// half-built object, so they mustn't run before Start requests a list. The bound pointer also
// means that this object has to stay at its address.
LiveOpsModule::LiveOpsModule(const LiveOpsSettings& settings, const LiveOpsInitializationData& game,
                             LiveOpsSignals& signals)
    : Game(game),
      Analytics(game.DataProvider),
      CommonProgress(game.DataProvider),
      Packs(game.Engine, game.DataProvider, game.Folders),
      LevelPacks(Packs),
      Backend(game.Engine, game.WebRequestProvider, settings),
      Config({.Engine = game.Engine,
              .Store = game.DataProvider,
              .BackendApi = Backend,
              .Settings = settings,
              .GetAbGroup = game.AbProvider,
              .GetPlayedEvent = std::bind_front(&LiveOpsModule::GetPlayedEvent, this)},
             std::bind_front(&LiveOpsModule::OnConfigLoaded, this)),
      Downloads({.Store = game.DataProvider, .BackendApi = Backend, .Packs = Packs, .Storage = game.Storage}),
      Timers(game.Engine, core::TimerOrder::NewestFirst),
      EventServices{.ProgressCollection = game.ProgressCollection,
                    .CommonProgress = CommonProgress,
                    .Packs = Packs,
                    .LevelPacks = LevelPacks,
                    .Analytics = Analytics,
                    .AppState = game.AppStateSender,
                    .Presentation = game.Presentation,
                    .Medals = game.Medals,
                    .Timers = Timers},
      CurrentEvent({.Events = EventServices,
                    .Downloads = Downloads,
                    .UiAdapter = game.UiAdapter,
                    .Windows = game.WindowsManager}),
      Finisher(EventServices),
      EventSelection(CurrentEvent, Finisher, EventServices, Downloads),
      _settings(settings),
      _signals(signals) {}

// --- initialisation

void LiveOpsModule::Start(std::string_view startLink) {
  LoadSounds();
  // Must come before SelectEventOfLink and GetCurrentEventIdForBackend, which read the current
  // event's id from CommonProgress.
  CommonProgress.Initialize(_settings.AppVersion, Game.AppStateSender.InstallDate(),
                            std::bind_front(&LiveOpsModule::UpgradeModule, this));
  if (Game.UpdateSavedConfig) Config.ClearSavedConfig();
  Packs.ApplyUpdates();
  SelectEventOfLink(startLink);
  // The listeners are attached before any list is requested. The stored list can select an event
  // immediately, and signals raised during that selection would otherwise be missed.
  ListenToGame();
  ListenToEvents();
  Config.RequestCachedConfig();
  // The id is computed after the stored list was requested, so an event that this list has just
  // selected is taken into account.
  Config.RequestConfig(GetCurrentEventIdForBackend(), Game.AppStateSender.GetBannerType());
}

void LiveOpsModule::LoadSounds() {
  const std::string& soundAsset = _settings.SoundAsset;
  if (soundAsset.empty()) return;
  _sounds = engine::LoadRecord<ui::SoundEngineSettings>(Game.Engine, soundAsset);
  Game.Playback.AddSettings(_sounds);
}

// A link can only fill an empty slot. If it names event 12, no event is current and 12 isn't
// finished, 12 becomes the current id. A link without an event id, or one that names a finished
// event, changes nothing. Only the id is stored here, and the lists requested later in Start
// supply the event itself.
void LiveOpsModule::SelectEventOfLink(std::string_view startLink) {
  const auto link = LiveOpsDeeplink::Parse(startLink);
  const bool hasCurrentEvent = CommonProgress.CurrentEventId() != NoEvent;
  if (!link || !link->EventId || hasCurrentEvent) return;
  if (!CommonProgress.IsEventFinished(*link->EventId)) CommonProgress.SetCurrentEventId(*link->EventId);
}

void LiveOpsModule::UpgradeModule(const std::string& previousVersion) {
  Config.ClearSavedConfig();
  constexpr int IsOlder = 1;
  if (base::CompareVersions(previousVersion, "3.0.0") == IsOlder) Packs.MoveCacheFolder();
}

void LiveOpsModule::ListenToGame() {
  // Wraps a level handler so that it runs only if the report belongs to the current event. A
  // report with another id, or one that arrives while there is no event, is dropped.
  const auto listenForCurrentEvent = [this](auto& signal, auto handler) {
    _scope.Listen(signal, [this, handler](const LevelReport& report) {
      const auto event = CurrentEvent.Event();
      if (event && event->Id() == report.EventId) handler(*event, report, Analytics);
    });
  };
  AppStateSignals& levelSignals = Game.AppStateSender.Signals();
  listenForCurrentEvent(levelSignals.LiveOpsLevelStarted, OnLiveOpsLevelStarted);
  listenForCurrentEvent(levelSignals.LiveOpsLevelProgressChanged, OnLiveOpsLevelProgressChanged);
  listenForCurrentEvent(levelSignals.LiveOpsLevelComplete, OnLevelFinish);
  listenForCurrentEvent(levelSignals.LiveOpsLevelFailed, OnLevelFailed);
  _scope.Listen(levelSignals.LiveOpsLevelStarted, [this](const LevelReport&) { Config.StorePlayedEvent(); });
  _scope.Listen(Game.AppStateSender.SessionChanged, [this] {
    if (_hasLoadedConfig) Config.OnSessionChanged();
  });
  _scope.Listen(Game.UiAdapter.HideLiveOpsUi, [this] { Game.WindowsManager.CloseAll(); });
}

void LiveOpsModule::ListenToEvents() {
  _scope.Listen(Downloads.PackageDownloaded, [this](int eventId, LiveOpsResourceType type) {
    // The search isn't limited to the current event, so an event that is still waiting for its
    // packs also learns about a download.
    if (const auto event = EventSelection.GetSelectableById(eventId))
      event->PackagesValidation().SetPackageDownloaded(type);
  });
  _scope.Listen(EventServices.ConditionsReached,
                [this](LiveOpsEvent&) { EventSelection.TryToSelectEvent(); });
  _scope.Listen(EventServices.StateChanged, std::bind_front(&LiveOpsModule::OnEventStateChanged, this));
  const auto isCurrent = [this](const LiveOpsEvent& event) { return CurrentEvent.Event().get() == &event; };
  const auto notifyIfCurrent = [this, isCurrent](LiveOpsEvent& event) {
    if (isCurrent(event)) _signals.EventInitializationStateChanged.Invoke(event);
  };
  _scope.Listen(EventServices.CanShowBanner, notifyIfCurrent);
  _scope.Listen(EventServices.CanShowFullUi, [this, isCurrent, notifyIfCurrent](LiveOpsEvent& event) {
    notifyIfCurrent(event);
    // Checked a second time because the listeners notified above may have replaced the current
    // event.
    if (isCurrent(event)) Game.UiAdapter.ReadyToShowEvent();
  });
  const auto forward = [this](auto& signal, auto& target) {
    _scope.Listen(signal, [&target](const auto&... values) { target.Invoke(values...); });
  };
  forward(CurrentEvent.Changed, _signals.EventChanged);
  forward(Finisher.EventFinished, _signals.EventFinished);
  forward(EventServices.ApplyReward, _signals.ApplyReward);
  forward(EventServices.SequenceUpdated, _signals.SequenceUpdated);
}

// Returns the id that is sent to the server, so that it keeps the event in its list. Returns NoEvent if the
// player hasn't seen the event's banner yet or can no longer open its screen.
int LiveOpsModule::GetCurrentEventIdForBackend() const {
  const auto progress =
      Game.ProgressCollection.GetProgress<LiveOpsEventProgress>(CommonProgress.CurrentEventId());
  const bool wasBannerShown = progress && progress->IsCustomValue(LiveOpsEventProgress::BannerShown);
  if (!wasBannerShown) return NoEvent;
  // Completed levels prevent a restart. With an impossible start time and no completed levels, the
  // result is NoEvent. With completed levels, the same event keeps its id as long as its screen
  // time isn't over.
  const bool wouldLoseLevels = progress->IsCustomValue(LiveOpsEventProgress::HasDoneLevels);
  const bool willRestart = progress->HasImpossibleStartTime() && !wouldLoseLevels;
  const core::LocalTime finishTime = LiveOpsTimeManager::FromLiveopsLong(progress->FinishTimeLong);
  const bool serverMustKeepEvent = !willRestart && !LiveOpsController::IsUiTimeFinished(finishTime);
  return serverMustKeepEvent ? CommonProgress.CurrentEventId() : NoEvent;
}

const LiveOpsEventConfig* LiveOpsModule::GetPlayedEvent() const {
  const auto event = CurrentEvent.Event();
  const bool hasOpenedScreen = event && event->IsCustomValue(LiveOpsEventProgress::GeScreen);
  return hasOpenedScreen ? &event->Config() : nullptr;
}

void LiveOpsModule::OnConfigLoaded(const LiveOpsConfig& loadedConfig, bool isFromCache, bool isChanged) {
  const bool isFirstConfig = !_hasLoadedConfig;
  // Set before the callback below, so HasLoadedConfig already returns true inside it.
  _hasLoadedConfig = true;
  if (isFirstConfig && Game.InitializedCallback) Game.InitializedCallback();
  const auto event = CurrentEvent.Event();
  // Only delete packs after the server has sent a new list. The stored one may be empty after a game update.
  const bool hasServerSentNewConfig = isChanged && !isFromCache;
  // Happens at most once per object. A changed list from the cache leaves the packs alone, and so
  // does an unchanged one from the server. The first changed list from the server triggers the
  // removal, and later ones skip it.
  if (hasServerSentNewConfig && !_areOldPacksRemoved) {
    _areOldPacksRemoved = true;
    Packs.RemoveUnusedPackages(event ? &event->Config() : nullptr, loadedConfig,
                               CommonProgress.GetFinishedEventsIds());
  }
  if (isChanged) Analytics.ConfigUpdated(loadedConfig, isFromCache, event ? event->Id() : NoEvent);
  EventSelection.WorkWithConfig(loadedConfig, isChanged);
}

void LiveOpsModule::OnEventStateChanged(LiveOpsEvent& event, LiveOpsEventState state) {
  if (state != LiveOpsEventState::Started) {
    const std::string_view endReason = state == LiveOpsEventState::Won ? "progress" : "time";
    Analytics.LiveOpsState(event.Tag(), AnalyticsEventState::state_completed, endReason);
  }
  // The stored state advances before the signal is raised, so that listeners that ask for the
  // start event's state get the new one.
  if (event.IsStartEvent()) CommonProgress.AdvanceStartEventState(state);
  _signals.EventStateChanged.Invoke(event, state);
}

}  // namespace seasons
