#include "features/avatars/rules/avatars_data_controller.h"

#include <stdexcept>

#include "base/collections.h"
#include "base/runtime.h"
#include "base/time_utils.h"
#include "features/avatars/avatars_analytics.h"
#include "serialization/serializer.h"

namespace avatars {

namespace {
template <class Predicate>
AvatarBasicModel* FindFirst(std::vector<AvatarBasicModel>& avatars, Predicate matches) {
  const auto found = std::ranges::find_if(avatars, matches);
  return found == avatars.end() ? nullptr : &*found;
}

// Returns an avatar that has progress, but whose progress bar on the win screen isn't full yet. The bar can
// lag behind the actual progress, so the avatar may already be unlocked. Such avatars are preferred.
AvatarBasicModel* FindUnfinishedOnWidget(std::vector<AvatarBasicModel>& avatars) {
  const auto isNewlyUnlocked = [](const AvatarBasicModel& avatar) {
    return avatar.IsUnlocked() && avatar.IsInProgressOnWidget();
  };
  AvatarBasicModel* newlyUnlocked = FindFirst(avatars, isNewlyUnlocked);
  return newlyUnlocked ? newlyUnlocked : FindFirst(avatars, &AvatarBasicModel::IsInProgressOnWidget);
}

// `Data` is AvatarsDataModel, const or not.
template <class Data>
auto& GetRequestedIds(Data& data, AvatarType type) {
  if (type == AvatarType::Special) return data.CachedSpecialIds;
  if (type == AvatarType::General) return data.CachedGeneralIds;
  throw std::invalid_argument("only special and general avatars are requested by their ids");
}

template <class Data>
auto& GetCatalogEtag(Data& data, AvatarType type) {
  if (type == AvatarType::Basic) return data.BasicCatalogEtag;
  return type == AvatarType::Special ? data.SpecialCatalogEtag : data.GeneralCatalogEtag;
}
}  // namespace

AvatarsDataController::AvatarsDataController(const base::Path& opsSaveDirectory)
    : _file(opsSaveDirectory, AvatarsConstants::ModuleSaveFileName) {
  if (auto saved = GetModuleSaveFile())
    Data = *std::move(saved);
  else
    Save();
}

std::uint32_t AvatarsDataController::GetCurrentTimestamp() {
  return static_cast<std::uint32_t>(base::ConvertToTimestamp(base::Runtime::Current().clock->Now()));
}

// --- the file

std::optional<AvatarsDataModel> AvatarsDataController::GetModuleSaveFile() {
  const auto bytes = _file.ReadAllBytes();
  if (!bytes) return std::nullopt;
  std::string parseError = "the file does not contain the expected record";
  auto savedAvatars = serialization::TryDeserialize<AvatarsDataModel>(*bytes, &parseError);
  if (savedAvatars) return savedAvatars;
  AvatarsAnalytics::SendGameHandledException(_file.Name(), "parse_error");
  _file.RenameAsDamaged(parseError);
  return std::nullopt;
}

bool AvatarsDataController::Save() {
  const auto bytes = serialization::Serialize(Data);
  if (!bytes) AvatarsAnalytics::SendGameHandledException(_file.Name(), "parse_error");
  return bytes && _file.Write(*bytes);
}

void AvatarsDataController::SetModuleVersion(std::string_view version) {
  if (Data.Version == version) return;
  Data.Version = version;
  Save();
}

void AvatarsDataController::Clear() {
  std::error_code ignored;
  std::filesystem::remove_all(CachePath(), ignored);
}

// --- the player's avatars

bool AvatarsDataController::SetUserAvatar(AvatarId id, AvatarType type) {
  if (id == Data.UserAvatarId) return true;
  const AvatarBasicModel* basicAvatar = GetBasicModel(id);
  const bool isBasicOwned = id == DefaultAvatarId || (basicAvatar && basicAvatar->IsUnlocked());
  const bool isSpecialOwned = GetSpecialModel(id) != nullptr;
  const bool canBeSelected =
      (type == AvatarType::Basic && isBasicOwned) || (type == AvatarType::Special && isSpecialOwned);
  if (!canBeSelected) return false;
  AvatarsAnalytics::AvatarChange(id, Data.UserAvatarId, type);
  Data.UserAvatarId = id;
  Save();
  UserAvatarChanged.Invoke();
  return true;
}

const AvatarModel* AvatarsDataController::GetUserAvatarModel() {
  if (const AvatarModel* basic = GetBasicModel(Data.UserAvatarId)) return basic;
  return GetSpecialModel(Data.UserAvatarId);
}

AvatarSpecialModel& AvatarsDataController::AddSpecialModel(AvatarId id, std::uint32_t receivedTimestamp,
                                                           bool needSyncToUserProfile) {
  AvatarSpecialModel& avatar = Data.SpecialModels.emplace_back(
      AvatarSpecialModel{{id, static_cast<int>(AvatarType::Special), receivedTimestamp}});
  avatar.Set(AvatarFlags::NeedSyncToUserProfile, needSyncToUserProfile);
  return avatar;
}

AvatarsBasicSyncModel& AvatarsDataController::GetOrAddBasicSyncModel(AvatarId id) {
  AvatarsBasicSyncModel* existing = GetBasicSyncModel(id);
  return existing ? *existing : Data.BasicSyncModels.emplace_back(AvatarsBasicSyncModel{id});
}

AvatarBasicModel* AvatarsDataController::GetCurrentBasicAvatarModel(AvatarProgress progress) {
  if (progress == AvatarProgress::ShownOnWidget)
    if (AvatarBasicModel* avatar = FindUnfinishedOnWidget(Data.BasicModels)) return avatar;
  const auto isLocked = [](const AvatarBasicModel& avatar) { return !avatar.IsUnlocked(); };
  AvatarBasicModel* avatarInProgress = FindFirst(Data.BasicModels, &AvatarBasicModel::IsInProgress);
  return avatarInProgress ? avatarInProgress : FindFirst(Data.BasicModels, isLocked);
}

AvatarBasicModel* AvatarsDataController::GetRewardScreenModel(bool forceIsShownOnWidget) {
  const auto canShowReward = [forceIsShownOnWidget](const AvatarBasicModel& avatar) {
    return avatar.Has(AvatarFlags::NeedShowReward) && (forceIsShownOnWidget || avatar.IsShownOnWidget());
  };
  return FindFirst(Data.BasicModels, canShowReward);
}

// --- data of the catalogues

const std::vector<AvatarId>& AvatarsDataController::RequestedIds(AvatarType type) const {
  return GetRequestedIds(Data, type);
}

void AvatarsDataController::AddRequestedId(AvatarType type, AvatarId id) {
  if (base::AddOnce(GetRequestedIds(Data, type), id)) Save();
}

const std::string& AvatarsDataController::CatalogEtag(AvatarType type) const {
  return GetCatalogEtag(Data, type);
}

void AvatarsDataController::SetCatalogEtag(AvatarType type, const std::string& etag) {
  std::string& storedEtag = GetCatalogEtag(Data, type);
  if (storedEtag == etag) return;
  storedEtag = etag;
  Save();
}

}  // namespace avatars
