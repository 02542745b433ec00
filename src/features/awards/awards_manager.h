// Manages the player's cups and medals. Other features use this class to grant awards and to show them. They
// get it from the service container.
//
//   awards.ClaimAward({id, AwardType::Event, /*IsSyncRequired*/ true});
//   holder.Load(awards.SpriteRequest(id, AwardResourceType::Thumbnail));  // ui::PictureHolder
//
// ClaimAward saves the award immediately, even if the device is offline or the award isn't in the catalogue
// yet.
#pragma once

#include <memory>
#include <span>

#include "base/files.h"
#include "base/ref.h"
#include "base/scope.h"
#include "engine/draw/shared_picture.h"
#include "features/awards/rules/collection.h"
#include "menu/features.h"

namespace awards {

class AwardsBackendController;
class AwardsDataManager;
class AwardsMetaManager;
class AwardsMigrator;
struct AwardsManagerSetup;

struct AwardsManagerSettings {
  ActiveOptions Options = ActiveOptions::None;  // used if the player has no saved options
  bool EnabledSwipes = false;
  bool ShowProgressOnZero = true;
  bool ShowNewAwardsBadges = false;
};

// The new progress of a cup.
struct ChallengeAwardValueModel {
  std::uint32_t AwardId = 0;
  int CurrentValue = 0;
  int RequiredValue = 0;
};

class AwardsManager final : public menu::IAwardsManager, public base::Tracked {
 public:
  AwardsManager();
  ~AwardsManager() override;
  static AwardsManager* Instance();  // from the service container; null if awards are off

  // Loads the player's awards and requests the catalogue. Before that, most of the functions below throw
  // std::logic_error.
  void Init(const AwardsManagerSetup& setup, AwardsManagerSettings settings);
  const AwardsManagerSettings& Settings() const { return _settings; }
  bool IsInitialized() const { return _isInitialized; }
  base::Signal<> OnInitialized;
  // Returns true once the data of older versions has been imported, or if there was none. This is usually the
  // case before Init() returns, so check it before you subscribe to OnDataActualized.
  bool DataActualized() const { return _isMigrationFinished; }
  base::Signal<> OnDataActualized;

  // --- granting awards. Each id is granted only once. Claim a cup before you set its progress.
  void ClaimAward(ClaimAwardModel model);  // always marks the award as new
  // Returns true if at least one of the awards was new.
  bool ClaimAwards(const std::vector<ClaimAwardModel>& models, bool saveAwardsData);
  void SetChallengeAwardValues(const ChallengeAwardValueModel& model) { SetChallengeAwardsValues({model}); }
  void SetChallengeAwardsValues(const std::vector<ChallengeAwardValueModel>& models);
  base::Signal<> AwardsCountChanged;

  // --- pictures. A picture stays in memory as long as it is used. Callbacks may be called immediately, but
  // never after the subscription has ended. Pictures of awards that aren't in the catalogue can't be loaded.
  engine::PictureRequest SpriteRequest(std::uint32_t awardId, AwardResourceType type);
  [[nodiscard]] base::Subscription ProvideSprite(std::uint32_t awardId, AwardResourceType type,
                                                 engine::PictureCallback callback,
                                                 std::function<void()> onFailed = {});
  void CacheSprite(std::uint32_t awardId, AwardResourceType type);  // preloads the picture
  // For the gallery: like SpriteRequest, but also raises AwardLoadFail if loading fails.
  engine::PictureRequest GetAwardSpriteAsync(const AbstractAwardModel& award, AwardResourceType type);
  base::Signal<AwardType, std::uint32_t> AwardLoadFail;

  // --- catalogue
  bool IsCatalogDownloaded() const;
  void UpdateAwardsCatalog();  // does nothing if there is already a catalogue
  base::Signal<bool> OnCatalogUpdated;
  // Called by the gallery when it has no awards to show. The daily challenge then downloads its list of
  // months if that is missing.
  void ShowChallengesAwardsRetry() { OnShowChallengesAwardsRetry.Invoke(); }
  base::Signal<> OnShowChallengesAwardsRetry;

  // --- awards in the gallery. Awards that aren't in the catalogue are left out. If awards belong to a set,
  // only the one with the highest weight is included.
  std::vector<AwardChallengeModel> GetChallengesAwards() const;
  std::vector<AwardEventModel> GetEventsAwards() const;
  std::vector<AbstractAwardModel> GetAwards(AwardsTabType tab) const;
  int GetUnwatchedCountByTab(AwardsTabType tab) const;
  int GetTotalUnwatched() const override;
  void CheckUnwatched(bool disableNotify = false);
  void SetTabWatched(AwardsTabType tab);
  ActiveOptions GetOptions() const;  // the tabs of the gallery

  // --- parts
  AwardsDataManager& DataManager() const;
  AwardsMetaManager& MetaManager() const;

  // --- Currently unused outside this class
  AwardsBackendController& AwardsBackend() const;
  AwardsMigrator& Migrator() const;
  void SetOptions(ActiveOptions options);
  // Exports all collected awards as bytes, and imports them on another device.
  std::optional<base::Bytes> GetSyncData() const;
  bool SetSyncData(std::span<const std::uint8_t> bytes);
  void Clear();  // deletes the stored data

 private:
  struct Parts;
  Parts& GetParts() const;

  void MigrateOldAwards();
  void DataActualizedConfirmed(bool anyAwardMigrated);
  void SyncWhenUserIsKnown();
  // Sends those awards in the list that the user-profile server hasn't confirmed yet.
  void SendUnconfirmedAwards(std::span<const AbstractAwardModel> awards,
                             std::function<void()> onConfirmed = {});
  void SaveChangedAwards();

  AwardsManagerSettings _settings;
  bool _isInitialized = false;
  bool _isMigrationFinished = false;
  std::unique_ptr<Parts> _parts;
  base::Subscription _migrationSubscription;
  base::Scope _scope;
};

}  // namespace awards
