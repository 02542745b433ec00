/*
 * Runs actions later, by wrapping each one in a small routine that waits and then calls it. The
 * routine runs on the given host or, without one, on the engine's general routines.
 * EnqueueOnMainThread uses no routine and posts the action to the engine instead.
 */
#include "core/frames.h"

#include "engine/engine.h"
#include "engine/scene/component.h"

namespace core {

namespace {
engine::RoutineHandle Start(engine::Routine routine, engine::Component* host) {
  return host ? host->Start(std::move(routine)) : CoroutineManager::StartCor(std::move(routine));
}

engine::Routine CallAfterFrames(std::function<void()> action, int frames) {
  // With 0 frames, the routine doesn't wait at all before it calls the action.
  for (int i = 0; i < frames; ++i) co_await engine::EndOfFrame();
  if (action) action();
}

engine::Routine CallAfter(std::function<void()> action, engine::Wait wait) {
  co_await wait;
  if (action) action();
}
}  // namespace

engine::RoutineHandle DelayFrames(std::function<void()> action, int frames, engine::Component* host) {
  return Start(CallAfterFrames(std::move(action), frames), host);
}

engine::RoutineHandle InvokeAction(std::function<void()> action, float delay, RealTime realTime,
                                   engine::Component* host) {
  // The order of these checks matters: a delay close to zero, even a slightly negative one, waits
  // for the next frame. A clearly negative delay such as -1 skips waiting altogether.
  if (std::abs(delay) < 0.001f) return Start(CallAfter(std::move(action), engine::NextFrame()), host);
  if (delay < 0) return DelayFrames(std::move(action), 0, host);
  const bool isReal = realTime == RealTime::Yes;
  return Start(CallAfter(std::move(action), isReal ? engine::RealSeconds(delay) : engine::Seconds(delay)),
               host);
}

void RunNextFrame(std::function<void()> action) {
  // A delay of 0 selects the wait for the next frame. The handle is dropped, so callers can't
  // cancel the action.
  InvokeAction(std::move(action), 0);
}

engine::RoutineHandle CoroutineManager::StartCor(engine::Routine routine) {
  return engine::Engine::Current().GetRoutines().Start(std::move(routine), nullptr);
}

void EnqueueOnMainThread(std::function<void()> action) {
  if (action) engine::Engine::Current().Post(std::move(action));
}

}  // namespace core
