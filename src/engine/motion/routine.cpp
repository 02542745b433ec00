#include "engine/motion/routine.h"

#include <algorithm>
#include <vector>

#include "engine/engine.h"
#include "engine/motion/tween.h"
#include "engine/scene/component.h"

namespace engine {

// A running routine, including the inner routines that it currently waits for. Each coroutine owns the inner
// one that it waits for, so destroying the outermost one destroys all of them.
class RoutineState {
 public:
  RoutineState(Routines::Impl& routines, Routine routine, Component* owner)
      : routines(routines), owner(owner), outermost(routine.Release()), innermost(outermost) {
    outermost.promise().state = this;
  }
  bool HasEnded() const { return !outermost; }
  bool IsAwaiting(const RoutineState& other) const { return awaitedRoutine._state.lock().get() == &other; }

  Routines::Impl& routines;
  Component* const owner;
  Routine::Coroutine outermost;
  Routine::Coroutine innermost;
  bool isExecuting = false;
  bool isStopped = false;

  Wait wait;
  // The earliest frame in which RunDue may continue the routine. For EndOfFrame, this is a value of
  // `endOfFrameCount` instead of a frame number.
  std::uint32_t resumeFrame = 0;
  double resumeTime = 0;
  RoutineHandle awaitedRoutine;
};

struct Routines::Impl {
  using StatePointer = std::shared_ptr<RoutineState>;
  using DueCheck = bool (Impl::*)(RoutineState&);

  void SetWait(RoutineState& state, Wait wait);
  bool IsDue(RoutineState& state);
  bool IsDueAtEndOfFrame(RoutineState& state);
  // Resumes all routines for which `isDue` returns true.
  void ResumeDue(DueCheck isDue);
  // Returns the result of `isDue`. If it throws an exception or stops the routine, finishes the routine and
  // returns false.
  bool FinishOrCheckIfDue(RoutineState& state, DueCheck isDue);
  void Resume(const StatePointer& state);
  static bool RunUntilWait(RoutineState& state);
  void ResumeRoutinesAwaiting(const RoutineState& endedRoutine);
  void Stop(const StatePointer& state);
  void Finish(RoutineState& state, std::exception_ptr exception);

