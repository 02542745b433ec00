#include "features/avatars/rules/avatars_data_controller.h"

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
  std::string failure = "the file does not contain the expected record";
  auto saved = serialization::TryDeserialize<AvatarsDataModel>(*bytes, &failure);
  if (saved) return saved;
  AvatarsAnalytics::SendGameHandledException(_file.Name(), "parse_error");
  _file.RenameAsDamaged(failure);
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

AvatarBasicModel* AvatarsDataController::GetCurrentBasicAvatarModel(AvatarProgress progress) {
  const auto isInProgressOnWidget = [](const AvatarBasicModel& avatar) {
    return avatar.IsInProgressOnWidget();
  };
  const auto isNewlyUnlocked = [](const AvatarBasicModel& avatar) {
    return avatar.IsUnlocked() && avatar.IsInProgressOnWidget();
  };
  const auto isInProgress = [](const AvatarBasicModel& avatar) { return avatar.IsInProgress(); };
  const auto isLocked = [](const AvatarBasicModel& avatar) { return !avatar.IsUnlocked(); };

  if (progress == AvatarProgress::ShownOnWidget) {
    if (AvatarBasicModel* found = FindFirst(Data.BasicModels, isNewlyUnlocked)) return found;
    if (AvatarBasicModel* found = FindFirst(Data.BasicModels, isInProgressOnWidget)) return found;
  }
  if (AvatarBasicModel* found = FindFirst(Data.BasicModels, isInProgress)) return found;
  return FindFirst(Data.BasicModels, isLocked);
}

AvatarBasicModel* AvatarsDataController::GetRewardScreenModel(bool forceIsShownOnWidget) {
  const auto canShowReward = [forceIsShownOnWidget](const AvatarBasicModel& avatar) {
    return avatar.Has(AvatarFlags::NeedShowReward) && (forceIsShownOnWidget || avatar.IsShownOnWidget());
  };
  return FindFirst(Data.BasicModels, canShowReward);
}

// --- data of the catalogues

std::vector<AvatarId>& AvatarsDataController::CachedIds(AvatarType type) {
  return type == AvatarType::Special ? Data.CachedSpecialIds : Data.CachedGeneralIds;
}

void AvatarsDataController::AddCachedId(AvatarType type, AvatarId id) {
  if (base::AddOnce(CachedIds(type), id)) Save();
}

std::string& AvatarsDataController::CatalogEtag(AvatarType type) {
  if (type == AvatarType::Basic) return Data.BasicCatalogEtag;
  return type == AvatarType::Special ? Data.SpecialCatalogEtag : Data.GeneralCatalogEtag;
}

}  // namespace avatars
