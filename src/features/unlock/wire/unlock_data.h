// "unlock_diff.dat": the wins that count toward the next difficulty, and which ones are open.
#pragma once

#include <map>

#include "serialization/record.h"

namespace unlock {

// All by LevelDifficulty.
struct UnlockData {
  std::map<int, int> SolvedCount;
  std::map<int, int> Open;            // 1: unlocked
  std::map<int, bool> NeedPopupShow;  // a missing one counts as true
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
