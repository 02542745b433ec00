#include "features/ranks/rules/user_progress_widget_data.h"

namespace ranks {

std::vector<AnimationSequenceItem> UserProgressWidgetData::Steps() const {
  std::vector<AnimationSequenceItem> steps;
  int rank = Last.Rank;
  int left = Last.ExperienceInRank + Gain();
  do {
    const int needed = Settings.ExperienceToNextRank(rank);
    steps.push_back(left < needed ? AnimationSequenceItem{{}, left, needed}
                                  : AnimationSequenceItem{++rank, needed, needed});
    left -= needed;
  } while (left > 0);
  return steps;
}

}  // namespace ranks
