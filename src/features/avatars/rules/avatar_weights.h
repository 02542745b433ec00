// Chooses avatars for the other players on a leaderboard. Cheap avatars are common, expensive ones are rare.
#pragma once

#include <span>
#include <vector>

#include "features/avatars/rules/avatar_terms.h"

namespace avatars {

struct AvatarData {
  AvatarId Id = DefaultAvatarId;
  std::uint32_t Weight = 1;
};

class AvatarWeights {
 public:
  AvatarWeights(std::span<const BasicAvatarInfo> avatars, std::uint32_t ruleType);

  const std::vector<AvatarData>& Entries() const { return _weightedAvatars; }
  std::uint32_t Sum() const { return _sum; }
  // Always returns the same avatar for the same name and tournament, unless the list of avatars changes.
  AvatarId GetPlayerAvatar(std::string_view name, std::int64_t tournamentId) const;

 private:
  std::vector<AvatarData> _weightedAvatars;
  std::uint32_t _sum = 0;
};

}  // namespace avatars
