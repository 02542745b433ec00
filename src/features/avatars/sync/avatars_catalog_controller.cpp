/*
 * Keeps one avatar catalogue in memory and on disk and refreshes it from the server. Init loads
 * the file or the default, then starts an update. The updater requests the catalogue through the
 * backend and hands the response to Accept, which checks and merges it. GetAvatars takes the same
 * path for single entries. Saving must follow a successful Accept, because for some types the
 * bytes to store are made from the merged catalogue.
 */
#include "features/avatars/sync/avatars_catalog_controller.h"

#include "content/network/http_values.h"
#include "features/avatars/avatars_analytics.h"
#include "features/avatars/rules/avatars_data_controller.h"
#include "features/avatars/rules/catalogue_checks.h"
#include "features/avatars/sync/avatars_backend_controller.h"

namespace avatars {

namespace {
template <class Entry>
constexpr bool IsBasic = std::is_same_v<Entry, AvatarsCatalogResponseBasicAvatarModel>;

template <class Model>
void ReportCatalogueError(std::string_view source, std::string_view reason,
                          std::optional<std::string> message = {}) {
  const std::string name(serialization::Record<Model>::Info.name);
  AvatarsAnalytics::SendGameHandledException(source, reason, "Vardimont.Avatars." + name, message);
}

// Returns std::nullopt and reports an error if the catalogue is invalid.
template <class Model>
std::optional<Model> ParseCatalogue(std::span<const std::uint8_t> bytes, std::string_view source) {
  if (bytes.empty()) {
    AvatarsAnalytics::SendGameHandledException(source, "no_data");
    return std::nullopt;
  }
  std::string parseError;
  auto catalogue = serialization::TryDeserialize<Model>(bytes, &parseError);
  if (!parseError.empty()) {
    ReportCatalogueError<Model>(source, "parse_error");
    return std::nullopt;
  }
  // Parsing can succeed and still yield no catalogue, so that case gets its own message.
  // FindErrors returns an empty string for a valid catalogue.
  const std::string errors = catalogue ? FindErrors(*catalogue) : "Catalog is null";
  if (errors.empty()) return catalogue;
  ReportCatalogueError<Model>(source, "invalid_value", errors);
  return std::nullopt;
}

// If the player has already made progress towards an avatar, it keeps its picture and its cost. Only its
// position changes.
void PreserveEntryInProgress(AvatarsDataController& store,
                             const AvatarsCatalogResponseBasicModel& oldCatalogue,
                             AvatarsCatalogResponseBasicModel& newCatalogue) {
  const AvatarBasicModel* current = store.GetCurrentBasicAvatarModel();
  // The lookup uses the old catalogue, because its entry holds the cost the player started with.
  // For example, if the cost was 5 at position 2 and the server now sends cost 8 at position 4,
  // the result is cost 5 at position 4. If the new catalogue no longer lists the avatar, it isn't
  // added back.
  const auto* currentEntry = current && current->IsInProgress() ? oldCatalogue.Find(current->Id) : nullptr;
  if (!currentEntry) return;
  for (auto& entry : newCatalogue.models) {
    if (entry.avatar_id != currentEntry->avatar_id) continue;
    const std::uint32_t newPosition = entry.order;
    entry = *currentEntry;
    entry.order = newPosition;
  }
}

// All entries of a valid catalogue have the same rule type, so comparing the first ones is enough.
bool HasSameRule(const AvatarsCatalogResponseBasicModel& a, const AvatarsCatalogResponseBasicModel& b) {
  // An empty catalogue has no rule to compare, so it counts as matching. This check also protects
  // the indexing of the first entries.
  return a.models.empty() || b.models.empty() || a.models[0].RuleType() == b.models[0].RuleType();
}
}  // namespace

// --- all types

AvatarsCatalogControllerBase::AvatarsCatalogControllerBase(Services services, AvatarType type)
    : _services(std::move(services)),
      _type(type),
      _file(_services.catalogueFolder, std::string(base::NameOf(type)) + "Catalog"),
      _updater(CreateUpdaterSettings()) {}

// Runs while the constructor is still initialising members, so it can rely only on _services,
// _type and _file, which are declared before _updater. The virtual methods are called only inside
// the callbacks, because the derived object doesn't exist yet.
content::CatalogueUpdater::Settings AvatarsCatalogControllerBase::CreateUpdaterSettings() {
  return {.Request = std::bind_front(&AvatarsBackendController::GetCatalog, &_services.backend, _type),
          .Accept = [this](const auto& response) { return Accept(response.Body(), response.Url); },
          .Write = [this](auto body) { return SaveCatalog(body); },
          .StoreEtag = [this](const std::string& etag) { _services.store.SetCatalogEtag(_type, etag); },
          .NotifiesSubscribersOnlyOnce = true};
}

bool AvatarsCatalogControllerBase::SaveCatalog(std::span<const std::uint8_t> received) {
  const auto bytes = GetBytesToSave(received);
  return bytes && _file.Write(*bytes);
}

bool AvatarsCatalogControllerBase::Init(std::span<const std::uint8_t> defaultCatalog) {
  const auto bytes = _file.ReadAllBytes();
  const bool isFromFile = bytes && Load(*bytes, _file.Name());
  if (isFromFile) {
    // The ETag is used only when its catalogue was really loaded. Otherwise the server could
    // answer "not modified" although the device has no such catalogue.
    _updater.SetEtag(_services.store.CatalogEtag(_type));
  } else {
    _services.store.SetCatalogEtag(_type, {});  // the old ETag belongs to the missing or damaged file
    if (!defaultCatalog.empty()) Load(defaultCatalog, "default");
  }
  // The update must start after the ETag is settled, and it starts even if neither source could be
  // loaded.
  UpdateCatalog();
  return isFromFile;
}

void AvatarsCatalogControllerBase::AbortCatalogUpdating() {
  _services.backend.AbortCatalogUpdating(_type);
  _updater.Abort();
}

void AvatarsCatalogControllerBase::GetAvatars(std::vector<AvatarId> ids,
                                              std::function<void(bool)> onComplete) {
  const auto addEntries = [this, onComplete](const content::ENetworkRequestSucceedResult& response) {
    // A "not modified" answer brings no entries, so it counts as a failure. The result reports
    // whether the entries were merged in memory; a failed write to the file doesn't change it.
    const bool isAdded = response.ResponseCode != content::NotModifiedStatus &&
                         Accept(response.Body(), response.Url) == Verdict::Accepted;
    if (isAdded) SaveCatalog(response.Body());
    onComplete(isAdded);
  };
  const auto reportFailure = [onComplete](const auto&) { onComplete(false); };
  _services.backend.GetAvatarsWithIds(_type, std::move(ids), addEntries, reportFailure);
}

content::PictureSource AvatarsCatalogControllerBase::GetPictureSource(AvatarId id) const {
  const AvatarsCatalogResponseAvatarModel* entry = GetAvatarMeta(id);
  if (!entry) return {};
  return {entry->GetContentRelativePath(), entry->crc, ProvideCdns()};
}

// --- one type

template <class Entry>
bool AvatarsCatalogController<Entry>::Load(std::span<const std::uint8_t> bytes, std::string_view source) {
  // A failed parse also clears the catalogue, so IsDownloaded then returns false and Init moves on
  // to the default.
  _catalog = ParseCatalogue<Model>(bytes, source);
  return IsDownloaded();
}

template <class Entry>
AvatarsCatalogControllerBase::Verdict AvatarsCatalogController<Entry>::Accept(
    std::span<const std::uint8_t> received, std::string_view source) {
  auto newCatalogue = ParseCatalogue<Model>(received, source);
  if (!newCatalogue) return Verdict::Unreadable;
  if constexpr (IsBasic<Entry>) {
    // A catalogue without entries can pass the checks above, but for basic avatars it would wipe
    // the whole list, so the current one stays.
    if (newCatalogue->models.empty()) return Verdict::Refused;
    if (_catalog && !HasSameRule(*_catalog, *newCatalogue)) {
      ReportCatalogueError<Model>(source, "invalid_value", "wrong rule in model 0");
      // The server has switched from wins to points or back. Let the caller save the new catalogue, but keep
      // using the current one until the next launch.
      return Verdict::Accepted;
    }
    if (_catalog) PreserveEntryInProgress(_services.store, *_catalog, *newCatalogue);
  } else if (_catalog) {
    // A received entry wins over an old one with the same id, and old entries missing from the
    // response are appended. For example, old ids 1 and 2 merged with received ids 2 and 3 give 2,
    // 3, 1, where 2 is the received version.
    for (const Entry& oldEntry : _catalog->models)
      if (!newCatalogue->Find(oldEntry.avatar_id)) newCatalogue->models.push_back(oldEntry);
  }
  // This invalidates pointers to the old entries. It comes before the signal so that subscribers
  // already see the new catalogue.
  _catalog = std::move(newCatalogue);
  CatalogMerged.Invoke();
  return Verdict::Accepted;
}

template <class Entry>
std::optional<base::Bytes> AvatarsCatalogController<Entry>::GetBytesToSave(
    std::span<const std::uint8_t> received) const {
  // Basic catalogues are stored exactly as received, even when Accept has kept the old one in use.
  // That is how a changed rule type reaches the next launch. The other types store the merged
  // catalogue, since the response holds only the requested entries.
  if constexpr (IsBasic<Entry>) return base::Bytes(received.begin(), received.end());
  return serialization::Serialize(*_catalog);
}

// The template's methods are defined in this .cpp, so other code can link only against the types
// instantiated here. A new entry type needs its own line.
template class AvatarsCatalogController<AvatarsCatalogResponseBasicAvatarModel>;
template class AvatarsCatalogController<AvatarsCatalogResponseSpecialAvatarModel>;
template class AvatarsCatalogController<AvatarsCatalogResponseGeneralAvatarModel>;

}  // namespace avatars
