#include "features/avatars/rules/basic_progress.h"

#include "base/collections.h"
#include "features/avatars/avatars_analytics.h"

namespace avatars {

namespace {
// Takes from `progress` what the avatar still needs.
void Spend(RuleAmounts& progress, AvatarBasicModel& avatar) {
  for (auto& [type, amount] : progress) {
    const auto rule = avatar.Progress.find(type);
    if (rule == avatar.Progress.end() || rule->second.Current >= rule->second.Required) continue;
    const std::uint32_t taken = std::min(amount, rule->second.Required - rule->second.Current);
    rule->second.Current += taken;
    amount -= taken;
  }
  std::erase_if(progress, [](const auto& entry) { return entry.second == 0; });
}

void Complete(AvatarBasicModel& avatar, bool isSeen) {
  for (auto& [type, rule] : avatar.Progress) rule.Current = rule.Required;
  if (isSeen) avatar.UpdateLastWidgetProgress();
}

void Stamp(AvatarModel& avatar, const ClaimAvatarModel& claim) {
  avatar.ReceivedTimestamp = claim.ReceivedTimestamp;
  avatar.Set(AvatarFlags::NeedSyncToUserProfile, claim.NeedSyncToUserProfile);
  avatar.Set(AvatarFlags::NeedShowReward, claim.NeedShowReward);
}

// What was begun under another rule has the same share of the new one.
std::uint32_t ShareOf(const AvatarBasicModel* begun, std::uint32_t required) {
  if (!begun || !begun->IsInProgress()) return 0;
  const AvatarBasicModelProgress old = begun->GetProgress();
  return static_cast<std::uint32_t>(std::uint64_t{old.Current} * required / old.Required);
}

AvatarBasicModel ModelOf(AvatarsDataController& store, const AvatarsCatalogResponseBasicAvatarModel& entry) {
  const AvatarBasicModel* listed = store.GetBasicModel(entry.avatar_id);
  const bool hasItsRule = listed && listed->RuleType() == entry.RuleType();
  if (listed && (listed->IsUnlocked() || (listed->IsInProgress() && hasItsRule))) return *listed;
  AvatarBasicModel avatar{{entry.avatar_id, static_cast<int>(AvatarType::Basic)}};
  for (const auto& [type, amount] : entry.rules) {
    const std::uint32_t done = ShareOf(listed, amount);
    avatar.Progress[type] = {done, amount, done};
  }
  const AvatarsBasicSyncModel* elsewhere = store.GetBasicSyncModel(entry.avatar_id);
  if (!listed && elsewhere && elsewhere->IsUnlocked) {
    avatar.ReceivedTimestamp = elsewhere->ReceivedTimestamp;
    Complete(avatar, true);
  }
  return avatar;
}

void CarryOver(AvatarsDataController& store, const AvatarBasicModel& from, AvatarBasicModel& to) {
  const AvatarsBasicSyncModel* elsewhere = store.GetBasicSyncModel(to.Id);
  for (const auto& [type, old] : from.Progress) {
    if (!to.Progress.contains(type)) continue;
    AvatarBasicModelProgress& rule = to.Progress[type];
    const std::uint32_t synced = elsewhere ? base::GetSafely(elsewhere->Progress, type) : 0;
    rule.Current = std::min(rule.Required, std::max(old.Current, synced));
    rule.CurrentOnWidget = std::min(rule.Required, old.CurrentOnWidget);
  }
  TryUnlock(to, true, true);
}
}  // namespace

bool TryUnlock(AvatarBasicModel& avatar, bool needSyncToUserProfile, bool needShowReward) {
  if (!avatar.IsUnlocked()) return false;
  Stamp(avatar, {avatar.Id, AvatarsDataController::Now(), needSyncToUserProfile, needShowReward});
  AvatarsAnalytics::AvatarGet(avatar.Id, avatar.GetProgress().Required, avatar.Type());
  return true;
}

std::vector<AvatarModel> AddBasicProgress(AvatarsDataController& store, RuleAmounts progress) {
  std::vector<AvatarModel> unlocked;
  const auto give = [&](AvatarBasicModel& avatar) {
    Spend(progress, avatar);
    if (TryUnlock(avatar, true, true)) unlocked.push_back(avatar);
  };
  if (AvatarBasicModel* current = store.GetCurrentBasicAvatarModel(false)) give(*current);
  for (AvatarBasicModel& avatar : store.Data.BasicModels)
    if (!progress.empty() && !avatar.IsUnlocked()) give(avatar);
  return unlocked;
}

const AvatarBasicModel* ClaimBasicAvatar(AvatarsDataController& store, const ClaimAvatarModel& claim) {
  AvatarBasicModel* avatar = store.GetBasicModel(claim.Id);
  if (!avatar || avatar->IsUnlocked()) return nullptr;
  Stamp(*avatar, claim);
  Complete(*avatar, !claim.NeedShowReward);
  return avatar;
}

std::vector<AvatarModel> MigrateBasicProgress(AvatarsDataController& store,
                                              std::span<const AvatarBasicMigrationModel> old) {
  std::vector<AvatarModel> touched;
  for (const AvatarBasicMigrationModel& record : old) {
    AvatarBasicModel* avatar = store.GetBasicModel(record.Id);
    if (!avatar) continue;
    for (auto& [type, rule] : avatar->Progress)
      if (record.Progress.contains(type))
        rule.Current = rule.CurrentOnWidget = std::min(record.Progress.at(type), rule.Required);
    if (record.IsUnlocked) Complete(*avatar, true);
    TryUnlock(*avatar, true, false);
    if (record.IsUnlocked) avatar->ReceivedTimestamp = record.ReceivedTimestamp;
    touched.push_back(*avatar);
  }
  return touched;
}

void UpdateBasicModels(AvatarsDataController& store,
                       std::vector<AvatarsCatalogResponseBasicAvatarModel> entries) {
  std::optional<AvatarBasicModel> before;
  if (const AvatarBasicModel* current = store.GetCurrentBasicAvatarModel(false)) before = *current;
  const bool wasBasicChosen = store.GetBasicModel(store.Data.UserAvatarId);

  std::ranges::stable_sort(entries, {}, &AvatarsCatalogResponseBasicAvatarModel::order);
  std::vector<AvatarBasicModel> list;
  for (const auto& entry : entries) list.push_back(ModelOf(store, entry));
  store.Data.BasicModels = std::move(list);

  AvatarBasicModel* after = store.GetCurrentBasicAvatarModel(false);
  if (before && after && before->Id != after->Id) CarryOver(store, *before, *after);
  if (wasBasicChosen && !store.GetBasicModel(store.Data.UserAvatarId))
    store.Data.UserAvatarId = DefaultAvatarId;
}

std::vector<AvatarId> AvatarsToPreload(AvatarsDataController& store, std::uint32_t lockedCount) {
  std::vector<AvatarId> ids;
  const AvatarBasicModel* current = store.GetCurrentBasicAvatarModel(false);
  if (current) ids.push_back(current->Id);
  std::size_t locked = ids.size();
  for (const AvatarBasicModel& avatar : store.Data.BasicModels)
    if (&avatar != current && (avatar.IsUnlocked() || locked++ < lockedCount)) ids.push_back(avatar.Id);
  return ids;
}

}  // namespace avatars
