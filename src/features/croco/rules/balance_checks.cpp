#include "features/croco/rules/balance_checks.h"

#include <algorithm>
#include <set>

#include "base/text_list.h"
#include "features/croco/terms.h"

namespace croco {

namespace {
std::string FaultsOfMeta(const CrocoQuestEventBalanceMeta& meta) {
  const std::uint32_t from = meta.BotsEliminationPercentFrom, to = meta.BotsEliminationPercentTo;
  base::TextList faults;
  faults.AddIf(!meta.UseSequence && meta.LevelsCount == 0, "meta-levels-count-is-zero-not-sequence");
  faults.AddIf(!meta.UseSequence && meta.LevelsCount < LevelsCountMin,
               "meta-levels-count-is-less-than-min-not-sequence");
  faults.AddIf(!meta.UseSequence && meta.LevelsCount > LevelsCountMax,
               "meta-levels-count-is-more-than-max-not-sequence");
  faults.AddIf(meta.BotsCount == 0, "meta-bots-count-is-zero");
  faults.AddIf(from > to, "meta-bots-elimination-from-more-than-to");
  faults.AddIf(std::max(from, to) > 100, "meta-bots-elimination-is-more-than-100");
  return faults.Text();
}

std::string FaultsOfRewards(const Rewards& rewards) {
  base::TextList faults;
  std::set<events::EventsRewardType> types;
  for (int index = 0; const CrocoQuestEventBalanceReward& reward : rewards) {
    faults.AddIf(reward.Amount == 0, "reward-{0}-amount-is-zero", index++);
    types.insert(reward.RewardType);
  }
  faults.AddIf(types.size() < rewards.size(), "rewards-have-duplicate-type");
  return faults.Text();
}
}  // namespace

std::string FaultsOf(const CrocoQuestEventBalanceData& balance) {
  if (!balance.Meta) return "meta-is-null";
  const std::string faults = FaultsOfMeta(*balance.Meta);
  return faults.empty() ? FaultsOfRewards(balance.Rewards) : faults;
}

// An empty array is stored as none.
std::string FaultsOf(const CrocoQuestEventSequenceData& sequence) {
  if (sequence.Levels.empty()) return "sequence-levels-are-null";
  if (sequence.Levels.size() > LevelsCountMax) return "sequence-length-is-more-than-max";
  return sequence.Levels.size() < LevelsCountMin ? "sequence-length-is-less-than-min" : "";
}

}  // namespace croco
