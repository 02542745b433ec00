#include "features/avatars/sync/avatars_catalog_controller.h"

#include "content/network/http_status.h"
#include "features/avatars/avatars_analytics.h"
#include "features/avatars/rules/avatars_data_controller.h"
#include "features/avatars/rules/catalogue_checks.h"
#include "features/avatars/sync/avatars_backend_controller.h"

namespace avatars {

namespace {
template <class Model>
void ReportCatalogue(std::string_view source, std::string_view reason,
                     std::optional<std::string> message = {}) {
  const std::string name(serialization::Record<Model>::Info.name);
  AvatarsAnalytics::SendGameHandledException(source, reason, "Vardimont.Avatars." + name, message);
}

// Returns std::nullopt and reports an error if the catalogue is invalid.
template <class Model>
std::optional<Model> ReadCatalogue(std::span<const std::uint8_t> bytes, std::string_view source) {
  if (bytes.empty()) {
    AvatarsAnalytics::SendGameHandledException(source, "no_data");
    return std::nullopt;
  }
  std::string failure;
  auto catalogue = serialization::TryDeserialize<Model>(bytes, &failure);
  const std::string faults = catalogue ? FindErrors(*catalogue) : "Catalog is null";
  if (faults.empty()) return catalogue;
  if (failure.empty())
    ReportCatalogue<Model>(source, "invalid_value", faults);
  else
    ReportCatalogue<Model>(source, "parse_error");
  return std::nullopt;
}
}  // namespace

// --- all types

AvatarsCatalogControllerBase::AvatarsCatalogControllerBase(Services services, AvatarType type)
    : _services(std::move(services)),
      _type(type),
      _file(_services.opsResources, std::string(base::NameOf(type)) + "Catalog"),
      _updater(UpdaterSettings()) {}

content::CatalogueUpdater::Settings AvatarsCatalogControllerBase::UpdaterSettings() {
  return {.Request = std::bind_front(&AvatarsBackendController::GetCatalog, &_services.backend, _type),
          .Accept = [this](const auto& answer) { return Accept(answer.Body(), answer.Url); },
          .Write = [this](auto body) { return SaveCatalog(body); },
          .StoreEtag = [this](const std::string& etag) { StoreEtag(etag); },
          .RemovesSubscribers = true};
}

void AvatarsCatalogControllerBase::StoreEtag(const std::string& etag) {
  if (std::exchange(_services.store.CatalogEtag(_type), etag) != etag) _services.store.Save();
}

bool AvatarsCatalogControllerBase::Init(std::span<const std::uint8_t> defaultCatalog) {
  const auto bytes = _file.ReadAllBytes();
  const bool isFromFile = bytes && Load(*bytes, _file.Name());
  if (isFromFile) {
    _updater.SetEtag(_services.store.CatalogEtag(_type));
  } else {
    StoreEtag({});  // the old ETag belongs to the missing or damaged file
    if (!defaultCatalog.empty()) Load(defaultCatalog, "default");
  }
  UpdateCatalog();
  return isFromFile;
}

void AvatarsCatalogControllerBase::AbortCatalogUpdating() {
  _services.backend.AbortCatalogUpdating(_type);
  _updater.Abort();
}

void AvatarsCatalogControllerBase::GetAvatars(std::vector<AvatarId> ids,
                                              std::function<void(bool)> onComplete) {
  const auto onAnswer = [this, onComplete](const content::ENetworkRequestSucceedResult& answer) {
    const bool isAdded = answer.ResponseCode != content::NotModifiedStatus &&
                         Accept(answer.Body(), answer.Url) == Verdict::Accepted;
    if (isAdded) SaveCatalog(answer.Body());
    onComplete(isAdded);
  };
  _services.backend.GetAvatarsWithIds(_type, std::move(ids), onAnswer,
                                      [onComplete](const auto&) { onComplete(false); });
}

content::PictureSource AvatarsCatalogControllerBase::PictureOf(AvatarId id) const {
  const AvatarsCatalogResponseAvatarModel* entry = GetAvatarMeta(id);
  if (!entry) return {};
  return {entry->GetContentRelativePath(), entry->crc, ProvideCdns()};
}

template <class Entry>
bool AvatarsCatalogController<Entry>::Load(std::span<const std::uint8_t> bytes, std::string_view source) {
  _catalog = ReadCatalogue<Model>(bytes, source);
  return IsDownloaded();
}

// --- basic

AvatarsBasicCatalogController::Verdict AvatarsBasicCatalogController::Accept(
    std::span<const std::uint8_t> bytes, std::string_view source) {
  auto next = ReadCatalogue<Model>(bytes, source);
  if (!next) return Verdict::Unreadable;
  if (next->models.empty()) return Verdict::Refused;
  // All entries of a valid catalogue have the same rule type, so comparing the first ones is enough.
  if (_catalog && !_catalog->models.empty() && next->models[0].RuleType() != _catalog->models[0].RuleType()) {
    ReportCatalogue<Model>(source, "invalid_value", "wrong rule in model 0");
    // The new catalogue is saved, but it isn't used until the next start.
    return Verdict::Accepted;
  }
  KeepEntryInProgress(*next);
  _catalog = std::move(next);
  CatalogMerged.Invoke();
  return Verdict::Accepted;
}

// The avatar that the player is earning keeps its picture and its cost. Only its position changes.
void AvatarsBasicCatalogController::KeepEntryInProgress(Model& next) const {
  const AvatarBasicModel* current = _services.store.GetCurrentBasicAvatarModel(false);
  const auto* existing = current && current->IsInProgress() ? GetAvatarMeta(current->Id) : nullptr;
  for (auto& entry : next.models)
    if (existing && entry.avatar_id == existing->avatar_id) entry = {*existing, entry.order, existing->rules};
}

// --- special and general

template <class Entry>
content::CatalogueUpdater::Verdict AvatarsGrowingCatalogController<Entry>::Accept(
    std::span<const std::uint8_t> bytes, std::string_view source) {
  using enum content::CatalogueUpdater::Verdict;
  auto next = ReadCatalogue<AvatarsCatalogResponseModel<Entry>>(bytes, source);
  if (!next) return Unreadable;
  if (this->_catalog)
    for (const Entry& existing : this->_catalog->models)
      if (!next->Find(existing.avatar_id)) next->models.push_back(existing);
  this->_catalog = std::move(next);
  return Accepted;
}

template <class Entry>
bool AvatarsGrowingCatalogController<Entry>::SaveCatalog(std::span<const std::uint8_t>) {
  const auto merged = serialization::Serialize(*this->_catalog);
  return merged && AvatarsCatalogControllerBase::SaveCatalog(*merged);
}

template class AvatarsCatalogController<AvatarsCatalogResponseBasicAvatarModel>;
template class AvatarsCatalogController<AvatarsCatalogResponseSpecialAvatarModel>;
template class AvatarsCatalogController<AvatarsCatalogResponseGeneralAvatarModel>;
template class AvatarsGrowingCatalogController<AvatarsCatalogResponseSpecialAvatarModel>;
template class AvatarsGrowingCatalogController<AvatarsCatalogResponseGeneralAvatarModel>;

}  // namespace avatars
