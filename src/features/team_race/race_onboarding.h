// Tracks a player's first steps in a team race, and reports every shown page of the tutorial to analytics.
#pragma once

#include "features/events/rules/onboarding.h"

namespace team_race {

class TeamRaceEvent;

class TeamRaceEventOnboardingController final : public events::ContestOnboarding {
 public:
  TeamRaceEventOnboardingController(TeamRaceEvent& event, std::uint32_t storedSteps, StoreSteps storeSteps);

  void OnTutorialSlideShown(int slideIndex);  // `slideIndex` is 0-based

 private:
  TeamRaceEvent& _event;
};

}  // namespace team_race
