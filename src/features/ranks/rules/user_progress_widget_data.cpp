#include "features/ranks/rules/user_progress_widget_data.h"

namespace ranks {

std::vector<AnimationSequenceItem> UserProgressWidgetData::Steps() const {
  std::vector<AnimationSequenceItem> steps;
  int rank = Last.Rank;
  int remainingExperience = Last.ExperienceInRank + Gain();
  do {
    const int requiredExperience = Settings.ExperienceToNextRank(rank);
    if (remainingExperience < requiredExperience) {
      steps.push_back({.Rank = {}, .Xp = remainingExperience, .MaxXp = requiredExperience});
    } else {
      ++rank;
      steps.push_back({.Rank = rank, .Xp = requiredExperience, .MaxXp = requiredExperience});
    }
    remainingExperience -= requiredExperience;
  } while (remainingExperience > 0);
  return steps;
}

}  // namespace ranks
