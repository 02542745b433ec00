#include "features/seasons/live_ops_parts.h"

#include "base/text.h"
#include "features/seasons/presentation.h"
#include "features/seasons/rules/level_hooks.h"
#include "features/seasons/rules/live_ops_deeplink.h"
#include "features/seasons/rules/live_ops_time.h"
#include "ui/sound/playback_controller.h"
#include "ui/windows/windows_manager.h"

namespace seasons {

namespace {
// Keeps the event's packs loaded until the next frame. The nodes of its closed windows exist until the end of
// this frame and still need the packs' pictures.
engine::Routine KeepUntilNextFrame([[maybe_unused]] EventAssets assets) {
  co_await engine::NextFrame();
}
}  // namespace

LiveOpsController::Parts::Parts(LiveOpsController& owner, const LiveOpsInitializationData& given)
    : controller(owner),
      game(given),
      analytics(game.DataProvider),
      common(game.DataProvider),
      packs(game.Engine, game.DataProvider, game.Folders),
      backend(game.Engine, game.WebRequestProvider, owner._settings),
      config({game.Engine, game.DataProvider, backend, owner._settings, game.AbProvider,
              std::bind_front(&Parts::PlayedEvent, this)},
             std::bind_front(&Parts::OnConfigLoaded, this)),
      downloads({game.DataProvider, backend, packs, game.Storage}),
      timers(game.Engine, core::TimerOrder::NewestFirst),
      shared{game.ProgressCollection, common,      packs, analytics, game.AppStateSender,
             game.Presentation,       game.Medals, timers},
      selection({owner._currentEvent, std::bind_front(&Parts::SetNewCurrentEvent, this),
                 std::bind_front(&Parts::SetEventFinished, this)},
                shared, downloads),
      _windows(game.WindowsManager),
      _tasks(game.Engine) {}

// Releases the current event's packs explicitly, because screens may keep the event object alive for longer.
LiveOpsController::Parts::~Parts() {
  if (!controller._currentEvent) return;
  if (_windows) _windows->Unload();
  controller._currentEvent->PackagesValidation().UnloadAssets();
}

// --- initialisation

void LiveOpsController::Parts::Start(std::string_view startLink) {
  const LiveOpsSettings& settings = controller._settings;
  if (!settings.SoundAsset.empty()) {
    _sounds = engine::LoadRecord<ui::SoundEngineSettings>(game.Engine, settings.SoundAsset);
    game.Playback.AddSettings(_sounds);
  }
  common.Initialize(settings.AppVersion, game.AppStateSender.InstallDate(),
                    std::bind_front(&Parts::UpgradeModule, this));
  if (game.UpdateSavedConfig) config.ClearSavedConfig();
  packs.ApplyUpdates();
  const auto link = LiveOpsDeeplink::Parse(startLink);
  if (link && link->EventId && common.CurrentEventId() == NoEvent && !common.IsEventFinished(*link->EventId))
    common.SetCurrentEventId(*link->EventId);
  ListenToGame();
  ListenToEvents();
  config.RequestCachedConfig();
  config.RequestConfig(GetCurrentEventIdForBackend(), game.AppStateSender.GetBannerType());
}

void LiveOpsController::Parts::UpgradeModule(const std::string& previousVersion) {
  config.ClearSavedConfig();
  if (base::CompareVersions(previousVersion, "3.0.0") == 1) packs.MoveCacheFolder();
}

void LiveOpsController::Parts::ListenToGame() {
  const auto forCurrentEvent = [this](auto& signal, auto hook) {
    _scope.Listen(signal, [this, hook](const LevelReport& report) {
      const auto event = controller.CurrentEvent();
      if (event && event->Id() == report.EventId) hook(*event, report, analytics);
    });
  };
  AppStateSignals& levels = game.AppStateSender.Signals();
  forCurrentEvent(levels.LiveOpsLevelStarted, OnLiveOpsLevelStarted);
  forCurrentEvent(levels.LiveOpsLevelProgressChanged, OnLiveOpsLevelProgressChanged);
  forCurrentEvent(levels.LiveOpsLevelComplete, OnLevelFinish);
  forCurrentEvent(levels.LiveOpsLevelFailed, OnLevelFailed);
  _scope.Listen(levels.LiveOpsLevelStarted, [this](const LevelReport&) { config.KeepPlayedEvent(); });
  _scope.Listen(game.AppStateSender.SessionChanged, [this] {
    if (isComplete) config.OnSessionChanged();
  });
  _scope.Listen(game.UiAdapter.HideLiveOpsUi, [this] { controller.HideAllLiveOpsUi(); });
}

void LiveOpsController::Parts::ListenToEvents() {
  _scope.Listen(downloads.PackageDownloaded, [this](int eventId, LiveOpsResourceType type) {
    if (const auto event = selection.GetSelectableById(eventId))
      event->PackagesValidation().SetPackageDownloaded(type);
  });
  _scope.Listen(shared.ConditionsReached, [this](LiveOpsEvent&) { selection.TryToSelectEvent(); });
  _scope.Listen(shared.PackValidated, std::bind_front(&Parts::OnPackValidated, this));
  _scope.Listen(shared.StateChanged, std::bind_front(&Parts::OnEventStateChanged, this));
  _scope.Listen(shared.CanShowBanner, [this](LiveOpsEvent& event) {
    if (IsCurrent(event)) controller.EventInitializationStateChanged.Invoke(event);
  });
  _scope.Listen(shared.CanShowFullUi, [this](LiveOpsEvent& event) {
    if (IsCurrent(event)) controller.EventInitializationStateChanged.Invoke(event);
    if (IsCurrent(event)) game.UiAdapter.ReadyToShowEvent();
  });
  _scope.Listen(shared.ApplyReward, [this](int eventId, const RewardItems& rewards) {
    controller.ApplyReward.Invoke(eventId, rewards);
  });
  _scope.Listen(shared.SequenceUpdated, [this](const auto& levels, const auto& sequence) {
    controller.SequenceUpdated.Invoke(levels, sequence);
  });
}

// The server omits old events from its list. This function returns the id of the event that it must include
// in any case, or NoEvent. This is the current event if the player has seen its banner and can still open its
// screen. If the device clock was set back to before the event's start, the player must also have completed a
// level.
int LiveOpsController::Parts::GetCurrentEventIdForBackend() const {
  const auto progress = game.ProgressCollection.GetProgress<LiveOpsEventProgress>(common.CurrentEventId());
  const bool isReachable =
      progress && progress->IsCustomValue(LiveOpsEventProgress::BannerShown) &&
      (!progress->LiesAhead() || progress->IsCustomValue(LiveOpsEventProgress::HasDoneLevels)) &&
      !IsUiTimeFinished(LiveOpsTimeManager::FromLiveopsLong(progress->FinishTimeLong));
  return isReachable ? common.CurrentEventId() : NoEvent;
}

const LiveOpsEventConfig* LiveOpsController::Parts::PlayedEvent() const {
  const auto& event = controller._currentEvent;
  return event && event->IsCustomValue(LiveOpsEventProgress::GeScreen) ? &event->Config() : nullptr;
}

void LiveOpsController::Parts::OnConfigLoaded(const LiveOpsConfig& loaded, bool fromCache, bool isChanged) {
  if (!std::exchange(isComplete, true) && game.InitializedCallback) game.InitializedCallback();
  // Delete unused packs only after the server has sent a new configuration. The stored configuration may be
  // empty after a game update, and packs that are still needed would then be deleted.
  if (isChanged && !fromCache && !std::exchange(_areOldPacksRemoved, true))
    packs.RemoveUnusedPackages(controller.CurrentEventConfig(), loaded, common.GetFinishedEventsIds());
  if (isChanged) analytics.ConfigUpdated(loaded, fromCache, controller.CurrentEventId());
  selection.WorkWithConfig(loaded, isChanged);
}

// --- the current event

void LiveOpsController::Parts::SetNewCurrentEvent(std::shared_ptr<LiveOpsEvent> event) {
  if (event == controller._currentEvent) return;
  if (const auto old = controller.CurrentEvent()) FinalizeEvent(*old);
  controller._currentEvent = event;
  isFinishing = false;
  if (event) InitializeEvent(*event);
  // Don't use `event` after this point. If it had expired, InitializeEvent has finished it and may have
  // selected the next event.
  common.SetCurrentEventId(controller.CurrentEventId());
  controller.EventChanged.Invoke();
}

void LiveOpsController::Parts::InitializeEvent(LiveOpsEvent& event) {
  downloads.DownloadFirst(event.Id());
  packs.ApplyUpdates(event.PackagesValidation().GetAllowedToUpdatePacks());
  event.InitializeEvent();
  event.StartChecking();
  if (!IsCurrent(event) || event.State() != LiveOpsEventState::Started) return;
  FinishAt(event.FinishDate());
  if (!IsCurrent(event)) return;
  _uiFinishTimer = timers.SetupTimer(event.FinishDate() + UiGracePeriod, [this] {
    if (game.WindowsManager.GetTop()) controller.OpenStartScreen();
  });
}

void LiveOpsController::Parts::FinalizeEvent(LiveOpsEvent& event) {
  _finishTimer = _uiFinishTimer = nullptr;
  game.Presentation.RemoveLocalization();
  game.Presentation.UnloadCurrent();
  game.WindowsManager.Unload();
  selection.RemoveSelectableById(event.Id());
  EventAssets assets = event.PackagesValidation().UnloadAssets();
  if (assets.ResourcePack) game.WindowsManager.RemoveSceneSettings(*assets.ResourcePack->Windows());
  _tasks.Start(KeepUntilNextFrame(std::move(assets)));
  packs.UnloadResources();
}

void LiveOpsController::Parts::OnPackValidated(const LiveOpsEvent& event, LiveOpsResourceType type) {
  const EventAssets& assets = event.Assets();
  if (type == LiveOpsResourceType::Banner) {
    game.Presentation.AddBannerLocalization(assets.BannerPack->Texts().value());
    game.Presentation.AddBannerSettings(event);
  } else if (type == LiveOpsResourceType::ResourcePack) {
    assets.ResourcePack->AddWindows(game.WindowsManager);
    if (event.IsInternalBanner()) game.Presentation.AddBannerSettings(event);
    game.Presentation.AddEventSettings(event);
  } else if (type == LiveOpsResourceType::Localization) {
    game.Presentation.AddEventLocalization(assets.LocalizationPack->Texts().value());
  }
}

void LiveOpsController::Parts::OnEventStateChanged(LiveOpsEvent& event, LiveOpsEventState state) {
  if (state == LiveOpsEventState::Started)
    FinishAt(event.FinishDate());
  else
    analytics.LiveOpsState(event.Tag(), AnalyticsEventState::state_completed,
                           state == LiveOpsEventState::Won ? "progress" : "time");
  if (event.IsStartEvent()) common.AdvanceStartEventState(state);
  controller.EventStateChanged.Invoke(event, state);
}

void LiveOpsController::Parts::FinishAt(core::LocalTime finish) {
  // If `finish` has already passed, SetupTimer calls the callback immediately and returns null. The callback
  // may have selected the next event and set its timer, which must not be overwritten.
  if (core::TimerHandle timer = timers.SetupTimer(finish, [this] { controller.UpdateState(false); }))
    _finishTimer = std::move(timer);
}

void LiveOpsController::Parts::SetEventFinished(int eventId, LiveOpsEventProgress& progress,
                                                bool isStartEvent) {
  // Every move saves the records of all events, so delete those of earlier events. `common` still lists these
  // events as finished.
  for (const int earlier : common.GetFinishedEventsIds())
    if (earlier != eventId) game.ProgressCollection.DeleteEvent(earlier);
  if (progress.SetCustomValue(LiveOpsEventProgress::Finished))
    game.ProgressCollection.SetProgress(eventId, progress);
  if (progress.IsCustomValue(LiveOpsEventProgress::BannerShown)) common.SetOldUser();
  common.AddFinishedEvent(eventId, progress.State, progress.FinishTimeLong);
  if (isStartEvent) common.AdvanceStartEventState(progress.State);
  common.SaveCommonProgress();
  controller.EventFinished.Invoke(eventId, progress.State);
}

}  // namespace seasons
