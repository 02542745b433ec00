// Selects the event that runs next, by the priority of its conditions. Records finished and expired events,
// so that they aren't selected again.
//
// On launch, the event from the last session continues if possible. Otherwise, an event for new players has
// priority, followed by one that a link has requested.
#pragma once

#include <memory>

#include "features/seasons/rules/event_initialization_data.h"
#include "features/seasons/rules/live_ops_event.h"

namespace seasons {

class EventSlot;
class LiveOpsResourceManager;

class LiveOpsSubControllerEventsPrepare {
 public:
  using SharedEvent = std::shared_ptr<LiveOpsEvent>;
  LiveOpsSubControllerEventsPrepare(EventSlot& currentEvent, LiveOpsEventInitializationData& services,
                                    LiveOpsResourceManager& downloads)
      : _currentEvent(currentEvent), _services(services), _resourceManager(downloads) {}

  void WorkWithConfig(const LiveOpsConfig& config, bool isChanged);
  void TryToSelectEvent();
  SharedEvent GetSelectableById(int eventId) const;
  void RemoveSelectableById(int eventId);
  // Reports and stores that the event is over, so that it can't start again.
  void FinishEvent(const EventTag& event, LiveOpsEventProgress& progress, bool isStartEvent);
  base::Signal<int, LiveOpsEventState> EventFinished;

 private:
  // Updates the list of events that can still start. Returns the event to resume, or null.
  SharedEvent UpdateSelectables(const LiveOpsConfig& config);
  void RemoveAllExceptCurrentEvent();
  SharedEvent TryResumeEvent(const LiveOpsEventConfig& eventConfig);
  void AddIfSelectable(const LiveOpsEventConfig& eventConfig);
  void RememberSinceWhenClockIsWrong(LiveOpsEventProgress& progress, int eventId);
  SharedEvent CreateEventIfSelectable(const LiveOpsEventConfig& eventConfig);
  SharedEvent GetPriorityEvent();
  // Returns true if the event can be selected now. If it never can again, finishes it permanently.
  bool TryOfferEvent(const LiveOpsEventConfig& eventConfig, LiveOpsEventProgress& progress);
  bool FinishIfExpired(const LiveOpsEventConfig& eventConfig, LiveOpsEventProgress& progress);
  core::LocalTime GetSelectionEnd(const LiveOpsEventConfig& eventConfig, const LiveOpsEventProgress& progress,
                                  core::LocalTime eventStart) const;
  void FinishExpiredEvent(const LiveOpsEventConfig& eventConfig, LiveOpsEventProgress& progress);
  void ReportTimeout(const LiveOpsEventConfig& eventConfig, const LiveOpsEventProgress& progress);
  void MarkAsOldUserIfDue();
  bool TryOfferStartEvent(const LiveOpsEventConfig& eventConfig, LiveOpsEventProgress& progress);
  bool TryOfferToNewPlayer(const LiveOpsEventConfig& eventConfig, LiveOpsEventProgress& progress);
  void KeepStartEventAvailable(int eventId, LiveOpsEventProgress& progress);
  bool IsPlayerNewEnoughForStartEvent(const LiveOpsEventConfig& eventConfig) const;
  void FinishMissedStartEvent(const LiveOpsEventConfig& eventConfig);
  void DeleteRecordsOfEarlierEvents(int lastFinishedId);

  EventSlot& _currentEvent;
  LiveOpsEventInitializationData& _services;
  LiveOpsResourceManager& _resourceManager;
  std::vector<SharedEvent> _selectableEvents;
  bool _isPrepared = false;
  bool _isUpdating = false;
};

}  // namespace seasons
