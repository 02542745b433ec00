// Tells the game that the player takes part in a tournament, and on which place they ended it.
#pragma once

#include <string>

#include "base/signal.h"

namespace tournaments {

class TournamentEvent;

class TournamentsStatsEventsController {
 public:
  void ProceedTournamentUpdated(TournamentEvent& tournament);
  void ProceedTournamentFinished(const TournamentEvent& tournament);

  // With the tournament's id, once each, and only for a player with points.
  base::Signal<const std::string&> OnBecameTournamentParticipant;
  base::Signal<const std::string&, int> OnTournamentFinished;  // the rank on the total board, from 0
};

}  // namespace tournaments
