// Stores the id of the current event, the finished events and the completed tutorials. Each change is saved
// immediately.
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
  // Loads the stored progress. If another version of this module has saved it, calls `onUpgrade` with that
  // version.
  void Initialize(const std::string& appVersion, core::LocalTime installDate,
                  const std::function<void(const std::string&)>& onUpgrade);
  void SaveCommonProgress();

  bool IsTutorialCompleted(LiveOpsEventType type) const;
  void CompleteTutorial(LiveOpsEventType type);

  int CurrentEventId() const { return _progress.CurrentEventId; }
  void SetCurrentEventId(int id);
  core::LocalTime InstallDate() const;
  bool IsOldUser() const { return _progress.IsOldUser; }
  void MarkAsOldUser();
  LiveOpsEventState StartEventState() const { return _progress.StartEventState; }
  // Sets the state of the start event, which only new players get. The state can only advance, and no longer
  // changes once the event has ended.
  void AdvanceStartEventState(LiveOpsEventState state);

  // Returns the finished events with this state, or all finished events if `state` is Idle.
  std::vector<LiveOpsFinishedEvent> GetFinishedEvents(LiveOpsEventState state) const;
  std::vector<int> GetFinishedEventsIds() const;
  bool IsEventFinished(int id) const { return _progress.FindFinishedEvent(id) != nullptr; }
  bool HasNotMissedFinishedEvent() const;
  void AddFinishedEvent(int id, LiveOpsEventState state, std::int64_t finishTimeLong);

  // --- other stores
  // Stores progress from the old Android or iOS app, unless `store` already contains some. Returns true if it
  // was stored and has a current event.
  static bool MigrateToVardLiveOps(core::IDataProvider& store, const LiveOpsCommonProgress& previous);
  void SetProgressForSync(core::IDataProvider& syncStore) const;
  struct SyncedState {
    int EventId = NoEvent;                // the current event in the other store
    bool IsCurrentEventFinished = false;  // `currentEventId` has finished there, but not here
  };
  std::optional<SyncedState> MergeProgressFromSync(const core::IDataProvider& syncStore, int currentEventId);

 private:
  void UpgradeModuleVersion(const std::function<void(const std::string&)>& onUpgrade);
  void MergeFinishedEvent(const LiveOpsFinishedEvent& syncedEvent);

  core::IDataProvider& _store;
  LiveOpsCommonProgress _progress;
};

}  // namespace seasons
