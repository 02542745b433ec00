// The medals of one event, identified by their ids in the catalogue of awards.
#pragma once

#include "features/seasons/wire/progress.h"
#include "features/seasons/wire/stage_based_progress.h"

namespace seasons {

class IMedals;

class LiveOpsEventAwardsManager {
 public:
  LiveOpsEventAwardsManager(std::vector<LiveOpsCustomAwardItemMeta> awards, int eventId, IMedals& medals);

  std::vector<std::uint32_t> GetAwards() const;  // in the order of the configuration, lowest medal first
  // Returns std::nullopt and reports an error if the event's configuration doesn't contain the medal.
  std::optional<LiveOpsRewardItem_v3> GetAwardAsReward(const LiveOpsSequenceReward& reward) const;
  void ApplyIfExists(const RewardItems& rewards) const;

 private:
  std::vector<LiveOpsCustomAwardItemMeta> _awards;
  int _configId;
  IMedals& _medals;
};

}  // namespace seasons
