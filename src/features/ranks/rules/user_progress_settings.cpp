#include "features/ranks/rules/user_progress_settings.h"

#include <algorithm>
#include <limits>

#include "core/json/json.h"

template <>
struct core::JsonRecord<ranks::UserProgressSettings> {
  using Data = ranks::UserProgressSettings;
  static constexpr std::tuple Fields{JsonField{"RankSequence", &Data::RankSequence},
                                     JsonField{"RankIncrementValue", &Data::RankIncrementValue},
                                     JsonField{"RankIncrementEvery", &Data::RankIncrementEvery},
                                     JsonField{"Experience", &Data::Experience}};
};

namespace ranks {

namespace {
constexpr int NoIncrement = -1;
constexpr int UnlistedExperience = 5;
}  // namespace

std::optional<UserProgressSettings> UserProgressSettings::Parse(std::string_view json) {
  auto read = core::FromJson<UserProgressSettings>(json);
  if (!read || read->RankSequence.empty() || std::ranges::min(read->RankSequence) <= 0 ||
      read->RankIncrementEvery <= 0 || read->RankIncrementValue < NoIncrement)
    return std::nullopt;
  return read;
}

int UserProgressSettings::ExperienceToNextRank(int rank) const {
  const int listed = static_cast<int>(RankSequence.size());
  const int last = RankSequence[static_cast<std::size_t>(std::clamp(rank, 1, listed) - 1)];
  if (rank <= listed || RankIncrementValue == NoIncrement) return last;
  const std::int64_t increments = (rank - listed - 1) / RankIncrementEvery + 1;
  return static_cast<int>(
      std::min<std::int64_t>(last + increments * RankIncrementValue, std::numeric_limits<int>::max()));
}

int UserProgressSettings::GetDifficultyExperience(base::LevelDifficulty difficulty) const {
  const auto found = Experience.find(difficulty);
  return found == Experience.end() ? UnlistedExperience : found->second;
}

}  // namespace ranks
