#include "servers/awards/award_ids.h"

#include "features/awards/wire/award_models.h"

namespace servers {

std::string GetAwardType(std::uint32_t id) {
  using enum awards::AwardBackendType;
  const bool isCup = id >= CupId(2000, 1) && id < IdsPerMedalKind;
  if (isCup) return std::string(base::NameOf(dc));
  const bool isTournamentMedal = static_cast<MedalKind>(id / IdsPerMedalKind) == MedalKind::Tournament;
  return std::string(base::NameOf(isTournamentMedal ? tournaments : liveops));
}

}  // namespace servers
