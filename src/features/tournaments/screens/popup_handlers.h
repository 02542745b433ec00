// Decides whether a requested popup is shown, and what happens once it has closed.
#pragma once

#include <cstdint>
#include <vector>

#include "features/tournaments/rules/tournament_event.h"

namespace tournaments {

class TournamentsController;

enum class PopUpType { CalibrationPassed, EventEnded, NoEvent, NoInternet, LeaderboardUpdateFail, SmthWrong };

// Shows a popup. If the end of a tournament needs no popup, the tournament is removed immediately.
void ProceedPopUp(TournamentsController& controller, PopUpType type, const SharedTournament& tournament);

std::vector<std::uint32_t> UsableMedalIds(const TournamentEvent& tournament);
// Decides whether a player without a trophy sees a popup at the end. A player who asks for the result always
// does. Other players only do if they have points or have seen the leaderboards, and if the tournament has
// ended within the last two days.
bool NeedShowNextTimePopUp(const TournamentEvent& tournament, std::int64_t serverTime);

}  // namespace tournaments
