// Converts awards that were saved by versions of this module before 2.0. The awards server translates their
// old text ids to the current numbers. If this fails, the next launch tries again.
#pragma once

#include <functional>

#include "base/scope.h"
#include "features/awards/wire/legacy_awards.h"
#include "features/awards/wire/messages.h"

namespace awards {

class AwardsBackendController;
class AwardsDataManager;

class AwardsMigrator {
 public:
  AwardsMigrator(AwardsDataManager& store, AwardsBackendController& backend,
                 std::function<void()> updateUnwatchedCount)
      : _store(store), _backend(backend), _updateUnwatchedCount(std::move(updateUnwatchedCount)) {}

  // `defaultOptions` are used if the player has no saved options. If this function returns true, the caller
  // must call AwardsDataManager::SaveLegacy().
  bool ActualizeFor160(ActiveOptions defaultOptions);
  void ActualizeFor200();
  bool MigrationCompleted() const { return _isCompleted; }
  // Raised after a valid response from the server. The value is true if any award was copied.
  base::Signal<bool> OnMigrationCompleted;

  // Adds medals to the old data if they are missing there, and converts them like all other old awards. The
  // map contains the time at which each medal was received, by text id.
  void MigrateSyncEventAwardsData(std::vector<AwardEvent> awards);
  void MigrateSyncEventAwardsData(const std::map<std::string, std::int64_t>& awards);

  // Updates the progress of a cup in the old data, or adds the cup. Returns true if anything has changed. The
  // caller must save.
  bool ChallengeAwardProgressChangedForCustomChallengeAwards(int year, int month, int progress);

 private:
  bool IsDataOlderThan(std::string_view version) const;
  std::vector<Award*> GetAwardsThatNeedNewId();
  void RequestNewIds(const std::vector<std::string>& legacyIds, bool mayContinueWithoutNewIds);
  // Returns true if the response contains an id for any of the requested awards.
  bool AssignNewIds(const std::vector<std::string>& requestedIds,
                    const AwardsMigrationResponseModel& response);
  void OnNewIdsReceived(const std::vector<std::string>& requestedIds,
                        const AwardsMigrationResponseModel& response);
  bool ConvertAwardsWithNewIds();
  void MigrateAgain();
  void SetCurrentVersion();

  AwardsDataManager& _store;
  AwardsBackendController& _backend;
  std::function<void()> _updateUnwatchedCount;
  bool _isCompleted = false;
  base::Subscription _completionSubscription;
};

}  // namespace awards
