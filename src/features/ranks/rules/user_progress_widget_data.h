// What a rank widget shows: the values now and before the last gain, and the steps that lead from the one to
// the other.
#pragma once

#include <vector>

#include "features/ranks/rules/user_progress_settings.h"
#include "features/ranks/wire/user_progress_data.h"

namespace ranks {

// The bar runs to Xp of MaxXp. With a rank it is full then: the rank changes and the bar empties.
struct AnimationSequenceItem {
  std::optional<int> Rank;
  int Xp = 0;
  int MaxXp = 0;
  bool operator==(const AnimationSequenceItem&) const = default;
};

struct UserProgressWidgetData {
  int Gain() const { return Now.Experience - Last.Experience; }
  std::vector<AnimationSequenceItem> Steps() const;

  UserProgressData Now;
  UserProgressData Last;
  UserProgressSettings Settings;
  float StartupDelay = 0;  // seconds
};

}  // namespace ranks
