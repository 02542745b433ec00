#include "features/avatars/rules/avatar_weights.h"

#include <limits>

#include "base/checksum.h"
#include "base/collections.h"
#include "base/seeded_random.h"

namespace avatars {

namespace {
struct AvatarCost {
  AvatarId Id = DefaultAvatarId;
  std::uint32_t Cost = 0;
};

std::vector<AvatarCost> SortByCost(std::span<const BasicAvatarInfo> avatars, std::uint32_t ruleType) {
  std::vector<AvatarCost> costs;
  for (const BasicAvatarInfo& avatar : avatars)
    costs.push_back({avatar.Id, base::GetSafely(avatar.Rules, ruleType, 1)});
  std::ranges::stable_sort(costs, {}, &AvatarCost::Cost);
  return costs;
}

// Inserts the default avatar after the cheapest 30 % of the avatars. It gets the same cost as the avatar that
// follows it.
void InsertDefaultAvatar(std::vector<AvatarCost>& sortedCosts) {
  constexpr std::ptrdiff_t cheaperPercent = 30;
  const auto nextAvatar = sortedCosts.begin() + std::ssize(sortedCosts) * cheaperPercent / 100;
  sortedCosts.insert(nextAvatar, AvatarCost{DefaultAvatarId, nextAvatar->Cost});
}
}  // namespace

AvatarWeights::AvatarWeights(std::span<const BasicAvatarInfo> avatars, std::uint32_t ruleType) {
  if (avatars.empty()) {
    _weightedAvatars = {{DefaultAvatarId, 0}};
    return;
  }
  std::vector<AvatarCost> costs = SortByCost(avatars, ruleType);
  InsertDefaultAvatar(costs);
  const std::uint32_t highestCost = costs.back().Cost;
  constexpr std::uint32_t minWeightDivisor = 10;
  const std::uint32_t minWeight = highestCost / minWeightDivisor;
  for (const auto& [id, cost] : costs) {
    const std::uint32_t weight = std::max(highestCost - cost + 1, minWeight);
    _weightedAvatars.push_back({id, weight});
    _sum += weight;
  }
}

AvatarId AvatarWeights::GetPlayerAvatar(std::string_view name, std::int64_t tournamentId) const {
  constexpr std::int32_t MaxRandom = std::numeric_limits<std::int32_t>::max();
  const std::string seedText = std::string(name) + std::to_string(tournamentId);
  const auto seed = static_cast<std::int32_t>(base::Crc32(base::AsBytes(seedText)) & MaxRandom);
  base::SeededRandom random(seed);
  double remainingWeight = static_cast<double>(random.Next()) / MaxRandom * _sum;
  for (const AvatarData& avatar : _weightedAvatars) {
    remainingWeight -= avatar.Weight;
    if (remainingWeight <= 0) return avatar.Id;
  }
  return _weightedAvatars.front().Id;
}

}  // namespace avatars
