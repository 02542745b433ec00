// Selects the event that runs next, by the priority of its conditions.
//
// On launch, the event from the last session continues if possible. Otherwise, an event for new players has
// priority, followed by one that a link has requested.
#pragma once

#include <memory>

#include "features/seasons/rules/event_initialization_data.h"
#include "features/seasons/rules/live_ops_event.h"

namespace seasons {

class EventFinisher;
class EventSlot;
class LiveOpsResourceManager;

class LiveOpsSubControllerEventsPrepare {
 public:
  using SharedEvent = std::shared_ptr<LiveOpsEvent>;
  LiveOpsSubControllerEventsPrepare(EventSlot& currentEvent, EventFinisher& finisher,
                                    LiveOpsEventInitializationData& services,
                                    LiveOpsResourceManager& downloads)
      : _currentEvent(currentEvent), _finisher(finisher), _services(services), _resourceManager(downloads) {}

  void WorkWithConfig(const LiveOpsConfig& config, bool isChanged);
  void TryToSelectEvent();
  SharedEvent GetSelectableById(int eventId) const;
  void RemoveSelectableById(int eventId);

 private:
  // Updates the list of events that can still start. Returns the event to resume, or null.
  SharedEvent UpdateSelectables(const LiveOpsConfig& config);
  void RemoveAllExceptCurrentEvent();
  SharedEvent TryResumeEvent(const LiveOpsEventConfig& eventConfig);
  void AddIfSelectable(const LiveOpsEventConfig& eventConfig);
  void RememberSinceWhenClockIsWrong(LiveOpsEventProgress& progress, int eventId);
  SharedEvent CreateEventIfSelectable(const LiveOpsEventConfig& eventConfig);
  void RemoveUnavailableEvents();
  SharedEvent GetPriorityEvent() const;
  // These functions return true if the event can be selected now. If it can never be selected again, they
  // finish it permanently.
  bool OfferOrFinish(const LiveOpsEventConfig& eventConfig, LiveOpsEventProgress& progress);
  bool OfferOrFinishStartEvent(const LiveOpsEventConfig& eventConfig, LiveOpsEventProgress& progress);
  bool IsWithinNewPlayerLimits(const LiveOpsEventConfig& startEvent) const;

  EventSlot& _currentEvent;
  EventFinisher& _finisher;
  LiveOpsEventInitializationData& _services;
  LiveOpsResourceManager& _resourceManager;
  std::vector<SharedEvent> _selectableEvents;
  bool _isPrepared = false;  // whether the list has been created
  bool _isUpdating = false;  // while true, no event can be selected
};

}  // namespace seasons
