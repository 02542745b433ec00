#include "tools/drive/hand.h"

#include <cmath>

#include "core/services/project_context.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "tools/drive/frame_runner.h"
#include "tools/drive/screen.h"

namespace drive {

void PassTime(engine::Engine& engine, double seconds) {
  const base::Clock& clock = *engine.GetRuntime().clock;
  // Subtract half a frame. Otherwise, rounding errors could add another frame.
  const double endTime = clock.Monotonic() + seconds - FrameSeconds / 2;
  while (clock.Monotonic() < endTime && !engine.IsQuitting()) {
    if (auto* runner = core::ProjectContext::GetInstance<IFrameRunner>())
      runner->RunFrame(engine);
    else
      engine.Frame();
  }
}

void SpendTimeInBackground(engine::Engine& engine, double seconds) {
  engine.SetFocus(false);
  engine.SetPaused(true);
  PassTime(engine, FrameSeconds);
  static_cast<base::SimulatedClock&>(*engine.GetRuntime().clock).Advance(seconds);
  engine.SetPaused(false);
  engine.SetFocus(true);
  PassTime(engine, FrameSeconds);
}

void PerformGesture(engine::Engine& engine, const TouchGesture& gesture) {
  engine::Input& input = engine.GetInput();
  input.Press(Finger, gesture.from);
  PassTime(engine, FrameSeconds);
  const auto frameCount =
      gesture.seconds > 0 ? std::max(1LL, std::llround(gesture.seconds / FrameSeconds)) : 0;
  for (auto frame = 1LL; frame <= frameCount; ++frame) {
    const float progress = static_cast<float>(frame) / static_cast<float>(frameCount);
    input.Move(Finger, gesture.from + (gesture.to - gesture.from) * progress);
    PassTime(engine, FrameSeconds);
  }
  PassTime(engine, gesture.restSeconds);
  if (gesture.findDistanceFromDraggedNodeToTarget) {
    const base::Vec2 correctedEnd = gesture.to + gesture.findDistanceFromDraggedNodeToTarget();
    input.Move(Finger, correctedEnd);
    PassTime(engine, gesture.restSeconds);
  }
  input.Release(Finger);
  PassTime(engine, FrameSeconds);
}

std::string TapNode(engine::Engine& engine, std::string_view name, double holdSeconds) {
  const TapPosition position = Screen(engine).FindTapPosition(name);
  if (!position.error.empty()) return position.error;
  if (engine.GetInput().IgnoresPress(position.pixels))
    return "'" + std::string(name) + "' ignores taps for a moment, because the screen has just changed";
  PerformGesture(engine, {.from = position.pixels, .seconds = holdSeconds});
  return {};
}

}  // namespace drive
