/*
 * Passes each shown tutorial slide to the common onboarding logic, which gets the race's callback
 * for storing the steps, and then reports the slide to analytics as a shown screen and as a
 * tutorial action.
 */
#include "features/team_race/race_onboarding.h"

#include "base/terms/window_ids.h"
#include "base/text.h"
#include "features/team_race/race_analytics.h"
#include "features/team_race/race_event.h"

namespace team_race {

namespace {
constexpr int OnboardingTotalSteps = 3;
constexpr int SlidesWithScreenName = 3;
}  // namespace

TeamRaceEventOnboardingController::TeamRaceEventOnboardingController(TeamRaceEvent& event,
                                                                     std::uint32_t storedSteps,
                                                                     StoreSteps storeSteps)
    : ContestOnboarding(event.Meta(), OnboardingTotalSteps, storedSteps, std::move(storeSteps)),
      _event(event) {}

void TeamRaceEventOnboardingController::OnTutorialSlideShown(int slideIndex) {
  SaveSlide(slideIndex);
  // Screen names count from 1: index 0 gives "tr_onboarding1" and index 2 gives "tr_onboarding3".
  // From index 3 on, the name is "none".
  const std::string screen =
      slideIndex < SlidesWithScreenName ? base::Format("tr_onboarding{0}", slideIndex + 1) : "none";
  analytics::OnScreenShow(_event, screen, base::WindowsId::TeamRaceEventScreen);
  analytics::OnScreenAction(_event, ScreenType::tr_tutorial, ScreenAction::tutorial);
}

}  // namespace team_race
