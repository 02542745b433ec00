/*
 * Moves a saved step number forward through a contest's onboarding: Advance handles the general
 * steps and StoreSlide the tutorial slides, and both save and report through Store.
 */
#include "features/events/contests/contest_onboarding.h"

#include "base/text.h"
#include "features/events/event_instance.h"

namespace events {

void ContestOnboarding::ChangeTutorialSlide(int index) {
  const auto steps = OnboardingSteps::FromValue(_stored);
  if (steps.GeneralStep == TutorialStep && index >= steps.TutorialStep) StoreSlide(index);
}

void ContestOnboarding::StoreSlide(int index) {
  auto steps = OnboardingSteps::FromValue(_stored);
  // Index 0 is stored as 1 and reported as "3.1". Showing that slide again then fails the check 0
  // >= 1 in ChangeTutorialSlide.
  steps.TutorialStep = static_cast<std::uint16_t>(index + 1);
  Store(steps, base::Format("{0}.{1}", TutorialStep, steps.TutorialStep));
}

void ContestOnboarding::Advance(std::uint16_t fromAtLeast, std::uint16_t to, std::string_view part) {
  auto steps = OnboardingSteps::FromValue(_stored);
  if (steps.GeneralStep < fromAtLeast || steps.GeneralStep >= to) return;
  steps.GeneralStep = to;
  Store(steps, std::to_string(to).append(part));
}

void ContestOnboarding::Store(OnboardingSteps steps, const std::string& reported) {
  _stored = steps.Value();
  _save();
  analytics::Onboarding(_event.Meta(), reported, _totalSteps);
}

}  // namespace events
