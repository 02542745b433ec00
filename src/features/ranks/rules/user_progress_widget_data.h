// The data for a rank widget: the player's rank and experience, and the steps that animate the latest
// increase.
#pragma once

#include <vector>

#include "features/ranks/rules/user_progress_settings.h"
#include "features/ranks/wire/user_progress_data.h"

namespace ranks {

// One step of the progress bar's animation. The bar fills up to `Xp` of `MaxXp`. If `Rank` is set, the player
// has reached this rank, and the bar starts again at 0.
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
