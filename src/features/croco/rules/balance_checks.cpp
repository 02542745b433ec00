#include "features/croco/rules/balance_checks.h"

#include <algorithm>
#include <set>

#include "base/text.h"
#include "features/croco/terms.h"

namespace croco {

namespace {
void AddFault(std::string& faults, bool isFound, std::string_view token) {
  if (isFound) faults.append(faults.empty() ? "" : ",").append(token);
}

std::string FaultsOfMeta(const CrocoQuestEventBalanceMeta& meta) {
  const std::uint32_t from = meta.BotsEliminationPercentFrom, to = meta.BotsEliminationPercentTo;
  std::string faults;
  AddFault(faults, !meta.UseSequence && meta.LevelsCount == 0, "meta-levels-count-is-zero-not-sequence");
  AddFault(faults, !meta.UseSequence && meta.LevelsCount < LevelsCountMin,
           "meta-levels-count-is-less-than-min-not-sequence");
  AddFault(faults, !meta.UseSequence && meta.LevelsCount > LevelsCountMax,
           "meta-levels-count-is-more-than-max-not-sequence");
  AddFault(faults, meta.BotsCount == 0, "meta-bots-count-is-zero");
  AddFault(faults, from > to, "meta-bots-elimination-from-more-than-to");
  AddFault(faults, std::max(from, to) > 100, "meta-bots-elimination-is-more-than-100");
  return faults;
}

std::string FaultsOfRewards(const Rewards& rewards) {
  std::string faults;
  std::set<events::EventsRewardType> types;
  for (int index = 0; const CrocoQuestEventBalanceReward& reward : rewards) {
    AddFault(faults, reward.Amount == 0, base::Format("reward-{0}-amount-is-zero", index++));
    types.insert(reward.RewardType);
  }
  AddFault(faults, types.size() < rewards.size(), "rewards-have-duplicate-type");
  return faults;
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
