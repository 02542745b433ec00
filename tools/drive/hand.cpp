#include "tools/drive/hand.h"

#include <cmath>

#include "core/services/project_context.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "tools/drive/frame_runner.h"
#include "tools/drive/screen.h"

namespace drive {

void PassTime(engine::Engine& engine, double seconds) {
  for (auto frames = std::llround(seconds / FrameSeconds); frames > 0 && !engine.IsQuitting(); --frames) {
    auto* runner = core::ProjectContext::GetInstance<IFrameRunner>();
    runner ? runner->RunFrame(engine) : engine.Frame();
  }
}

void GoAway(engine::Engine& engine, double seconds) {
  engine.SetFocus(false);
  engine.SetPaused(true);
  PassTime(engine, FrameSeconds);
  static_cast<base::SimulatedClock&>(*engine.GetRuntime().clock).Advance(seconds);
  engine.SetPaused(false);
  engine.SetFocus(true);
  PassTime(engine, FrameSeconds);
}

void Play(engine::Engine& engine, const Stroke& stroke) {
  engine::Input& input = engine.GetInput();
  input.Press(Finger, stroke.from);
  PassTime(engine, FrameSeconds);
  const auto frames = stroke.seconds > 0 ? std::max(1LL, std::llround(stroke.seconds / FrameSeconds)) : 0;
  for (auto frame = 1LL; frame <= frames; ++frame) {
    const float part = static_cast<float>(frame) / static_cast<float>(frames);
    input.Move(Finger, stroke.from + (stroke.to - stroke.from) * part);
    PassTime(engine, FrameSeconds);
  }
  PassTime(engine, stroke.restSeconds);
  if (stroke.correction) {
    input.Move(Finger, stroke.to + stroke.correction());
    PassTime(engine, stroke.restSeconds);
  }
  input.Release(Finger);
  PassTime(engine, FrameSeconds);
}

std::string TapOn(engine::Engine& engine, std::string_view name, double seconds) {
  const Aim aim = Screen(engine).AimAt(name);
  if (!aim.refusal.empty()) return aim.refusal;
  if (engine.GetInput().IgnoresPress(aim.pixels))
    return "'" + std::string(name) + "' ignores taps for a moment, because the screen has just changed";
  Play(engine, {.from = aim.pixels, .seconds = seconds});
  return {};
}

}  // namespace drive
