#include "features/seasons/rules/event_slot.h"

#include "features/seasons/content/level_pack_reader.h"
#include "features/seasons/content/resource_manager.h"
#include "features/seasons/host.h"
#include "features/seasons/presentation.h"
#include "features/seasons/rules/common_progress.h"
#include "features/seasons/rules/event_initialization_data.h"
#include "features/seasons/rules/live_ops_event.h"
#include "features/seasons/rules/live_ops_time.h"
#include "ui/windows/windows_manager.h"

namespace seasons {

namespace {
// Keeps the event's packs loaded until the next frame, because its closed windows still need the pictures.
engine::Routine ReleaseInNextFrame([[maybe_unused]] EventAssets assets) {
  co_await engine::NextFrame();
}
}  // namespace

EventSlot::EventSlot(Services services)
    : _services(std::move(services)), _tasks(_services.Events.Packs.Engine()) {
  _scope.Listen(_services.Events.PackValidated, std::bind_front(&EventSlot::AddPack, this));
  _scope.Listen(_services.Events.StateChanged, [this](LiveOpsEvent& event, LiveOpsEventState state) {
    if (state == LiveOpsEventState::Started) SetFinishTimer(event.FinishDate());
  });
}

// Releases the event's packs, because the event itself may exist longer: screens may still use it.
EventSlot::~EventSlot() {
  if (!_event) return;
  if (_services.Windows) _services.Windows->Unload();
  _event->PackagesValidation().UnloadAssets();
}

void EventSlot::SetNewCurrentEvent(std::shared_ptr<LiveOpsEvent> event) {
  if (event == _event) return;
  if (const auto previousEvent = _event) End(*previousEvent);
  _event = event;
  if (event) Begin(*event);
  // Begin() may have replaced `_event` with the next event, so don't use `event` after this point.
  _services.Events.CommonProgress.SetCurrentEventId(_event ? _event->Id() : NoEvent);
  Changed.Invoke();
}

void EventSlot::Begin(LiveOpsEvent& event) {
  _services.Downloads.DownloadFirst(event.Id());
  _services.Events.Packs.ApplyUpdates(event.PackagesValidation().GetAllowedToUpdatePacks());
  event.InitializeEvent();
  event.StartChecking();
  const auto isCurrent = [this, &event] { return _event.get() == &event; };
  if (!isCurrent() || event.State() != LiveOpsEventState::Started) return;
  SetFinishTimer(event.FinishDate());
  const bool hasTimerAlreadyEndedEvent = !isCurrent();
  if (hasTimerAlreadyEndedEvent) return;
  _uiFinishTimer = _services.Events.Timers.SetupTimer(event.FinishDate() + UiGracePeriod, [this] {
    const bool isEventWindowOpen = _services.Windows->GetTop() != nullptr;
    if (!isEventWindowOpen) return;
    _services.Windows->CloseAll();
    _services.UiAdapter.OpenStartScreen();
  });
}

void EventSlot::End(LiveOpsEvent& event) {
  _uiFinishTimer = nullptr;
  _finishTimer = nullptr;
  _services.Events.Presentation.RemovePacks();
  _services.Windows->Unload();
  EventAssets assets = event.PackagesValidation().UnloadAssets();
  if (assets.ResourcePack) _services.Windows->RemoveSceneSettings(*assets.ResourcePack->Windows());
  _tasks.Start(ReleaseInNextFrame(std::move(assets)));
  _services.Events.LevelPacks.UnloadResources();
}

void EventSlot::AddPack(const LiveOpsEvent& event, LiveOpsResourceType type) {
  if (type == LiveOpsResourceType::ResourcePack) event.Assets().ResourcePack->AddWindows(*_services.Windows);
  _services.Events.Presentation.AddPack(event, type);
}

void EventSlot::SetFinishTimer(core::LocalTime finish) {
  // If `finish` has already passed, the callback runs immediately and may set the next event's timer, which
  // must not be overwritten.
  core::TimerHandle timer = _services.Events.Timers.SetupTimer(finish, [this] {
    if (const auto event = _event) event->UpdateState(WaitForCurrentLevel);
  });
  if (timer) _finishTimer = std::move(timer);
}

}  // namespace seasons
