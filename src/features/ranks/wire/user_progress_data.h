// The data in "xp.dat": the player's experience and rank.
#pragma once

#include <algorithm>

#include "serialization/record.h"

namespace ranks {

struct UserProgressData {
  int Experience = 0;
  int ExperienceInRank = 0;
  int Rank = 1;  // at least 1
  bool PopupShowed = false;

  bool operator==(const UserProgressData&) const = default;
};

}  // namespace ranks

template <>
struct serialization::Record<ranks::UserProgressData> {
  using Data = ranks::UserProgressData;
  static constexpr RecordInfo Info{.name = "UserProgressData", .classId = 50, .payloadType = 5};
  static constexpr std::tuple Fields{Field{1, &Data::Experience}, Field{2, &Data::ExperienceInRank},
                                     Field{3, &Data::Rank}, Field{4, &Data::PopupShowed}};
  static void Correct(Data& read) { read.Rank = std::max(read.Rank, 1); }
};
