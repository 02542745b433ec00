// Stores the current event. When it is replaced, closes the previous event's windows, releases its packs and
// starts the new event.
#pragma once

#include <memory>

#include "base/ref.h"
#include "base/scope.h"
#include "core/scene/tasks.h"
#include "core/schedule/wall_timers.h"
#include "features/seasons/wire/terms.h"

namespace ui {
class WindowsManager;
}

namespace seasons {

class ILiveOpsUiAdapter;
class LiveOpsEvent;
class LiveOpsResourceManager;
struct LiveOpsEventInitializationData;

class EventSlot {
 public:
  struct Services {
    LiveOpsEventInitializationData& Events;
    LiveOpsResourceManager& Downloads;
    ILiveOpsUiAdapter& UiAdapter;
    base::Ref<ui::WindowsManager> Windows;  // only for seasonal events; may be destroyed before EventSlot
  };
  explicit EventSlot(Services services);
  ~EventSlot();
  EventSlot(const EventSlot&) = delete;

  std::shared_ptr<LiveOpsEvent> Event() const { return _event; }  // null if there is no current event
  // `event` may be null. If its time is already up, subscribers may replace it before this function returns.
  void SetNewCurrentEvent(std::shared_ptr<LiveOpsEvent> event);
  base::Signal<> Changed;

 private:
  void Begin(LiveOpsEvent& event);
  void End(LiveOpsEvent& event);
  void AddPack(const LiveOpsEvent& event, LiveOpsResourceType type);
  void SetFinishTimer(core::LocalTime finish);

  Services _services;
  std::shared_ptr<LiveOpsEvent> _event;
  core::TimerHandle _finishTimer;
  core::TimerHandle _uiFinishTimer;
  core::Tasks _tasks;
  base::Scope _scope;
};

}  // namespace seasons
