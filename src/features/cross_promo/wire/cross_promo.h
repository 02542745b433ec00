// The data in "cross_promo.dat": when the popup was last shown, and counters that decide when it appears
// again.
#pragma once

#include "serialization/record.h"

namespace cross_promo {

struct CrossPromoData {
  std::string LastShow;  // UTC ticks as a decimal number; any other text means never
  int LevelsWin = 0;
  bool LevelsWinDone = false;
  int BrambleWin = 0;
  bool BrambleWinDone = false;
  bool IsMigrated = false;

  bool operator==(const CrossPromoData&) const = default;
};

}  // namespace cross_promo

template <>
struct serialization::Record<cross_promo::CrossPromoData> {
  using Data = cross_promo::CrossPromoData;
  static constexpr RecordInfo Info{.name = "CrossPromoData", .classId = 1, .payloadType = 31};
  static constexpr std::tuple Fields{Field{1, &Data::LastShow},       Field{2, &Data::LevelsWin},
                                     Field{3, &Data::LevelsWinDone},  Field{4, &Data::BrambleWin},
                                     Field{5, &Data::BrambleWinDone}, Field{6, &Data::IsMigrated}};
};
