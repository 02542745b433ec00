// The player's cups and medals, for the features that grant and show them. It is in the container from the
// awards' binder on.
//
//   awards.ClaimAward({id, AwardType::Event, /*IsSyncRequired*/ true});
//   holder.Load(awards.SpriteRequest(id, AwardResourceType::Thumbnail));        // ui::PictureHolder
//
// An award is saved inside the call that grants it, also offline and before the catalogue knows it.
#pragma once

#include <memory>
#include <span>

#include "base/files.h"
#include "base/ref.h"
#include "base/scope.h"
#include "engine/draw/shared_picture.h"
#include "features/awards/wire/award_models.h"
#include "menu/features.h"

namespace awards {

class AwardsBackendController;
class AwardsDataManager;
class AwardsMetaManager;
class AwardsMigrator;
struct AwardsManagerSetup;

class AwardsManager final : public menu::IAwardsManager, public base::Tracked {
 public:
  AwardsManager();
  ~AwardsManager() override;
  static AwardsManager* Instance();  // as the container has it; none when awards are switched off

  void Init(const AwardsManagerSetup& setup, AwardsManagerSettings settings);
  const AwardsManagerSettings& Settings() const { return _settings; }
  bool IsInitialized() const { return _isInitialized; }
  base::Signal<> OnInitialized;
  // Older data has been taken over. Usually that is so before Init returns: ask first, then listen.
  bool DataActualized() const { return _isDataActualized; }
  base::Signal<> OnDataActualized;

  // --- granting. An id is granted once; a cup is claimed first and then filled.
  void ClaimAward(ClaimAwardModel model);  // always as not yet watched
  bool ClaimAwards(const std::vector<ClaimAwardModel>& models, bool saveAwardsData);  // whether any was new
  void SetChallengeAwardValues(const ChallengeAwardValueModel& model) { SetChallengeAwardsValues({model}); }
  void SetChallengeAwardsValues(const std::vector<ChallengeAwardValueModel>& models);
  base::Signal<> AwardsCountChanged;

  // --- pictures. One is in memory for as long as somebody holds it. Callbacks may come inside the call,
  // never after the subscription has ended; an award that the catalogue doesn't know fails.
  engine::PictureRequest SpriteRequest(std::uint32_t awardId, AwardResourceType type);
  [[nodiscard]] base::Subscription ProvideSprite(std::uint32_t awardId, AwardResourceType type,
                                                 engine::PictureCallback callback,
                                                 std::function<void()> onFailed = {});
  void CacheSprite(std::uint32_t awardId, AwardResourceType type);  // onto the disk, ahead of time
  // The gallery's form: a failure also raises AwardLoadFail.
  engine::PictureRequest GetAwardSpriteAsync(const AbstractAwardModel& award, AwardResourceType type);
  base::Signal<AwardType, std::uint32_t> AwardLoadFail;

  // --- the catalogue
  bool IsCatalogDownloaded() const;
  void UpdateAwardsCatalog();  // only when there is none yet
  base::Signal<bool> OnCatalogUpdated;
  // The gallery has no cup to show: the daily challenge may still have to fetch its months.
  void ShowChallengesAwardsRetry() { OnShowChallengesAwardsRetry.Invoke(); }
  base::Signal<> OnShowChallengesAwardsRetry;

  // --- what the gallery shows: the awards that the catalogue knows, of each set the heaviest
  std::vector<AwardChallengeModel> GetChallengesAwards() const;
  std::vector<AwardEventModel> GetEventsAwards() const;
  std::vector<AbstractAwardModel> GetAwards(AwardsTabType tab) const;
  int GetUnwatchedCountByTab(AwardsTabType tab) const;
  int GetTotalUnwatched() const override;
  void CheckUnwatched(bool disableNotify);
  void SetTabWatched(AwardsTabType tab);
  ActiveOptions GetOptions() const;
  void SetOptions(ActiveOptions options);

  // --- all collected awards in one block, for another device
  std::optional<base::Bytes> GetSyncData() const;
  bool SetSyncData(std::span<const std::uint8_t> data);
  void Clear();  // what is stored

  // --- the parts, from Init on
  AwardsDataManager& DataManager() const;
  AwardsBackendController& AwardsBackend() const;
  AwardsMetaManager& MetaManager() const;
  AwardsMigrator& Migrator() const;

 private:
  struct Parts;

  void DataActualizedConfirmed(bool anyAwardMigrated);
  void SaveChangedAwards();

  AwardsManagerSettings _settings;
  bool _isInitialized = false;
  bool _isDataActualized = false;
  std::unique_ptr<Parts> _parts;
  base::Subscription _migration;
  base::Scope _scope;
};

}  // namespace awards
