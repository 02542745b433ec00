// Shows the tournament's windows one after another for a screen recording.
#pragma once

namespace tournaments {

class TournamentsController;

// Each call shows the next slide: the pages of the tutorial, the calibration window or the leaderboards, and
// the two popups without a trophy. Then it starts again. Doesn't grant awards or end the tournament. Throws
// std::runtime_error if no running tournament can be shown.
void ShowNextScreencastSlide(TournamentsController& controller);

}  // namespace tournaments