  Engine& engine;
  std::vector<StatePointer> all;  // oldest first
  std::uint32_t endOfFrameCount = 0;
};

// --- waiting

void Routines::Impl::SetWait(RoutineState& state, Wait wait) {
  const auto framesToWait = static_cast<std::uint32_t>(std::max(wait.frames, 1));
  const bool waitsForEndOfFrame = wait.kind == Wait::Kind::EndOfFrame;
  state.resumeFrame = waitsForEndOfFrame ? endOfFrameCount + 1 : engine.FrameNumber() + framesToWait;
  const bool usesRealTime = wait.kind == Wait::Kind::RealSeconds;
  const double now = usesRealTime ? engine.GetRuntime().clock->Monotonic() : engine.Time();
  state.resumeTime = now + static_cast<double>(wait.seconds);
  state.wait = std::move(wait);
}

bool Routines::Impl::IsDue(RoutineState& state) {
  constexpr double Tolerance = 1e-6;  // tolerates the rounding errors that add up over many frames
  if (state.wait.kind == Wait::Kind::EndOfFrame) return false;
  if (state.awaitedRoutine.IsRunning()) return false;
  const auto framesSinceResumeFrame = static_cast<std::int32_t>(engine.FrameNumber() - state.resumeFrame);
  if (framesSinceResumeFrame < 0) return false;
  switch (state.wait.kind) {
    case Wait::Kind::Seconds:
      return engine.Time() + Tolerance >= state.resumeTime;
    case Wait::Kind::RealSeconds:
      return engine.GetRuntime().clock->Monotonic() + Tolerance >= state.resumeTime;
    case Wait::Kind::Until:
      return state.wait.condition();
    default:
      return true;
  }
}

bool Routines::Impl::IsDueAtEndOfFrame(RoutineState& state) {
  return state.wait.kind == Wait::Kind::EndOfFrame && state.resumeFrame <= endOfFrameCount;
}

void Wait::await_suspend(Routine::Coroutine coroutine) {
  RoutineState& state = *coroutine.promise().state;
  state.routines.SetWait(state, std::move(*this));
}

Wait operator co_await(const Tween& tween) {
  return Until([tween] { return !tween.IsActive(); });
}

void WaitForPart::await_suspend(Routine::Coroutine outer) {
  RoutineState& state = *outer.promise().state;
  state.innermost = part.Get();
  state.innermost.promise().state = &state;
  state.innermost.promise().outer = outer;
}

void WaitForPart::await_resume() const {
  if (const std::exception_ptr exception = part.Get().promise().failure) std::rethrow_exception(exception);
}

void WaitForRoutine::await_suspend(Routine::Coroutine coroutine) {
  RoutineState& state = *coroutine.promise().state;
  state.routines.SetWait(state, NextFrame());
  state.awaitedRoutine = handle;
}

// --- running

bool Routines::Impl::FinishOrCheckIfDue(RoutineState& state, DueCheck isDue) {
  bool isDueNow = false;
  std::exception_ptr exception;
  state.isExecuting = true;
  try {
    isDueNow = (this->*isDue)(state);
  } catch (...) {
    exception = std::current_exception();
  }
  state.isExecuting = false;
  const bool mustFinish = exception || state.isStopped;
  if (mustFinish) Finish(state, exception);
  return isDueNow && !mustFinish;
}

void Routines::Impl::ResumeDue(DueCheck isDue) {
  const std::size_t count = all.size();
  for (std::size_t i = 0; i < count; ++i) {
    const StatePointer state = all[i];
    if (state->HasEnded() || state->isExecuting) continue;
    const bool isDueNow = FinishOrCheckIfDue(*state, isDue);
    if (isDueNow) Resume(state);
  }
  std::erase_if(all, [](const StatePointer& state) { return state->HasEnded(); });
}

void Routines::Impl::Resume(const StatePointer& state) {
  state->isExecuting = true;
  state->awaitedRoutine = {};
  const bool hasReachedEnd = RunUntilWait(*state);
  if (hasReachedEnd) {
    Finish(*state, state->outermost.promise().failure);
    ResumeRoutinesAwaiting(*state);
    return;
  }
  state->isExecuting = false;
  if (state->isStopped) Finish(*state, nullptr);
}

// Runs the innermost coroutine, and then the ones around it, until one of them waits. A stopped routine
// doesn't start any more inner ones. Returns true if the outermost one has reached its end.
bool Routines::Impl::RunUntilWait(RoutineState& state) {
  while (true) {
    const Routine::Coroutine current = state.innermost;
    current.resume();
    // If the routine has started an inner one, run that one immediately.
    const bool hasStartedInnerRoutine = state.innermost != current;
    if (hasStartedInnerRoutine && !state.isStopped) continue;
    if (!current.done()) return false;
    const Routine::Coroutine outer = current.promise().outer;
    if (!outer) return true;
    state.innermost = outer;
  }
}

// Immediately continues the routines that are waiting for `endedRoutine`.
void Routines::Impl::ResumeRoutinesAwaiting(const RoutineState& endedRoutine) {
  for (std::size_t i = 0; i < all.size(); ++i) {
    const StatePointer state = all[i];
    if (!state->HasEnded() && state->IsAwaiting(endedRoutine)) Resume(state);
  }
}

void Routines::Impl::Stop(const StatePointer& state) {
  if (state->HasEnded() || state->isStopped) return;
  state->isStopped = true;
  state->awaitedRoutine.Stop();
  if (!state->isExecuting) Finish(*state, nullptr);
}

void Routines::Impl::Finish(RoutineState& state, std::exception_ptr exception) {
  const Routine::Coroutine coroutine = state.outermost;
  state.outermost = nullptr;
  coroutine.destroy();
  state.wait = {};
  if (!exception) return;
  const auto rethrow = [&] { std::rethrow_exception(exception); };
  if (state.owner)
    RunSafely(*state.owner, "Routine", rethrow);
  else
    RunSafely("Engine.Routine", rethrow);
}

// --- public functions

bool RoutineHandle::IsRunning() const {
  const auto state = _state.lock();
  return state && !state->HasEnded() && !state->isStopped;
}

void RoutineHandle::Stop() const {
  if (const auto state = _state.lock()) state->routines.Stop(state);
}

Routines::Routines(Engine& engine) : _impl(new Impl{engine, {}, 0}) {}

Routines::~Routines() {
  for (std::size_t i = 0; i < _impl->all.size(); ++i) _impl->Stop(Impl::StatePointer(_impl->all[i]));
}

RoutineHandle Routines::Start(Routine routine, Component* owner) {
  const auto state = std::make_shared<RoutineState>(*_impl, std::move(routine), owner);
  _impl->all.push_back(state);
  _impl->Resume(state);
  return RoutineHandle(state);
}

void Routines::StopAll(const Component& owner) {
  for (std::size_t i = 0; i < _impl->all.size(); ++i)
    if (const Impl::StatePointer state = _impl->all[i]; state->owner == &owner) _impl->Stop(state);
}

void Routines::RunDue() {
  _impl->ResumeDue(&Impl::IsDue);
}

void Routines::RunEndOfFrame() {
  ++_impl->endOfFrameCount;
  _impl->ResumeDue(&Impl::IsDueAtEndOfFrame);
}

std::size_t Routines::CountRunning() const {
  return static_cast<std::size_t>(std::count_if(_impl->all.begin(), _impl->all.end(),
                                                [](const auto& state) { return !state->HasEnded(); }));
}

}  // namespace engine
