// The data in "unlock_diff.dat": the number of wins at each difficulty, and which difficulties are unlocked.
#pragma once

#include <map>

#include "serialization/record.h"

namespace unlock {

// The keys of all maps are values of LevelDifficulty.
struct UnlockData {
  std::map<int, int> SolvedCount;
  std::map<int, int> Open;            // 1 means unlocked
  std::map<int, bool> NeedPopupShow;  // a missing value means true
  bool IsMigrated = false;

  bool operator==(const UnlockData&) const = default;
};

}  // namespace unlock

template <>
struct serialization::Record<unlock::UnlockData> {
  using Data = unlock::UnlockData;
  static constexpr RecordInfo Info{.name = "UnlockData", .classId = 1, .payloadType = 37};
  static constexpr std::tuple Fields{Field{1, &Data::SolvedCount}, Field{2, &Data::Open},
                                     Field{3, &Data::NeedPopupShow}, Field{4, &Data::IsMigrated}};
};
