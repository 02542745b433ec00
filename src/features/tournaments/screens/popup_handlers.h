// Decides whether a requested popup is shown, and what happens after it has closed.
#pragma once

#include <cstdint>
#include <vector>

#include "features/tournaments/rules/tournament_event.h"

namespace tournaments {

class TournamentsController;

enum class PopUpType { CalibrationPassed, EventEnded, NoEvent, NoInternet, LeaderboardUpdateFail, SmthWrong };

// If the end of the tournament needs no popup, the tournament is removed immediately.
void ProceedPopUp(TournamentsController& controller, PopUpType type, const SharedTournament& tournament);

std::vector<std::uint32_t> UsableMedalIds(const TournamentEvent& tournament);
// Decides whether a player without a trophy sees a popup at the end. This is the case if the player asks for
// the result. Otherwise, the player must have points or have seen the leaderboards, and the tournament must
// have ended within the last two days.
bool NeedShowNextTimePopUp(const TournamentEvent& tournament, std::int64_t serverTime);

}  // namespace tournaments
