// Whether a popup that is due has anything to say, and what follows when it closes.
#pragma once

#include <cstdint>
#include <vector>

#include "features/tournaments/rules/tournament_event.h"

namespace tournaments {

class TournamentsController;

enum class PopUpType { CalibrationPassed, EventEnded, NoEvent, NoInternet, LeaderboardUpdateFail, SmthWrong };

// A tournament whose end needs no popup is finished inside the call.
void ProceedPopUp(TournamentsController& controller, PopUpType type, const SharedTournament& tournament);

std::vector<std::uint32_t> UsableMedalIds(const TournamentEvent& tournament);
// Without a trophy: for a player who cared, within two days of the end, or one who asks.
bool NeedShowNextTimePopUp(const TournamentEvent& tournament, std::int64_t serverTime);

}  // namespace tournaments
