// Brings the awards of older versions up to date, at every start: first cups get ids by their month, then the
// awards service turns those ids into the catalogue's, and the awards move into the present record.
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
  AwardsMigrator(AwardsDataManager& data, AwardsBackendController& backend,
                 std::function<void()> checkUnwatched)
      : _data(data), _backend(backend), _checkUnwatched(std::move(checkUnwatched)) {}

  bool ActualizeFor160(const AwardsManagerSettings& settings);  // true: the caller saves the older record
  void ActualizeFor200();
  bool MigrationCompleted() const { return _isCompleted; }
  base::Signal<bool> OnMigrationCompleted;  // only after an answer: whether any award has moved

  // Adds medals that the older record lacks, and migrates again. The second: when each was received, by id.
  void MigrateSyncEventAwardsData(std::vector<AwardEvent> awards);
  void MigrateSyncEventAwardsData(const std::map<std::string, std::int64_t>& awards);

  // Fills a cup of the older record. Answers whether it has changed; the caller saves.
  bool ChallengeAwardProgressChangedForCustomChallengeAwards(int year, int month, int progress);

 private:
  bool IsAtLeast(std::string_view version) const;
  std::vector<Award*> GetUnresolved();
  void OnResolved(const std::vector<std::string>& asked, const AwardsMigrationResponseModel& answer);
  void SetActualVersion();

  AwardsDataManager& _data;
  AwardsBackendController& _backend;
  std::function<void()> _checkUnwatched;
  bool _isCompleted = false;
  base::Subscription _repetition;
};

}  // namespace awards
