/*
 * Decides when the game learns that the player has joined or finished a tournament. Both signals
 * require a tournament that isn't silent, is calibrated and has points. A stored flag limits the
 * first signal to one time, while the second relies on TournamentEvent::FinishTournament to call
 * it once.
 */
#include "features/tournaments/rules/stats_events_controller.h"

#include "features/tournaments/rules/tournament_event.h"

namespace tournaments {

namespace {

bool IsPlayerParticipating(const TournamentEvent& tournament) {
  return !tournament.Silent() && tournament.IsCalibrated() && tournament.HasPoints();
}

}  // namespace

void TournamentsStatsEventsController::ProceedTournamentUpdated(TournamentEvent& tournament) {
  // SetCustomValue must come last in this condition, because it sets the flag. Otherwise the flag
  // would be used up before the player takes part.
  if (IsPlayerParticipating(tournament) && tournament.Data.SetCustomValue(TournamentEventData::IsParticipant))
    OnBecameTournamentParticipant.Invoke(tournament.Id);
}

void TournamentsStatsEventsController::ProceedTournamentFinished(const TournamentEvent& tournament) {
  const int rank = tournament.GetPlayerRank(TournamentEvent::TotalScoreBoard);
  if (IsPlayerParticipating(tournament) && rank >= 0) OnTournamentFinished.Invoke(tournament.Id, rank);
}

}  // namespace tournaments
