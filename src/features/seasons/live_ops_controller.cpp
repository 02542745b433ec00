/*
 * Gives the rest of the game a single entry point to the seasonal events. Initialize creates the
 * module, which holds the current event, the progress, the downloads and the links to the game;
 * the methods here pass calls on to it. Questions about the current event go through CurrentEvent,
 * which is null before Initialize and between events, so they have an answer at any time. Methods
 * that reach into the module directly need Initialize first.
 */
#include "features/seasons/live_ops_controller.h"

#include "core/services/project_context.h"
#include "features/seasons/live_ops_module.h"
#include "features/seasons/presentation.h"
#include "features/seasons/rules/live_ops_deeplink.h"
#include "features/seasons/rules/live_ops_time.h"
#include "features/seasons/rules/notifier.h"
#include "ui/sound/playback_controller.h"
#include "ui/windows/windows_manager.h"

namespace seasons {

LiveOpsController::LiveOpsController(LiveOpsSettings settings) : _settings(std::move(settings)) {}

// Destroying the module closes windows, and they may still call this class. reset() sets `_module` to null
// before it destroys the module, so these windows find no current event.
LiveOpsController::~LiveOpsController() {
  _module.reset();
}

LiveOpsController* LiveOpsController::Instance() {
  return core::ProjectContext::GetInstance<LiveOpsController>();
}

// Later calls do nothing: their data and start link are ignored.
void LiveOpsController::Initialize(const LiveOpsInitializationData& data, std::string_view startLink) {
  if (_module) return;
  // An id of 0 or less keeps the one from the settings. This must happen before the module
  // receives the settings.
  if (data.AppId > 0) _settings.AppId = data.AppId;
  _module = std::make_unique<LiveOpsModule>(_settings, data, *this);
  // Start runs after `_module` is assigned, so code that calls back into this class during the
  // start finds the module.
  _module->Start(startLink);
}

// --- the current event

std::shared_ptr<LiveOpsEvent> LiveOpsController::CurrentEvent() const {
  // The shared pointer keeps the event alive for the caller, even if another event becomes current
  // meanwhile.
  return _module ? _module->CurrentEvent.Event() : nullptr;
}

EventTag LiveOpsController::CurrentTag() const {
  const auto event = CurrentEvent();
  return event ? event->Tag() : EventTag{};
}

// The pointer leads into the event but doesn't keep it alive. Use it at once and don't store it
// across a change of event.
const LiveOpsEventConfig* LiveOpsController::CurrentEventConfig() const {
  const auto event = CurrentEvent();
  return event ? &event->Config() : nullptr;
}

const LiveOpsBundleData* LiveOpsController::CurrentEventBundleData() const {
  const auto event = CurrentEvent();
  // Null both without an event and while the event has no bundle data. The pointer has the same
  // short life as the one from CurrentEventConfig.
  return event && event->Assets().BundleData ? &*event->Assets().BundleData : nullptr;
}

bool LiveOpsController::IsUniversalEvent() const {
  const auto event = CurrentEvent();
  return event && event->IsUniversal();
}

// Without a current event, `endsWhenTimeIsUp` has no effect and the module looks for an event to
// select.
void LiveOpsController::UpdateState(bool endsWhenTimeIsUp) {
  if (const auto event = CurrentEvent())
    event->UpdateState(endsWhenTimeIsUp);
  else
    _module->EventSelection.TryToSelectEvent();
}

// Ignores ids other than the current event's. The local shared pointer keeps the event alive
// through all the steps, even after it stops being current.
void LiveOpsController::SetEventFinished(int eventId) {
  const auto event = CurrentEvent();
  const bool isCurrent = event && event->Id() == eventId;
  // Finishing the event closes its popup, which calls this function again.
  if (!isCurrent || eventId == _finishingEventId) return;
  // Must be set before Finish, because the repeated call arrives while Finish is still running.
  _finishingEventId = eventId;
  _module->Finisher.Finish(event->Tag(), event->Progress(), event->IsStartEvent());
  // The event leaves the selectable ones before the current event is cleared, so that a new
  // selection can't pick it again.
  _module->EventSelection.RemoveSelectableById(eventId);
  _module->CurrentEvent.SetNewCurrentEvent(nullptr);
  _finishingEventId = NoEvent;
}

// Expects the plain finish time. The result of GetUiFinishTime already includes the grace period,
// which would then count twice. At the exact end of the period the result is still false.
bool LiveOpsController::IsUiTimeFinished(core::LocalTime finishTime) {
  return finishTime + UiGracePeriod < LiveOpsTimeManager::Now();
}

core::LocalTime LiveOpsController::GetUiFinishTime(const LiveOpsEventProgress& progress, int duration) {
  using LiveOpsTimeManager::FromLiveopsLong;
  // A stored finish time wins; 0 means that none is stored. Then a start at 10:00 with a duration
  // of 3600 seconds gives 11:00, plus the grace period.
  const bool isFinishTimeKnown = progress.FinishTimeLong != 0;
  const core::LocalTime finish = isFinishTimeKnown
                                     ? FromLiveopsLong(progress.FinishTimeLong)
                                     : FromLiveopsLong(progress.StartTimeLong).AddSeconds(duration);
  return finish + UiGracePeriod;
}

// --- all events

LiveOpsEventState LiveOpsController::GetStartEventState() const {
  // Throws until the config is loaded, so callers can't mistake a missing config for a real state.
  if (!_module || !_module->HasLoadedConfig()) throw LiveOpsException();
  return _module->CommonProgress.StartEventState();
}

std::vector<int> LiveOpsController::GetFinishedEvents() const {
  return CommonProgress().GetFinishedEventsIds();
}

std::vector<LiveOpsFinishedEvent> LiveOpsController::GetFinishedEvents(LiveOpsEventState state) const {
  return CommonProgress().GetFinishedEvents(state);
}

const LiveOpsConfig& LiveOpsController::Config() const {
  return _module->Config.Config();
}

std::optional<LiveOpsProgressKeyValue> LiveOpsController::GetCustomValue(int eventId,
                                                                         std::string_view key) const {
  const auto event = CurrentEvent();
  const bool isCurrent = event && event->Id() == eventId;
  // The current event's progress is read from the event itself, that of other events from the
  // saved collection.
  const auto progress = isCurrent
                            ? event->Progress()
                            : _module->Game.ProgressCollection.GetProgress<LiveOpsEventProgress>(eventId);
  const LiveOpsProgressKeyValue* customValue = progress ? progress->GetCustomValue(key) : nullptr;
  // Returns a copy, because `customValue` points into the local `progress`.
  return customValue ? std::optional(*customValue) : std::nullopt;
}

// The current event stores the value itself, so that its own progress stays up to date. For other
// events the saved progress is loaded, changed and written back.
bool LiveOpsController::SetCustomValue(int eventId, std::string_view key, std::optional<std::string> value) {
  if (const auto event = CurrentEvent(); event && event->Id() == eventId)
    return event->SetCustomValue(key, std::move(value));
  ILiveOpsProgressCollection& collection = _module->Game.ProgressCollection;
  // An event without saved progress begins with a start progress, which is saved only if the value
  // is accepted.
  auto progress = collection.GetProgress<LiveOpsEventProgress>(eventId).value_or(
      LiveOpsEventProgress::GetStartProgress(eventId));
  if (!progress.SetCustomValue(key, std::move(value))) return false;
  collection.SetProgress(eventId, progress);
  return true;
}

// --- screens

bool LiveOpsController::OpenLiveOpsEventScreen(LiveOpsScreenPlacement placement) {
  const auto event = CurrentEvent();
  // The screen needs an initialized event whose packages are all valid; otherwise nothing opens
  // and the caller gets false.
  const bool isReady =
      event && event->IsEventInitialized() && event->PackagesValidation().IsPackagesValidAll();
  if (!isReady) return false;
  _module->Game.Presentation.OpenEventScreen(WindowsManager(), {GetAnalytics(placement), placement});
  return true;
}

bool LiveOpsController::OpenLiveOpsScreenFromDeeplink(const std::string& link) {
  const auto deeplink = LiveOpsDeeplink::Parse(link);
  const auto event = CurrentEvent();
  const bool isEventRunning = event && event->State() == LiveOpsEventState::Started;
  // The link must parse, the event must be running, and the link must match that event. If one of
  // these fails, no screen is tried.
  const bool canOpen = deeplink && isEventRunning && deeplink->Matches(event->Config());
  const bool isOpened = canOpen && OpenLiveOpsEventScreen(LiveOpsScreenPlacement::Deeplink);
  // Links that open nothing are reported too, with `isOpened` false.
  LiveOpsAnalytics::LiveOpsDeeplink(link, isOpened);
  return isOpened;
}

void LiveOpsController::OpenStartScreen() {
  // The event windows are closed before the menu opens, so they don't remain over it.
  HideAllLiveOpsUi();
  UiAdapter().OpenStartScreen();
}

void LiveOpsController::HideAllLiveOpsUi() {
  WindowsManager().CloseAll();
}

void LiveOpsController::OnBannerClicked() {
  if (const auto event = CurrentEvent()) event->ReportOnBoardingStep(OnBoardingStep::BannerTapped);
}

void LiveOpsController::PlaySound(SoundPlacement placement) const {
  // The order must match the values of SoundPlacement: 0 plays "lo_click", 2 plays "lo_win". A
  // value from 3 up plays nothing, and a negative one becomes a huge index and is skipped as well.
  constexpr std::string_view Sounds[]{"lo_click", "lo_trophy", "lo_win"};
  if (const auto index = static_cast<std::size_t>(placement); index < std::size(Sounds))
    _module->Game.Playback.PlaySound(Sounds[index]);
}

std::vector<NotificationData> LiveOpsController::GetNotifications() const {
  const auto event = CurrentEvent();
  if (!event) return {};
  // The planner receives the translation as a function, so it doesn't depend on the presentation.
  return PlanNotifications(
      *event, [this](std::string_view key) { return _module->Game.Presentation.GetTranslation(key); });
}

// --- parts

ILiveOpsUiAdapter& LiveOpsController::UiAdapter() const {
  // This and the next two accessors use the module without a check, so Initialize must have run.
  return _module->Game.UiAdapter;
}

ILiveOpsAppStateSender& LiveOpsController::AppStateSender() const {
  return _module->Game.AppStateSender;
}

ui::WindowsManager& LiveOpsController::WindowsManager() const {
  return _module->Game.WindowsManager;
}

LiveOpsSubControllerCommonProgress& LiveOpsController::CommonProgress() const {
  // Throws instead of using a null module, and so do both GetFinishedEvents methods, which call
  // this.
  if (!_module) throw LiveOpsException();
  return _module->CommonProgress;
}

LiveOpsResourceManager& LiveOpsController::ResourceManager() const {
  return _module->Downloads;
}

}  // namespace seasons
