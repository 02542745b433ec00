// Notifies the game when the player gets their first points in a tournament, and when the tournament's result
// arrives.
#pragma once

#include <string>

#include "base/signal.h"

namespace tournaments {

class TournamentEvent;

class TournamentsStatsEventsController {
 public:
  void ProceedTournamentUpdated(TournamentEvent& tournament);
  void ProceedTournamentFinished(const TournamentEvent& tournament);

  // OnBecameTournamentParticipant and OnTournamentFinished are raised at most once per tournament, and only
  // if the player has points. The first parameter is the tournament id.
  base::Signal<const std::string&> OnBecameTournamentParticipant;
  base::Signal<const std::string&, int> OnTournamentFinished;  // with the 0-based final place by total score
};

}  // namespace tournaments
