#include "features/awards/sync/awards_meta_manager.h"

#include "base/collections.h"
#include "features/awards/rules/awards_data_manager.h"
#include "features/awards/sync/awards_backend_controller.h"

namespace awards {

AwardsMetaManager::AwardsMetaManager(AwardsBackendController& backend, AwardsDataManager& store)
    : _backend(backend), _updater(CreateUpdaterSettings(store)) {
  if (SetCatalog(store.GetSavedCatalogFile())) _updater.SetEtag(store.GetCatalogEtag());
}

content::CatalogueUpdater::Settings AwardsMetaManager::CreateUpdaterSettings(AwardsDataManager& store) {
  using enum content::CatalogueUpdater::Verdict;
  const auto acceptCatalogue = [this](const content::ENetworkRequestSucceedResult& response) {
    const bool isValid = SetCatalog(content::ReadRecord<AwardsCatalogResponseModel>(response));
    return isValid ? Accepted : Unreadable;
  };
  return {.Request = std::bind_front(&AwardsBackendController::GetAwardMetas, &_backend),
          .Accept = acceptCatalogue,
          .Write = std::bind_front(&AwardsDataManager::SetSavedCatalogFile, &store),
          .StoreEtag = std::bind_front(&AwardsDataManager::SetCatalogEtag, &store),
          .FailsIfAlreadyUpdating = true,
          .ClearsEtagIfMissing = true};
}

void AwardsMetaManager::Initialize() {
  _scope.Listen(_backend.OnNeedUpdateCatalog, [this] { UpdateAwardsCatalog(); });
  UpdateAwardsCatalog();
}

bool AwardsMetaManager::SetCatalog(std::optional<AwardsCatalogResponseModel> catalog) {
  if (!catalog) return false;
  _catalog = std::move(catalog);
  _cachedAwards.clear();
  for (const Entry& entry : _catalog->Content) _cachedAwards.emplace(entry.Meta.AwardId, &entry);
  return true;
}

const AwardsMetaManager::Entry* AwardsMetaManager::ProvideResponseAwardModel(std::uint32_t id) const {
  return id == 0 ? nullptr : base::GetSafely(_cachedAwards, id);
}

const AwardsCatalogAwardMetaModel* AwardsMetaManager::ProvideMeta(std::uint32_t id) const {
  const Entry* entry = ProvideResponseAwardModel(id);
  return entry ? &entry->Meta : nullptr;
}

std::vector<std::string> AwardsMetaManager::ProvideCdns() const {
  return _catalog ? _catalog->Cdn : std::vector<std::string>();
}

content::PictureSource AwardsMetaManager::GetPictureSource(std::uint32_t id, AwardResourceType type) const {
  const Entry* entry = ProvideResponseAwardModel(id);
  const auto index = static_cast<std::size_t>(type);
  if (!entry || index >= std::size(PictureNames)) return {};
  return {entry->Res + "/" + PictureNames[index], entry->GetCrc(index), ProvideCdns()};
}

std::vector<AwardsMetaManager::Entry> AwardsMetaManager::FindEntries(
    const std::vector<std::uint32_t>& ids) const {
  std::vector<Entry> entries;
  for (const std::uint32_t id : ids)
    if (const Entry* entry = ProvideResponseAwardModel(id)) entries.push_back(*entry);
  return entries;
}

base::Subscription AwardsMetaManager::ProvideMetas(std::vector<std::uint32_t> ids,
                                                   std::function<void(const std::vector<Entry>&)> onSuccess,
                                                   std::function<void()> onFailed) {
  const std::vector<Entry> knownEntries = FindEntries(ids);
  const bool areAllKnown = knownEntries.size() == ids.size();
  if (areAllKnown) {
    onSuccess(knownEntries);
    return {};
  }
  const auto onFirstUpdate = [=, this, isDone = false](bool isSuccess) mutable {
    if (isDone) return;
    isDone = true;
    if (isSuccess)
      onSuccess(FindEntries(ids));
    else
      onFailed();
  };
  base::Subscription subscription = OnUpdated().Subscribe(base::CatchExceptions(onFirstUpdate));
  UpdateAwardsCatalog();
  return subscription;
}

}  // namespace awards
