// Shows the tournament's windows one after another for a screen recording.
#pragma once

namespace tournaments {

class TournamentsController;

// Shows the next slide, and starts again after the last one. Doesn't grant awards or end the tournament.
// Throws std::runtime_error if no running tournament can be shown.
void ShowNextScreencastSlide(TournamentsController& controller);

}  // namespace tournaments
