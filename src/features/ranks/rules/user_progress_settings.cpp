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
  auto settings = core::FromJson<UserProgressSettings>(json);
  if (!settings || settings->RankSequence.empty() || std::ranges::min(settings->RankSequence) <= 0 ||
      settings->RankIncrementEvery <= 0 || settings->RankIncrementValue < NoIncrement)
    return std::nullopt;
  return settings;
}

int UserProgressSettings::ExperienceToNextRank(int rank) const {
  const int listedRanks = static_cast<int>(RankSequence.size());
  const int lastRequirement = RankSequence[static_cast<std::size_t>(std::clamp(rank, 1, listedRanks) - 1)];
  if (rank <= listedRanks || RankIncrementValue == NoIncrement) return lastRequirement;
  const std::int64_t increments = (rank - listedRanks - 1) / RankIncrementEvery + 1;
  return static_cast<int>(std::min<std::int64_t>(lastRequirement + increments * RankIncrementValue,
                                                 std::numeric_limits<int>::max()));
}

int UserProgressSettings::GetDifficultyExperience(base::LevelDifficulty difficulty) const {
  const auto entry = Experience.find(difficulty);
  return entry == Experience.end() ? UnlistedExperience : entry->second;
}

}  // namespace ranks
