// Gives awards to the player in a running game, in the same way as the features that own them.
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

inline void SetCupProgress(int year, int month, int days) {
  const std::uint32_t id = servers::CupId(year, month);
  const int daysInMonth = base::DateTime::DaysInMonth(year, month);
  Awards().ClaimAward({id, awards::AwardType::Challenge, false});
  Awards().SetChallengeAwardValues({id, std::min(days, daysInMonth), daysInMonth});
}

inline void GrantMedal(int number, base::DateTime date) {
  Awards().ClaimAward({GetMedalId(number), awards::AwardType::Event, true, awards::ToUnixTime(date)});
}

}  // namespace test
