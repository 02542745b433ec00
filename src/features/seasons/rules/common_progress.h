// Stores the progress that doesn't belong to a single event: the current event, the finished events and the
// completed tutorials.
#pragma once

#include <functional>

#include "features/seasons/wire/progress.h"

namespace core {
class IDataProvider;
}

namespace seasons {

class LiveOpsSubControllerCommonProgress {
 public:
  static constexpr std::string_view CommonProgressKey = "LiveOps.CommonProgress";

  explicit LiveOpsSubControllerCommonProgress(core::IDataProvider& store) : _store(store) {}
  // If the stored progress was written by another version of this module, `upgrade` is called with that
  // version.
  void Initialize(const std::string& appVersion, core::LocalTime installDate,
                  const std::function<void(const std::string&)>& upgrade);
  void SaveCommonProgress();

  bool IsTutorialCompleted(LiveOpsEventType type) const;
  void CompleteTutorial(LiveOpsEventType type);

  int CurrentEventId() const { return _progress.CurrentEventId; }
  void SetCurrentEventId(int id);  // saves a changed id
  core::LocalTime InstallDate() const;
  bool IsOldUser() const { return _progress.IsOldUser; }
  void SetOldUser() { _progress.IsOldUser = true; }
  LiveOpsEventState StartEventState() const { return _progress.StartEventState; }
  // Does nothing if the start event has already ended, or if `state` isn't a later state. Otherwise saves the
  // change.
  void AdvanceStartEventState(LiveOpsEventState state);

  // Returns all events if `state` is Idle.
  std::vector<LiveOpsFinishedEvent> GetFinishedEvents(LiveOpsEventState state) const;
  std::vector<int> GetFinishedEventsIds() const;
  bool IsEventFinished(int id) const { return _progress.FindFinishedEvent(id) != nullptr; }
  bool HasNotMissedFinishedEvent() const;
  void AddFinishedEvent(int id, LiveOpsEventState state, std::int64_t finishTimeLong);

  // --- other stores
  // Stores `previous` if there is no progress yet. Returns true if it did so and `previous` has a current
  // event.
  static bool MigrateToVardLiveOps(core::IDataProvider& store, const LiveOpsCommonProgress& previous);
  void SetProgressForSync(core::IDataProvider& syncStore) const;
  struct Merged {
    int EventIdFromSync = NoEvent;
    bool MustFinishCurrent = false;
  };
  std::optional<Merged> MergeProgressFromSync(const core::IDataProvider& syncStore, int currentEventId);

 private:
  core::IDataProvider& _store;
  LiveOpsCommonProgress _progress;
};

}  // namespace seasons
