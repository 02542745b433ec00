// Walks through the tournament's screens for a recording, one slide with each call.
#pragma once

namespace tournaments {

class TournamentsController;

// The tutorial page by page, the calibration or the boards, and the two popups without a trophy; then it
// starts over. Nothing is granted or ended. Throws unless a running tournament can be shown.
void ShowNextScreencastSlide(TournamentsController& controller);

}  // namespace tournaments
