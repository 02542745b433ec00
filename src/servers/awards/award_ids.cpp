#include "servers/awards/award_ids.h"

#include "features/awards/wire/award_models.h"

namespace servers {

std::uint32_t GetPictureKey(std::uint32_t id) {
  const bool isFromOldTables = id < CupId(2000, 1), isCup = id < IdsPerMedalKind;
  if (isFromOldTables) return id;
  const std::uint32_t monthOrPlace = id % 100;
  return monthOrPlace + (isCup ? CupId(2000, 0) : id / IdsPerMedalKind * IdsPerMedalKind);
}

std::string GetAwardType(std::uint32_t id) {
  using enum awards::AwardBackendType;
  const bool isCup = id >= CupId(2000, 1) && id < IdsPerMedalKind;
  if (isCup) return std::string(base::NameOf(dc));
  const bool isTournamentMedal = static_cast<MedalKind>(id / IdsPerMedalKind) == MedalKind::Tournament;
  return std::string(base::NameOf(isTournamentMedal ? tournaments : liveops));
}

}  // namespace servers
