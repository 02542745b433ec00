// A tournament's leaderboards and the trophies that can be won on them, with the names that the server uses.
#pragma once

#include "base/enum_names.h"

namespace tournaments {

enum class LeaderboardType { None = 0, total_score = 1, max_score = 2 };
constexpr auto NamesOf(LeaderboardType) {
  using enum LeaderboardType;
  return base::EnumNames<LeaderboardType>(
      {{None, "none"}, {total_score, "total_score"}, {max_score, "max_score"}});
}

enum class TrophyType { None = 0, Gold = 1, Silver = 2, Bronze = 3, Copper = 4 };
constexpr auto NamesOf(TrophyType) {
  using enum TrophyType;
  return base::EnumNames<TrophyType>(
      {{None, "none"}, {Gold, "gold"}, {Silver, "silver"}, {Bronze, "bronze"}, {Copper, "copper"}});
}

// ParseLeaderboardType and ParseTrophyType return None if the text isn't exactly one of the server's names.
constexpr LeaderboardType ParseLeaderboardType(std::string_view text) {
  return base::ParseEnum<LeaderboardType>(text).value_or(LeaderboardType::None);
}
constexpr TrophyType ParseTrophyType(std::string_view text) {
  return base::ParseEnum<TrophyType>(text).value_or(TrophyType::None);
}

}  // namespace tournaments
