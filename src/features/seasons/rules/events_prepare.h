// Which event runs next. Keeps the list of those that still may, closes those whose time is over, and picks
// one by the rank of its conditions. The one that a link or the last run has chosen goes first, and before
// all the start event, which is meant for new players.
#pragma once

#include <functional>
#include <memory>

#include "features/seasons/rules/event_initialization_data.h"
#include "features/seasons/rules/live_ops_event.h"

namespace seasons {

class LiveOpsResourceManager;

class LiveOpsSubControllerEventsPrepare {
 public:
  using Event = std::shared_ptr<LiveOpsEvent>;
  struct Owner {
    const Event& CurrentEvent;
    std::function<void(Event)> SetNewCurrentEvent;
    std::function<void(int eventId, LiveOpsEventProgress& progress, bool isStartEvent)> SetEventFinished;
  };
  LiveOpsSubControllerEventsPrepare(Owner owner, LiveOpsEventInitializationData& data,
                                    LiveOpsResourceManager& downloads)
      : _owner(std::move(owner)), _data(data), _downloads(downloads) {}

  void WorkWithConfig(const LiveOpsConfig& config, bool isChanged);
  void TryToSelectEvent();
  Event GetSelectableById(int eventId) const;
  void RemoveSelectableById(int eventId);

 private:
  Event UpdateSelectables(const LiveOpsConfig& config);  // the one that was current in the last run
  Event Resume(const LiveOpsEventConfig& entry);
  bool NoteWhenAhead(LiveOpsEventProgress& progress, int eventId);  // false: it has lain ahead for a day
  Event Prepare(const LiveOpsEventConfig& entry);
  Event GetPriorityEvent();
  bool IsEventSelectableByTime(const LiveOpsEventConfig& entry, LiveOpsEventProgress& progress);
  void Expire(const LiveOpsEventConfig& entry, LiveOpsEventProgress& progress);
  bool IsOldUser();
  bool IsPossibleLaunchStartEvent(const LiveOpsEventConfig& entry, LiveOpsEventProgress& progress);

  Owner _owner;
  LiveOpsEventInitializationData& _data;
  LiveOpsResourceManager& _downloads;
  std::vector<Event> _selectables;
  bool _isPrepared = false;
  bool _isUpdating = false;
};

}  // namespace seasons
