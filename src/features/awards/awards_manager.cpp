#include "features/awards/awards_manager.h"

#include "core/scene/tasks.h"
#include "core/services/project_context.h"
#include "features/awards/awards_analytics.h"
#include "features/awards/host.h"
#include "features/awards/old_data/awards_migrator.h"
#include "features/awards/rules/awards_data_manager.h"
#include "features/awards/rules/collection.h"
#include "features/awards/sync/awards_meta_manager.h"
#include "features/awards/sync/user_awards_manager.h"

namespace awards {

struct AwardsManager::Parts {
  Parts(const AwardsManagerSetup& setup, AwardsManager& manager)
      : application(setup.Backend.application),
        content({setup.Engine, application, setup.Backend.network, setup.Folders},
                core::FileDataType::OpsContent, "awards"),
        data(setup.DataProvider, setup.Folders.OpsResources()),
        backend(setup.Backend),
        migrator(data, backend, [&manager] { manager.CheckUnwatched(); }),
        tasks(setup.Engine) {}

  const content::IApplication& application;
  content::VDCSContentProvider content;
  content::PictureLoader pictures{content};
  AwardsDataManager data;
  AwardsBackendController backend;
  AwardsMetaManager catalogue{backend, data};
  UserAwardsManager profile{backend.Profile, data};
  AwardsMigrator migrator;
  core::Tasks tasks;

