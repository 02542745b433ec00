// Maps medals of the game's older Android app to awards, but only those that players could win in every
// season. The table is part of the game's assets.
#pragma once

#include "base/collections.h"
#include "serialization/record.h"

namespace awards {

struct AwardMedalData {
  std::string Name;
  int Id = 0;  // award id; several entries may have the same name, and each is granted once

  bool operator==(const AwardMedalData&) const = default;
};

struct AwardsMigrationData {
  std::vector<AwardMedalData> AwardsList;

  // Returns the first award with this name that isn't in `usedIds`, and adds it to `usedIds`. Returns −1 if
  // there is none.
  int GetAwardId(std::string_view name, std::vector<int>& usedIds) const {
    for (const AwardMedalData& row : AwardsList)
      if (row.Name == name && base::AddOnce(usedIds, row.Id)) return row.Id;
    return -1;
  }
  bool operator==(const AwardsMigrationData&) const = default;
};

}  // namespace awards

namespace serialization {

template <>
struct Record<awards::AwardMedalData> {
  using T = awards::AwardMedalData;
  static constexpr RecordInfo Info{.name = "AwardMedalData", .classId = 31};
  static constexpr std::tuple Fields{Field{1, &T::Name}, Field{2, &T::Id}};
};

template <>
struct Record<awards::AwardsMigrationData> {
  using T = awards::AwardsMigrationData;
  static constexpr RecordInfo Info{.name = "AwardsMigrationData", .classId = 30, .payloadType = 3};
  static constexpr std::tuple Fields{Field{1, &T::AwardsList, FieldRule::List}};
};

}  // namespace serialization
