// Decides whether to show a requested tournament popup, and what happens after it closes.
#pragma once

#include <cstdint>
#include <vector>

#include "features/tournaments/rules/tournament_event.h"

namespace tournaments {

class TournamentsController;

enum class PopUpType { CalibrationPassed, EventEnded, NoEvent, NoInternet, LeaderboardUpdateFail, SmthWrong };

// Shows a popup if it is still needed. If a finished tournament needs no popup, removes the tournament
// immediately.
void ProceedPopUp(TournamentsController& controller, PopUpType type, const SharedTournament& tournament);

std::vector<std::uint32_t> GetValidMedalIds(const TournamentEvent& tournament);
// Returns true if a player who hasn't won a trophy should see a popup after the tournament.
bool NeedShowNextTimePopUp(const TournamentEvent& tournament, std::int64_t serverTime);

}  // namespace tournaments
