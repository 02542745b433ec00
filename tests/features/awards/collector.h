// Gives cups and medals to the player of a running game, without playing any levels.
#pragma once

#include "features/awards/awards_manager.h"
#include "servers/awards/award_ids.h"

namespace test {

inline awards::AwardsManager& Awards() {
  return *awards::AwardsManager::Instance();
}

// Returns the id of a medal that is always in the catalogue. `number` must be below 120.
inline std::uint32_t GetMedalId(int number) {
  return servers::MedalId(servers::MedalKind::Imported, number / 6 + 1, number % 6 + 1);
}

// Sets the number of completed days of a monthly cup. The cup is complete if `completedDays` is at least the
// length of the month.
inline void SetCupProgress(int year, int month, int completedDays) {
  const std::uint32_t cupId = servers::CupId(year, month);
  const int daysInMonth = base::DateTime::DaysInMonth(year, month);
  Awards().ClaimAward({.AwardId = cupId, .Type = awards::AwardType::Challenge});
  Awards().SetChallengeAwardValues(
      {.AwardId = cupId, .CurrentValue = std::min(completedDays, daysInMonth), .RequiredValue = daysInMonth});
}

inline void GrantMedal(int number, base::DateTime date) {
  Awards().ClaimAward({.AwardId = GetMedalId(number),
                       .Type = awards::AwardType::Event,
                       .IsSyncRequired = true,
                       .ReceivedTime = awards::ToUnixTime(date)});
}

}  // namespace test
