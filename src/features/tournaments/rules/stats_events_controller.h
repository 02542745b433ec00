// Notifies the game when the player first gets points in a tournament, and when its result has arrived.
#pragma once

#include <string>

#include "base/signal.h"

namespace tournaments {

class TournamentEvent;

class TournamentsStatsEventsController {
 public:
  void ProceedTournamentUpdated(TournamentEvent& tournament);
  void ProceedTournamentFinished(const TournamentEvent& tournament);

  // Both signals are raised at most once per tournament, and only if the player has points. The first
  // parameter is the id of the tournament.
  base::Signal<const std::string&> OnBecameTournamentParticipant;
  base::Signal<const std::string&, int> OnTournamentFinished;  // with the final place by total score, from 0
};

}  // namespace tournaments
