// Manages the catalogue, which contains the type, title and picture location of each award. Pointers to
// entries are valid until a new catalogue arrives.
#pragma once

#include "content/cached/picture_loader.h"
#include "content/profile/catalogue_updater.h"
#include "features/awards/rules/award_terms.h"
#include "features/awards/wire/messages.h"

namespace awards {

class AwardsBackendController;
class AwardsDataManager;

class AwardsMetaManager {
 public:
  using Entry = AwardsCatalogResponseAwardModel;

  AwardsMetaManager(AwardsBackendController& backend, AwardsDataManager& store);
  void Initialize();

  // If an update is already running, only raises OnUpdated with false.
  void UpdateAwardsCatalog() { _updater.Update(); }
  bool IsUpdating() const { return _updater.IsUpdating(); }
  base::Signal<bool>& OnUpdated() { return _updater.OnUpdated; }

  const std::optional<AwardsCatalogResponseModel>& AwardsCatalog() const { return _catalog; }
  bool HasEntries() const { return !_cachedAwards.empty(); }
  const Entry* ProvideResponseAwardModel(std::uint32_t id) const;  // null for 0 or an unknown id
  const AwardsCatalogAwardMetaModel* ProvideMeta(std::uint32_t id) const;
  std::vector<std::string> ProvideCdns() const;
  content::PictureSource GetPictureSource(std::uint32_t id, AwardResourceType type) const;

  // --- Currently unused
  // Looks up entries of the catalogue. If any are missing, the catalogue is updated first. Entries that are
  // still missing are left out.
  [[nodiscard]] base::Subscription ProvideMetas(std::vector<std::uint32_t> ids,
                                                std::function<void(const std::vector<Entry>&)> onSuccess,
                                                std::function<void()> onFailed);

 private:
  content::CatalogueUpdater::Settings CreateUpdaterSettings(AwardsDataManager& store);
  bool SetCatalog(std::optional<AwardsCatalogResponseModel> catalog);
  std::vector<Entry> FindEntries(const std::vector<std::uint32_t>& ids) const;

  AwardsBackendController& _backend;
  std::optional<AwardsCatalogResponseModel> _catalog;
  std::map<std::uint32_t, const Entry*> _cachedAwards;
  content::CatalogueUpdater _updater;
  base::Scope _scope;
};

}  // namespace awards
