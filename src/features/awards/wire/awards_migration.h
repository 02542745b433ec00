// The medals of the earlier applications and the award that each of them becomes; shipped with the game.
#pragma once

#include "serialization/record.h"

namespace serialization {

struct AwardMedalData {
  std::string Name;
  int Id = 0;  // the award; several entries may have one name, each is granted once

  bool operator==(const AwardMedalData&) const = default;
};

struct AwardsMigrationData {
  std::vector<AwardMedalData> AwardsList;

  bool operator==(const AwardsMigrationData&) const = default;
};

template <>
struct Record<AwardMedalData> {
  static constexpr RecordInfo Info{.name = "AwardMedalData", .classId = 31};
  static constexpr std::tuple Fields{Field{1, &AwardMedalData::Name}, Field{2, &AwardMedalData::Id}};
};

template <>
struct Record<AwardsMigrationData> {
  static constexpr RecordInfo Info{.name = "AwardsMigrationData", .classId = 30, .payloadType = 3};
  static constexpr std::tuple Fields{Field{1, &AwardsMigrationData::AwardsList, FieldRule::List}};
};

}  // namespace serialization