  MetaFinder CreateMetaFinder() const { return std::bind_front(&AwardsMetaManager::ProvideMeta, &catalogue); }
};

AwardsManager::AwardsManager() = default;
AwardsManager::~AwardsManager() = default;

AwardsManager* AwardsManager::Instance() {
  return core::ProjectContext::GetInstance<AwardsManager>();
}

AwardsManager::Parts& AwardsManager::GetParts() const {
  if (!_parts) throw std::logic_error("AwardsManager::Init has not been called");
  return *_parts;
}
AwardsDataManager& AwardsManager::DataManager() const {
  return GetParts().data;
}
AwardsBackendController& AwardsManager::AwardsBackend() const {
  return GetParts().backend;
}
AwardsMetaManager& AwardsManager::MetaManager() const {
  return GetParts().catalogue;
}
AwardsMigrator& AwardsManager::Migrator() const {
  return GetParts().migrator;
}

// --- initialisation

void AwardsManager::Init(const AwardsManagerSetup& setup, AwardsManagerSettings settings) {
  _settings = settings;
  _parts = std::make_unique<Parts>(setup, *this);
  DataManager().Initialize();
  _scope.Listen(_parts->profile.AwardsRestored, [this] { AwardsCountChanged.Invoke(); });
  _scope.Listen(MetaManager().OnUpdated(), [this](bool isSuccess) { OnCatalogUpdated.Invoke(isSuccess); });
  MetaManager().Initialize();
  MigrateOldAwards();
  _isInitialized = true;
  OnInitialized.Invoke();
}

// Converts the data of older versions, first to version 1.6.0, then to 2.0.0. The second step may have to
// wait for a response from the awards server.
void AwardsManager::MigrateOldAwards() {
  const bool mustSaveOldData = Migrator().ActualizeFor160(_settings.Options);
  if (mustSaveOldData) DataManager().SaveLegacy();
  const auto onResponse = [this](bool isAnyMigrated) { DataActualizedConfirmed(isAnyMigrated); };
  _migrationSubscription = Migrator().OnMigrationCompleted.Subscribe(onResponse);
  Migrator().ActualizeFor200();
  constexpr bool hasMigratedAwards = false;
  // If there is no need to ask the server, the migration is already complete.
  if (Migrator().MigrationCompleted()) DataActualizedConfirmed(hasMigratedAwards);
}

void AwardsManager::DataActualizedConfirmed(bool anyAwardMigrated) {
  _migrationSubscription.Dispose();
  _isMigrationFinished = true;
  OnDataActualized.Invoke();
  AwardsCountChanged.Invoke();
  if (anyAwardMigrated)
    SendUnconfirmedAwards(GetParts().profile.GetUnconfirmedAwards(), [this] { SyncWhenUserIsKnown(); });
  else
    SyncWhenUserIsKnown();
}

void AwardsManager::SendUnconfirmedAwards(std::span<const AbstractAwardModel> awards,
                                          std::function<void()> onConfirmed) {
  GetParts().profile.OnUserClaimedAwards(awards, std::move(onConfirmed));
}

void AwardsManager::SyncWhenUserIsKnown() {
  const auto syncAwards = [this] { GetParts().profile.SyncAwards(); };
  GetParts().tasks.Start(content::CallWhenUserIsKnown(GetParts().application, syncAwards));
}

// --- granting awards

void AwardsManager::SaveChangedAwards() {
  AwardsCountChanged.Invoke();
  DataManager().Save();
}

void AwardsManager::ClaimAward(ClaimAwardModel model) {
  model.IsWatched = false;
  const AbstractAwardModel* newAward = ClaimAwardInternal(DataManager().Data, model);
  if (!newAward) return;
  // Copy the award, because a subscriber may add another one, which moves this one in memory.
  const std::array claimed{*newAward};
  CheckUnwatched();
  SaveChangedAwards();
  SendUnconfirmedAwards(claimed);
}

bool AwardsManager::ClaimAwards(const std::vector<ClaimAwardModel>& models, bool saveAwardsData) {
  std::vector<AbstractAwardModel> newAwards;
  for (const ClaimAwardModel& model : models)
    if (const auto* newAward = ClaimAwardInternal(DataManager().Data, model)) newAwards.push_back(*newAward);
  if (newAwards.empty()) return false;
  SendUnconfirmedAwards(newAwards);
  if (saveAwardsData) SaveChangedAwards();
  CheckUnwatched();
  return true;
}

void AwardsManager::SetChallengeAwardsValues(const std::vector<ChallengeAwardValueModel>& models) {
  std::vector<AbstractAwardModel> cups;
  bool hasChanged = false;
  for (const ChallengeAwardValueModel& newValues : models) {
    AwardChallengeModel* cup = FindAward(DataManager().Data.ChallengeModels, newValues.AwardId);
    if (!cup) continue;
    constexpr bool disableWatchedFlag = false;
    hasChanged |= SetChallengeAwardValuesInternal(cup, newValues.CurrentValue, newValues.RequiredValue,
                                                  disableWatchedFlag);
    cups.push_back(*cup);
  }
  if (hasChanged) SaveChangedAwards();
  SendUnconfirmedAwards(cups);
}

// --- pictures

// Each attempt to load the picture looks up the award again, because the catalogue may have been updated
// since the previous attempt.
engine::PictureRequest AwardsManager::SpriteRequest(std::uint32_t awardId, AwardResourceType type) {
  return [manager = base::Ref(this), awardId, type](engine::PictureCallback callback) {
    if (manager) return manager->ProvideSprite(awardId, type, callback, [callback] { callback(nullptr); });
    callback(nullptr);
    return base::Subscription();
  };
}

base::Subscription AwardsManager::ProvideSprite(std::uint32_t awardId, AwardResourceType type,
                                                engine::PictureCallback callback,
                                                std::function<void()> onFailed) {
  if (type != AwardResourceType::Thumbnail && type != AwardResourceType::Fullscreen) return {};
  const auto onLoaded = [=](engine::SharedPicture picture) {
    if (!picture && onFailed) onFailed();
    if (picture && callback) callback(std::move(picture));
  };
  return GetParts().pictures.Request(MetaManager().GetPictureSource(awardId, type), onLoaded);
}

engine::PictureRequest AwardsManager::GetAwardSpriteAsync(const AbstractAwardModel& award,
                                                          AwardResourceType type) {
  return [manager = base::Ref(this), award, type](engine::PictureCallback callback) {
    const auto onFailed = [=] {
      manager->AwardLoadFail.Invoke(award.Type(), award.AwardId);
      callback(nullptr);
    };
    return manager->ProvideSprite(award.AwardId, type, callback, onFailed);
  };
}

void AwardsManager::CacheSprite(std::uint32_t awardId, AwardResourceType type) {
  GetParts().pictures.Prefetch(MetaManager().GetPictureSource(awardId, type));
}

// --- catalogue

bool AwardsManager::IsCatalogDownloaded() const {
  return MetaManager().HasEntries();
}

void AwardsManager::UpdateAwardsCatalog() {
  if (!MetaManager().AwardsCatalog()) MetaManager().UpdateAwardsCatalog();
}

// --- awards in the gallery

std::vector<AwardChallengeModel> AwardsManager::GetChallengesAwards() const {
  return HighestWeightFilter(DataManager().Data.ChallengeModels, GetParts().CreateMetaFinder());
}

std::vector<AwardEventModel> AwardsManager::GetEventsAwards() const {
  return HighestWeightFilter(DataManager().Data.EventModels, GetParts().CreateMetaFinder());
}

std::vector<AbstractAwardModel> AwardsManager::GetAwards(AwardsTabType tab) const {
  std::vector<AbstractAwardModel> awards;
  if (tab == AwardsTabType::Challenges) std::ranges::copy(GetChallengesAwards(), std::back_inserter(awards));
  if (tab == AwardsTabType::Events) std::ranges::copy(GetEventsAwards(), std::back_inserter(awards));
  return awards;
}

int AwardsManager::GetUnwatchedCountByTab(AwardsTabType tab) const {
  if (!_settings.ShowNewAwardsBadges) return 0;
  return static_cast<int>(std::ranges::count_if(GetAwards(tab), &AbstractAwardModel::IsUnwatched));
}

int AwardsManager::GetTotalUnwatched() const {
  return GetUnwatchedCountByTab(AwardsTabType::Challenges) + GetUnwatchedCountByTab(AwardsTabType::Events);
}

void AwardsManager::CheckUnwatched(bool disableNotify) {
  int& storedCount = DataManager().Data.TotalUnwatched;
  const int previousCount = storedCount;
  storedCount = GetTotalUnwatched();
  if (storedCount == previousCount || disableNotify) return;
  DataManager().Save();
  UnwatchedCountChanged.Invoke();
}

void AwardsManager::SetTabWatched(AwardsTabType tab) {
  AwardsDataModel& savedAwards = DataManager().Data;
  bool hasChanged = false;
  for (const AbstractAwardModel& award : GetAwards(tab)) {
    if (!award.IsUnwatched()) continue;
    if (tab == AwardsTabType::Challenges)
      FindAward(savedAwards.ChallengeModels, award.AwardId)->IsWatched = true;
    else
      FindAward(savedAwards.EventModels, award.AwardId)->IsWatched = true;
    hasChanged = true;
  }
  if (!hasChanged) return;
  DataManager().Save();
  CheckUnwatched();
}

ActiveOptions AwardsManager::GetOptions() const {
  return static_cast<ActiveOptions>(DataManager().Data.OptionsField);
}

void AwardsManager::SetOptions(ActiveOptions options) {
  if (options == GetOptions()) return;
  DataManager().Data.OptionsField = static_cast<int>(options);
  DataManager().Save();
}

// --- synchronisation

std::optional<base::Bytes> AwardsManager::GetSyncData() const {
  if (!_parts) return std::nullopt;
  auto bytes = serialization::Serialize(ExportCollected(DataManager().Data));
  if (!bytes) Analytics::SendGameHandledException("GetSyncData", GameHandledException::serialize_error);
  return bytes;
}

bool AwardsManager::SetSyncData(std::span<const std::uint8_t> bytes) {
  if (!_isMigrationFinished || bytes.empty()) return false;
  const auto collected = serialization::TryDeserialize<AwardsSyncData>(bytes);
  if (!collected) {
    Analytics::SendGameHandledException("SetSyncData", GameHandledException::parse_error);
    return false;
  }
  const std::vector<AbstractAwardModel> awardsToReport = ImportCollected(DataManager().Data, *collected);
  if (awardsToReport.empty()) return true;
  SendUnconfirmedAwards(awardsToReport);
  SaveChangedAwards();
  return true;
}

void AwardsManager::Clear() {
  DataManager().Clear();
}

}  // namespace awards
