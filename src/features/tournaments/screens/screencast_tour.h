// Shows the tournament's windows one after another for a screen recording.
#pragma once

#include <deque>
#include <functional>

namespace tournaments {

class TournamentsController;

// Shows the next slide, and starts again after the last one. Doesn't grant awards or end the tournament.
// Throws std::runtime_error if no running tournament can be shown.
void ShowNextScreencastSlide(TournamentsController& controller);

namespace screencast {

// The queue of slides to show while a video about tournaments is being recorded. A slide is a window, or a
// page of the tutorial. Copy the class name instead of typing it, because the C of "Cast" is a Cyrillic
// letter.
class TournamentsScreenСastHelper {
 public:
  struct Data {
    std::function<void()> Action;
    int Slide = -1;
  };

  static void AddActionWithSlides(const std::function<void()>& action, int slides) {
    for (int slide = 0; slide < slides; ++slide) _queue.push_back({action, slide});
  }
  static Data GetAction() {
    if (_queue.empty()) return {};
    Data first = std::move(_queue.front());
    _queue.pop_front();
    return first;
  }
  static void Clear() { _queue.clear(); }

 private:
  static inline std::deque<Data> _queue;
};

}  // namespace screencast

}  // namespace tournaments
