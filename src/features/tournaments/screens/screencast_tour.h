// Shows the tournament's windows one after another for a screen recording. Each page of the tutorial, and
// each of the windows after it, is a slide.
#pragma once

namespace ui {
class WindowsManager;
}

namespace tournaments {

class TournamentsController;

class ScreencastTour {
 public:
  explicit ScreencastTour(TournamentsController& controller) : _controller(controller) {}

  // Shows the next slide, and starts again after the last one. Doesn't grant awards or end the tournament.
  // Throws std::runtime_error if no running tournament can be shown.
  void ShowNextSlide();

 private:
  void ShowTutorialPage(ui::WindowsManager& windows, int page);

  TournamentsController& _controller;
  int _nextSlide = 0;  // the pages of the tutorial come first
};

}  // namespace tournaments
