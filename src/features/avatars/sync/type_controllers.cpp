/*
 * Records which avatars the device needs, loads their pictures and catalogue entries, and adds
 * claimed avatars to the player's data. Picture requests first go through AddRequestedIds, and an
 * id without a catalogue entry causes a catalogue download before its picture is requested again
 * or for the first time. Changes are made in the shared data store; SaveAndPost then saves them
 * and hands them to the user-profile controller. The basic controller also applies its catalogue
 * to the player's list after each merge, and the special controller updates its catalogue when the
 * language changes.
 */
#include "features/avatars/sync/type_controllers.h"

#include "features/avatars/avatars_analytics.h"
#include "features/avatars/rules/basic_progress.h"
#include "ui/texts/localization_controller.h"

namespace avatars {

// The catalogue of basic avatars is always complete. For the other types, the server only sends the entries
// that this device has requested.
std::vector<AvatarId> AvatarsControllerBase::AddRequestedIds(std::span<const AvatarId> ids) {
  const AvatarsCatalogControllerBase& catalog = CatalogController();
  std::vector<AvatarId> missingIds;
  if (catalog.Type() == AvatarType::Basic) return missingIds;
  for (const AvatarId id : ids) {
    // Ids that already have an entry are recorded too, so the stored list covers all requested
    // avatars and not just those that are missing now.
    _store.AddRequestedId(catalog.Type(), id);
    if (!catalog.GetAvatarMeta(id)) missingIds.push_back(id);
  }
  return missingIds;
}

void AvatarsControllerBase::CacheAvatars(std::span<const AvatarId> ids) {
  const auto preloadPictures = [this](std::span<const AvatarId> avatars) {
    for (const AvatarId id : avatars) _pictures.Prefetch(CatalogController().GetPictureSource(id));
  };
  const std::vector<AvatarId> missingIds = AddRequestedIds(ids);
  // This includes the ids without an entry. For example, if 6 is the only missing id of 5, 6 and
  // 7, all three are prefetched now, and 6 once more after the download.
  preloadPictures(ids);
  if (missingIds.empty()) return;
  // `missingIds` is captured by value, because the span `ids` may no longer be valid when the
  // download ends. The pictures are requested even if the download has failed.
  CatalogController().GetAvatars(
      missingIds, [preloadPictures, missingIds](bool /*isSuccess*/) { preloadPictures(missingIds); });
}

base::Subscription AvatarsControllerBase::GetAvatar(AvatarId id, engine::PictureCallback callback) {
  const auto requestPicture = [this, id, callback = std::move(callback)] {
    return _pictures.Request(CatalogController().GetPictureSource(id), callback);
  };
  // The list is empty for basic avatars and for ids that have an entry, so the picture loader's
  // own subscription can be returned directly.
  if (AddRequestedIds({&id, 1}).empty()) return requestPicture();
  // Download the catalogue entry first. Only the returned subscription keeps `pictureRequest` alive. When the
  // caller ends that subscription, `callback` is no longer called.
  const auto pictureRequest = std::make_shared<base::Subscription>();
  // Requests the picture even after a failed download, so that `callback` still gets an answer. If
  // the weak pointer has expired, the caller has dropped the subscription and no request is
  // started.
  const auto onEntryReceived = [requestPicture,
                                weakRequest = std::weak_ptr(pictureRequest)](bool /*isSuccess*/) {
    if (const auto request = weakRequest.lock()) *request = requestPicture();
  };
  CatalogController().GetAvatars({id}, onEntryReceived);
  // Emptying the shared subscription ends a picture request that has already started after the
  // download.
  return base::Subscription([pictureRequest] { *pictureRequest = {}; });
}

// Saves first, so that the changes are kept on the device even if sending fails. Callers can pass
// all changed avatars, because PostUserAvatars only sends the unconfirmed ones.
void AvatarsControllerBase::SaveAndPost(std::span<const AvatarModel> changed) {
  _store.Save();
  _profile.PostUserAvatars(changed);
}

// --- basic

AvatarsBasicController::AvatarsBasicController(const Services& services,
                                               std::span<const std::uint8_t> defaultCatalog)
    : AvatarsControllerBase(services), _catalog(services.catalog, AvatarType::Basic) {
  // Don't update an existing list from the default catalogue, which may be older and lack some avatars.
  const bool isFromFile = _catalog.Init(defaultCatalog);
  // Init must have run by now, because both IsListOutdated and ApplyCatalog read the catalogue. An
  // empty list is filled from any catalogue, including the default one.
  if (_store.Data.BasicModels.empty() || (isFromFile && IsListOutdated())) ApplyCatalog();
  _scope.Listen(_catalog.CatalogMerged, [this] { ApplyCatalog(); });
}

// Returns true if the player's avatars don't match the saved catalogue yet. For example, a new catalogue that
// requires wins instead of points isn't applied until the next launch.
bool AvatarsBasicController::IsListOutdated() const {
  const auto& entries = _catalog.Catalog()->models;
  if (entries.empty()) return false;
  // The first entry stands for all of them, so a catalogue must not mix rule types. For example,
  // if its type is 2, a locked avatar with progress for type 1 makes the list outdated, but an
  // unlocked one doesn't.
  const std::uint32_t ruleTypeOfAllEntries = entries.front().RuleType();
  const auto isNew = [this](const auto& catalogueEntry) {
    return !_store.GetBasicModel(catalogueEntry.avatar_id);
  };
  const auto hasOldRule = [ruleTypeOfAllEntries](const AvatarBasicModel& avatar) {
    return !avatar.IsUnlocked() && avatar.RuleType() != ruleTypeOfAllEntries;
  };
  return std::ranges::any_of(entries, isNew) || std::ranges::any_of(_store.Data.BasicModels, hasOldRule);
}

void AvatarsBasicController::ApplyCatalog() {
  // Without a catalogue, or with an empty one, the player's list stays as it is and nothing is
  // saved.
  if (!_catalog.IsDownloaded() || _catalog.Catalog()->models.empty()) return;
  UpdateBasicModels(_store, _catalog.Catalog()->models);
  _store.Save();
}

std::optional<AvatarModel> AvatarsBasicController::ClaimAvatarInternal(const ClaimAvatarModel& claim) {
  return ClaimBasicAvatar(_store, claim);
}

// The result follows the order of the player's list. Avatars that have no catalogue entry are left
// out.
std::vector<BasicAvatarInfo> AvatarsBasicController::GetInfo() const {
  std::vector<BasicAvatarInfo> infos;
  for (const AvatarBasicModel& avatar : _store.Data.BasicModels)
    if (const auto* catalogueEntry = _catalog.GetAvatarMeta(avatar.Id))
      infos.push_back({catalogueEntry->avatar_id, catalogueEntry->order, catalogueEntry->rules});
  return infos;
}

void AvatarsBasicController::AddProgress(RuleAmounts progress) {
  // Without a current basic avatar, the progress is dropped, and nothing is saved or sent.
  if (_store.GetCurrentBasicAvatarModel()) SaveAndPost(AddBasicProgress(_store, std::move(progress)));
}

void AvatarsBasicController::MigrateAvatars(std::span<const AvatarBasicMigrationModel> oldRecords) {
  SaveAndPost(MigrateBasicProgress(_store, oldRecords));
}

void AvatarsBasicController::PreloadAvatars(std::uint32_t maxLockedCount) {
  // CacheAvatars never downloads catalogue entries for basic avatars, so this only prefetches
  // pictures.
  CacheAvatars(GetAvatarsToPreload(_store, maxLockedCount));
}

// --- special and general

AvatarsGeneralController::AvatarsGeneralController(const Services& services)
    : AvatarsControllerBase(services), _catalog(services.catalog, AvatarType::General) {
  _catalog.Init();
}

AvatarsSpecialController::AvatarsSpecialController(const Services& services,
                                                   ui::LocalizationController& localization)
    : AvatarsControllerBase(services), _catalog(services.catalog, AvatarType::Special) {
  // Special entries contain localised texts, so the catalogue has to be updated for the new
  // language.
  _scope.Listen(localization.OnLanguageChange, [this] { _catalog.UpdateCatalog(); });
  _catalog.Init();
}

// NeedShowReward is ignored, because special avatars have no reward screen.
std::optional<AvatarModel> AvatarsSpecialController::ClaimAvatarInternal(const ClaimAvatarModel& claim) {
  // Runs before the check for duplicates, so the entry and the picture are also requested for an
  // avatar that the player already has.
  CacheAvatars(std::span(&claim.Id, 1));
  if (_store.GetSpecialModel(claim.Id)) return std::nullopt;
  return _store.AddSpecialModel(claim.Id, claim.ReceivedTimestamp, claim.NeedSyncToUserProfile);
}

// Collects the new avatars first, so that they are saved and sent together. Avatars that the
// player already has are skipped: for the ids 7, 7 and 9, with 9 already owned, only the first 7
// is reported to analytics and sent.
void AvatarsSpecialController::ClaimAvatars(std::span<const AvatarId> ids, std::string_view source) {
  std::vector<AvatarModel> claimed;
  for (const AvatarId id : ids) {
    const auto avatar =
        ClaimAvatarInternal({.Id = id,
                             .ReceivedTimestamp = AvatarsDataController::GetCurrentTimestamp(),
                             .NeedSyncToUserProfile = true,
                             .NeedShowReward = true});
    if (!avatar) continue;
    claimed.push_back(*avatar);
    AvatarsAnalytics::AvatarGet(id, 0, AvatarType::Special, source);
  }
  if (!claimed.empty()) SaveAndPost(claimed);
}

bool AvatarsSpecialController::HasCollectedSpecialAvatars() const {
  return std::ranges::any_of(_store.Data.SpecialModels, [this](const AvatarModel& avatar) {
    return _catalog.GetAvatarMeta(avatar.Id) != nullptr;
  });
}

}  // namespace avatars
