// Keeps the record of all events together: which is current, which have finished, whose tutorial was seen.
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
  // `upgrade` hears the version that wrote the record, when that is another.
  void Initialize(const std::string& appVersion, core::LocalTime installDate,
                  const std::function<void(const std::string&)>& upgrade);
  void SaveCommonProgress();

  bool IsTutorialCompleted(LiveOpsEventType type) const;
  void CompleteTutorial(LiveOpsEventType type);

  int CurrentEventId() const { return _progress.CurrentEventId; }
  void SetCurrentEventId(int id);  // saves a change
  core::LocalTime InstallDate() const;
  bool IsOldUser() const { return _progress.IsOldUser; }
  void SetOldUser() { _progress.IsOldUser = true; }
  LiveOpsEventState StartEventState() const { return _progress.StartEventState; }
  void AdvanceStartEventState(LiveOpsEventState state);  // a final one stays; saves a change

  std::vector<LiveOpsFinishedEvent> GetFinishedEvents(LiveOpsEventState state) const;  // Idle: all
  std::vector<int> GetFinishedEventsIds() const;
  bool IsEventFinished(int id) const { return _progress.FindFinishedEvent(id) != nullptr; }
  bool HasNotMissedFinishedEvent() const;
  void AddFinishedEvent(int id, LiveOpsEventState state, std::int64_t finishTimeLong);

  // --- other stores
  // Stores `previous` unless there is a record already. True when that has a current event.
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
