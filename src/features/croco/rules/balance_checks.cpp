/*
 * Turns broken rules in a quest's configuration into short error codes. For a balance, the codes
 * for the meta are collected together, and the rewards are checked only if the meta has none. For
 * a sequence, the first broken rule is the only one returned.
 */
#include "features/croco/rules/balance_checks.h"

#include <algorithm>
#include <set>

#include "base/text_list.h"
#include "features/croco/terms.h"

namespace croco {

namespace {
std::string FindMetaErrors(const CrocoQuestEventBalanceMeta& meta) {
  const std::uint32_t minPercent = meta.BotsEliminationPercentFrom,
                      maxPercent = meta.BotsEliminationPercentTo;
  base::TextList errors;
  // LevelsCount is checked only without a sequence, because otherwise the length of the sequence
  // sets the number of levels.
  errors.AddIf(!meta.UseSequence && meta.LevelsCount == 0, "meta-levels-count-is-zero-not-sequence");
  errors.AddIf(!meta.UseSequence && meta.LevelsCount < LevelsCountMin,
               "meta-levels-count-is-less-than-min-not-sequence");
  errors.AddIf(!meta.UseSequence && meta.LevelsCount > LevelsCountMax,
               "meta-levels-count-is-more-than-max-not-sequence");
  errors.AddIf(meta.BotsCount == 0, "meta-bots-count-is-zero");
  errors.AddIf(minPercent > maxPercent, "meta-bots-elimination-from-more-than-to");
  // The percentages are unsigned, so only the upper limit needs a check.
  errors.AddIf(std::max(minPercent, maxPercent) > 100, "meta-bots-elimination-is-more-than-100");
  return errors.Text();
}

std::string FindRewardErrors(const Rewards& rewards) {
  base::TextList errors;
  std::set<events::EventsRewardType> types;
  // The index starts at 0, so "reward-1-amount-is-zero" means the second reward.
  for (int index = 0; const CrocoQuestEventBalanceReward& reward : rewards) {
    errors.AddIf(reward.Amount == 0, "reward-{0}-amount-is-zero", index);
    types.insert(reward.RewardType);
    ++index;
  }
  // A set keeps each type once: two rewards of one type leave 1 type for 2 rewards.
  errors.AddIf(types.size() < rewards.size(), "rewards-have-duplicate-type");
  return errors.Text();
}
}  // namespace

std::string FindErrors(const CrocoQuestEventBalanceData& balance) {
  if (!balance.Meta) return "meta-is-null";
  const std::string errors = FindMetaErrors(*balance.Meta);
  return errors.empty() ? FindRewardErrors(balance.Rewards) : errors;
}

// The deserializer turns a missing list of levels into an empty one, so both cause the same error.
std::string FindErrors(const CrocoQuestEventSequenceData& sequence) {
  if (sequence.Levels.empty()) return "sequence-levels-are-null";
  if (sequence.Levels.size() > LevelsCountMax) return "sequence-length-is-more-than-max";
  return sequence.Levels.size() < LevelsCountMin ? "sequence-length-is-less-than-min" : "";
}

}  // namespace croco
