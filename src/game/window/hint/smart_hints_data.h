// "smart_hints.dat": when and how often the game has promoted the smart hint, which explains the next step.
#pragma once

#include "serialization/record.h"

namespace game {

struct SmartHintsData {
  std::int64_t PromoLastShow = 0;  // in the format of base::ToPackedDate; 0 if never
  int PromoShowCount = 0;
  bool IsMigrated = false;

  bool operator==(const SmartHintsData&) const = default;
};

}  // namespace game

template <>
struct serialization::Record<game::SmartHintsData> {
  using Data = game::SmartHintsData;
  static constexpr RecordInfo Info{.name = "SmartHintsData", .classId = 1, .payloadType = 34};
  static constexpr std::tuple Fields{Field{1, &Data::PromoLastShow}, Field{2, &Data::PromoShowCount},
                                     Field{3, &Data::IsMigrated}};
};
