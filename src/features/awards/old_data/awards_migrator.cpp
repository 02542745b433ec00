#include "features/awards/old_data/awards_migrator.h"

#include "base/text.h"
#include "features/awards/awards_analytics.h"
#include "features/awards/rules/award_time.h"
#include "features/awards/rules/awards_data_manager.h"
#include "features/awards/sync/awards_backend_controller.h"

namespace awards {

namespace {
constexpr std::string_view Version160 = "1.6.0";
constexpr std::string_view Version200 = "2.0.0";

std::string CreateLegacyId(int year, int month) {
  return base::Format("{0:00}{1:00}", month, year % 100);
}

AwardChallenge CreateCup(int year, int month) {
  AwardChallenge cup{{.id = CreateLegacyId(year, month), .award_type = AwardType::Challenge}};
  cup.RequiredValue = base::DateTime::DaysInMonth(year, month);
  cup.Month = month;
  cup.Year = year;
  return cup;
}

void ReportMismatch(const std::string& message, const std::optional<std::string>& legacyId = {}) {
  Analytics::SendGameHandledException("Awards.MigrateTo200", GameHandledException::invalid_value, legacyId,
                                      message);
}

void ReportWrongCount(std::size_t receivedCount, std::size_t requestedCount) {
  if (receivedCount == requestedCount) return;
  if (receivedCount == 0) return ReportMismatch("no_awards");
  ReportMismatch(receivedCount < requestedCount ? "missing_awards" : "excess_awards");
}

void SetCompletedDays(AwardChallenge& cup, int completedDays) {
  cup.CurrentValue = completedDays;
  const bool isFull = completedDays == cup.RequiredValue;
  if (isFull) {
    cup.state = AwardState::Accepted;
    cup.received_timestamp = static_cast<std::int64_t>(UnixTimeNow());
  } else {
    cup.state = AwardState::Locked;
    cup.is_watched = false;
  }
}

// Returns true if any medal was added.
bool AddMissingMedalsForMigration(std::vector<AwardEvent>& oldMedals, std::vector<AwardEvent> candidates) {
  bool isAnyAdded = false;
  for (AwardEvent& medal : candidates) {
    const bool isKnown = std::ranges::find(oldMedals, medal.id, &Award::id) != oldMedals.end();
    if (medal.id.empty() || isKnown) continue;
    medal.is_watched = true;
    medal.is_migrated = false;
    oldMedals.push_back(std::move(medal));
    isAnyAdded = true;
  }
  return isAnyAdded;
}
}  // namespace

bool AwardsMigrator::IsDataOlderThan(std::string_view version) const {
  return base::CompareVersions(_store.Data.VersionStr, version) > 0;
}

void AwardsMigrator::SetCurrentVersion() {
  _store.LegacyData().VersionStr = ModuleVersion;
  _store.Data.VersionStr = ModuleVersion;
}

bool AwardsMigrator::ActualizeFor160(ActiveOptions defaultOptions) {
  const bool isOlderThan160 = IsDataOlderThan(Version160);
  if (isOlderThan160) {
    for (AwardChallenge& medalCup : _store.LegacyData().MedalsChallenges)
      medalCup.id = CreateLegacyId(medalCup.Year, medalCup.Month);
    _store.Data.VersionStr = Version160;
  }
  const bool areOptionsUnset = _store.Data.OptionsField == 0;
  if (areOptionsUnset) _store.Data.OptionsField = static_cast<int>(defaultOptions);
  return isOlderThan160 || areOptionsUnset;
}

std::vector<Award*> AwardsMigrator::GetAwardsThatNeedNewId() {
  std::vector<Award*> awards;
  for (Award& cup : _store.LegacyData().MedalsChallenges) awards.push_back(&cup);
  for (Award& medal : _store.LegacyData().MedalsEvents) awards.push_back(&medal);
  const auto needsNewId = [](const Award* award) {
    const bool hasLegacyId = !award->id.empty();
    const bool hasNewId = award->award_id != 0;
    return hasLegacyId && !hasNewId && award->state == AwardState::Accepted;
  };
  std::erase_if(awards, std::not_fn(needsNewId));
  return awards;
}

// If `mayContinueWithoutNewIds` is true and the request fails, the migration counts as completed.
void AwardsMigrator::RequestNewIds(const std::vector<std::string>& legacyIds, bool mayContinueWithoutNewIds) {
  const auto onReceived = std::bind_front(&AwardsMigrator::OnNewIdsReceived, this, legacyIds);
  const auto onFailed = [this, mayContinueWithoutNewIds] { _isCompleted = mayContinueWithoutNewIds; };
  _backend.Migrate(legacyIds, onReceived, onFailed);
}

void AwardsMigrator::ActualizeFor200() {
  const bool wasMigratedBefore = !IsDataOlderThan(Version200);
  if (wasMigratedBefore && _store.Data.IsDataMigratedToAwardsApi) {
    _isCompleted = true;
    return;
  }
  std::vector<std::string> legacyIds;
  for (const Award* award : GetAwardsThatNeedNewId()) legacyIds.push_back(award->id);
  // If the request fails, the migration only counts as completed if an earlier one was successful.
  if (!legacyIds.empty()) return RequestNewIds(legacyIds, wasMigratedBefore);
  SetCurrentVersion();
  _store.Data.IsDataMigratedToAwardsApi = true;
  _store.SaveLegacy();
  _store.Save();
  _isCompleted = true;
}

bool AwardsMigrator::AssignNewIds(const std::vector<std::string>& requestedIds,
                                  const AwardsMigrationResponseModel& response) {
  const std::vector<Award*> awardsThatNeedNewId = GetAwardsThatNeedNewId();
  bool isAnyAssigned = false;
  for (const auto& [newId, legacyId] : response.Awards) {
    const bool wasRequested = std::ranges::find(requestedIds, legacyId) != requestedIds.end();
    if (!wasRequested) {
      ReportMismatch("unknown_award", legacyId);
      continue;
    }
    for (Award* award : awardsThatNeedNewId)
      if (award->id == legacyId) award->award_id = newId;
    isAnyAssigned = true;
  }
  return isAnyAssigned;
}

// Returns true if any award has been converted.
bool AwardsMigrator::ConvertAwardsWithNewIds() {
  const bool isAnyConverted = _store.MigrateAwardsToNewModelsFor200();
  // The old data now marks these awards as converted. Only save it if the converted awards have been saved,
  // because they would be lost otherwise.
  const bool areNewAwardsSaved = !isAnyConverted || _store.Save();
  if (areNewAwardsSaved) _store.SaveLegacy();
  return isAnyConverted;
}

void AwardsMigrator::OnNewIdsReceived(const std::vector<std::string>& requestedIds,
                                      const AwardsMigrationResponseModel& response) {
  ReportWrongCount(response.Awards.size(), requestedIds.size());
  const bool hasNewIds = AssignNewIds(requestedIds, response);
  const bool isAnyConverted = hasNewIds && ConvertAwardsWithNewIds();
  _isCompleted = true;
  if (isAnyConverted) SetCurrentVersion();
  OnMigrationCompleted.Invoke(isAnyConverted);
}

void AwardsMigrator::MigrateSyncEventAwardsData(const std::map<std::string, std::int64_t>& awards) {
  std::vector<AwardEvent> medals;
  for (const auto& [id, time] : awards)
    medals.push_back({{.id = id,
                       .award_type = AwardType::Event,
                       .state = AwardState::Accepted,
                       .received_timestamp = time}});
  MigrateSyncEventAwardsData(std::move(medals));
}

void AwardsMigrator::MigrateSyncEventAwardsData(std::vector<AwardEvent> awards) {
  const bool hasNewMedals = AddMissingMedalsForMigration(_store.LegacyData().MedalsEvents, std::move(awards));
  if (hasNewMedals) MigrateAgain();
}

// Converts awards that were added to the old data after it had been converted. If a migration is still
// running, this one starts after it.
void AwardsMigrator::MigrateAgain() {
  _store.LegacyData().IsMigratedTo200 = false;
  _store.Data.IsDataMigratedToAwardsApi = false;
  _store.Save();
  _store.SaveLegacy();
  if (_isCompleted) return ActualizeFor200();
  const auto migrateAfterCurrentMigration = [this](bool) {
    _completionSubscription.Dispose();
    ActualizeFor200();
  };
  _completionSubscription = OnMigrationCompleted.Subscribe(migrateAfterCurrentMigration);
}

bool AwardsMigrator::ChallengeAwardProgressChangedForCustomChallengeAwards(int year, int month,
                                                                           int progress) {
  const int completedDays = std::min(progress, base::DateTime::DaysInMonth(year, month));
  std::vector<AwardChallenge>& cups = _store.LegacyData().MedalsChallenges;
  const auto isCupOfMonth = [year, month](const AwardChallenge& cup) {
    return cup.Year == year && cup.Month == month;
  };
  auto cup = std::ranges::find_if(cups, isCupOfMonth);
  const bool isNewCup = cup == cups.end();
  if (!isNewCup && cup->CurrentValue == completedDays) return false;
  if (isNewCup) cup = cups.insert(cups.end(), CreateCup(year, month));
  SetCompletedDays(*cup, completedDays);
  _updateUnwatchedCount();
  return true;
}

}  // namespace awards
