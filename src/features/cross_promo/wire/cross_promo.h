// "cross_promo.dat": when another game of ours was last promoted, and the wins counted toward it.
#pragma once

#include "serialization/record.h"

namespace serialization {

struct CrossPromoData {
  std::string LastShow;  // UTC ticks as decimal text; anything else: never
  int LevelsWin = 0;
  bool LevelsWinDone = false;
  int BrambleWin = 0;
  bool BrambleWinDone = false;
  bool IsMigrated = false;

  bool operator==(const CrossPromoData&) const = default;
};

template <>
struct Record<CrossPromoData> {
  static constexpr RecordInfo Info{.name = "CrossPromoData", .classId = 1, .payloadType = 31};
  static constexpr std::tuple Fields{
      Field{1, &CrossPromoData::LastShow},       Field{2, &CrossPromoData::LevelsWin},
      Field{3, &CrossPromoData::LevelsWinDone},  Field{4, &CrossPromoData::BrambleWin},
      Field{5, &CrossPromoData::BrambleWinDone}, Field{6, &CrossPromoData::IsMigrated}};
};

}  // namespace serialization
