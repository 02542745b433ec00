#include "features/avatars/rules/avatar_weights.h"

#include <limits>

#include "base/collections.h"
#include "base/gzip.h"
#include "base/seeded_random.h"

namespace avatars {

AvatarWeights::AvatarWeights(std::span<const BasicAvatarInfo> avatars, std::uint32_t ruleType) {
  if (avatars.empty()) {
    _entries = {{DefaultAvatarId, 0}};
    return;
  }
  for (const BasicAvatarInfo& avatar : avatars)
    _entries.push_back({avatar.Id, base::GetSafely(avatar.Rules, ruleType, 1)});
  std::ranges::stable_sort(_entries, {}, &AvatarData::Weight);
  // Insert the default avatar after the cheapest 30 % of the avatars. It gets the same cost as the avatar
  // after it.
  const auto position = _entries.begin() + std::ssize(_entries) * 3 / 10;
  _entries.insert(position, {DefaultAvatarId, position->Weight});

  const std::uint32_t highestCost = _entries.back().Weight;
  for (AvatarData& entry : _entries) {
    entry.Weight = std::max(highestCost - entry.Weight + 1, highestCost / 10);
    _sum += entry.Weight;
  }
}

AvatarId AvatarWeights::GetPlayerAvatar(std::string_view name, std::int64_t tournamentId) const {
  constexpr std::int32_t Most = std::numeric_limits<std::int32_t>::max();
  const std::string seed = std::string(name) + std::to_string(tournamentId);
  base::SeededRandom random(static_cast<std::int32_t>(base::Crc32(base::AsBytes(seed)) & Most));
  double left = static_cast<double>(random.Next()) / Most * _sum;
  for (const AvatarData& entry : _entries)
    if ((left -= entry.Weight) <= 0) return entry.Id;
  return _entries.front().Id;
}

}  // namespace avatars
