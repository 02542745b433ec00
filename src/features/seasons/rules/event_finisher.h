// Finishes seasonal events permanently, so that they can't start again.
#pragma once

#include "features/seasons/rules/event_initialization_data.h"

namespace seasons {

struct EventTag;

class EventFinisher {
 public:
  explicit EventFinisher(LiveOpsEventInitializationData& services) : _services(services) {}

  void Finish(const EventTag& event, LiveOpsEventProgress& progress, bool isStartEvent);
  // Finishes the event if it has expired. Returns true if it has done so.
  bool FinishIfExpired(const LiveOpsEventConfig& eventConfig, LiveOpsEventProgress& progress);
  // Finishes an event for new players if the player is no longer new. Returns true if it has done so.
  bool FinishIfPlayerIsNotNew(const LiveOpsEventConfig& eventConfig);

  base::Signal<int, LiveOpsEventState> EventFinished;

 private:
  void MarkAsOldUserIfDue();

  LiveOpsEventInitializationData& _services;
};

}  // namespace seasons
