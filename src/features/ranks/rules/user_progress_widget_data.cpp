#include "features/ranks/rules/user_progress_widget_data.h"

namespace ranks {

std::vector<AnimationSequenceItem> UserProgressWidgetData::Steps() const {
  std::vector<AnimationSequenceItem> steps;
  int rank = Last.Rank;
  int remainingExperience = Last.ExperienceInRank + Gain();
  do {
    const int requiredExperience = Settings.ExperienceToNextRank(rank);
    steps.push_back(remainingExperience < requiredExperience
                        ? AnimationSequenceItem{{}, remainingExperience, requiredExperience}
                        : AnimationSequenceItem{++rank, requiredExperience, requiredExperience});
    remainingExperience -= requiredExperience;
  } while (remainingExperience > 0);
  return steps;
}

}  // namespace ranks
