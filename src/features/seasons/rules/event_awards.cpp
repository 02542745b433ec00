/*
 * Translates between the medal values used in an event's reward sequence and the ids under which
 * medals are claimed. Thumbnails are requested on construction, a sequence reward is then turned
 * into a reward item, and claiming later uses the id in that item.
 */
#include "features/seasons/rules/event_awards.h"

#include <algorithm>

#include "base/text.h"
#include "features/seasons/host.h"
#include "features/seasons/rules/live_ops_analytics.h"

namespace seasons {

LiveOpsEventAwardsManager::LiveOpsEventAwardsManager(std::vector<LiveOpsCustomAwardItemMeta> awards,
                                                     int eventId, IMedals& medals)
    : _awards(std::move(awards)), _configId(eventId), _medals(medals) {
  for (const std::uint32_t id : GetAwards()) _medals.CacheThumbnail(id);
}

std::vector<std::uint32_t> LiveOpsEventAwardsManager::GetAwards() const {
  std::vector<std::uint32_t> ids;
  for (const LiveOpsCustomAwardItemMeta& award : _awards) ids.push_back(award.external_id);
  return ids;
}

// Looks up the medal by `value` but puts its `external_id` into the item, because ApplyIfExists()
// claims by that id.
std::optional<LiveOpsRewardItem_v3> LiveOpsEventAwardsManager::GetAwardAsReward(
    const LiveOpsSequenceReward& reward) const {
  const auto medal = std::ranges::find(_awards, reward.value, &LiveOpsCustomAwardItemMeta::value);
  if (medal != _awards.end())
    return LiveOpsRewardItem_v3{
        .Id = medal->external_id, .Type = LiveOpsRewardType::Medal, .Data = reward.value};
  LiveOpsAnalytics::HandledException(
      "config", "no_data", "reward",
      base::Format("reward is missing in the config. event id: {0}, award value: {1}", _configId,
                   reward.value));
  return std::nullopt;
}

// Rewards of other types are skipped. A medal listed twice is claimed twice.
void LiveOpsEventAwardsManager::ApplyIfExists(const RewardItems& rewards) const {
  for (const LiveOpsRewardItem_v3& reward : rewards)
    if (reward.Type == LiveOpsRewardType::Medal) _medals.Claim(reward.Id);
}

}  // namespace seasons
