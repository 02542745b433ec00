// Shows the remaining race time. Needs a Countdown on the same node.
#pragma once

#include "engine/scene/component.h"

namespace team_race {

class TeamRaceEvent;

class TeamRaceUiTimer final : public engine::Component {
 public:
  void StartTimer(TeamRaceEvent& event);  // call StopTimer() before the event is destroyed
  void StopTimer();

 private:
  void Configure(TeamRaceEvent& event);

  base::Scope _subscriptions;
};

}  // namespace team_race
