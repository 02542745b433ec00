// Routines are coroutines that span several frames.
//
//   Routine Greet() {
//     co_await Seconds(0.5f);
//     _title->SetText("Hello");
//     co_await Until([this] { return _isClosed; });
//   }
//   RoutineHandle greeting = Start(Greet());      // in a component; stops when the component is destroyed
//
// A routine starts immediately and runs up to its first wait. `co_await` accepts a Wait, a Tween, the handle
// of a routine that is already running, or a new Routine, which then becomes a part of the waiting one.
//
// If a condition is already true, or a tween or routine has already ended, the waiting routine continues
// immediately. Otherwise, it continues in a later frame, with two exceptions: waits for EndOfFrame() and for
// another routine can end in the same frame.
//
// Pass parameters by value, because the routine continues after the call has returned.
#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

namespace engine {

class Component;
class Engine;
class RoutineState;
class Tween;

class RoutineHandle {
 public:
  RoutineHandle() = default;
  explicit RoutineHandle(std::weak_ptr<RoutineState> state) : _state(std::move(state)) {}
  bool IsRunning() const;
  // Does nothing if the routine has ended. If a routine stops itself, it still runs up to its next wait.
  void Stop() const;

 private:
  friend class RoutineState;
  std::weak_ptr<RoutineState> _state;
};

class Routine {
 public:
  struct promise_type {
    RoutineState* state = nullptr;
    std::coroutine_handle<promise_type> outer;  // the routine that waits for this one, or null
    std::exception_ptr failure;

    Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { failure = std::current_exception(); }
  };
  using Coroutine = std::coroutine_handle<promise_type>;

  explicit Routine(Coroutine coroutine) : _coroutine(coroutine) {}
  Routine(Routine&& other) noexcept : _coroutine(std::exchange(other._coroutine, nullptr)) {}
  Routine& operator=(Routine&&) = delete;
  ~Routine() {
    if (_coroutine) _coroutine.destroy();
  }
  Coroutine Get() const { return _coroutine; }
  Coroutine Release() { return std::exchange(_coroutine, nullptr); }

 private:
  Coroutine _coroutine;
};

struct Wait {
  enum class Kind { Frames, EndOfFrame, Seconds, RealSeconds, Until };
  Kind kind = Kind::Frames;
  int frames = 1;
  float seconds = 0;
  std::function<bool()> condition;

  bool await_ready() const { return condition && condition(); }
  void await_suspend(Routine::Coroutine coroutine);
  void await_resume() const {}
};

inline Wait NextFrame() {
  return {Wait::Kind::Frames, 1, 0, {}};
}
inline Wait Frames(int count) {
  return {Wait::Kind::Frames, count, 0, {}};
}
// Waits for the end of the current frame, after drawing. If called at the end of a frame, waits for the end
// of the next one. This also works in frames in which nothing is drawn.
inline Wait EndOfFrame() {
  return {Wait::Kind::EndOfFrame, 0, 0, {}};
}
inline Wait Seconds(float seconds) {
  return {Wait::Kind::Seconds, 0, seconds, {}};
}
inline Wait RealSeconds(float seconds) {
  return {Wait::Kind::RealSeconds, 0, seconds, {}};
}
// Checks the condition immediately and then once per frame.
inline Wait Until(std::function<bool()> condition) {
  return {Wait::Kind::Until, 0, 0, std::move(condition)};
}
// Waits until the tween has been completed or killed.
Wait operator co_await(const Tween& tween);

// Runs another routine as a part of the waiting one. If the inner routine throws an exception, `co_await`
// rethrows it.
struct WaitForPart {
  Routine part;

  bool await_ready() const { return false; }
  void await_suspend(Routine::Coroutine outer);
  void await_resume() const;
};
inline WaitForPart operator co_await(Routine&& routine) {
  return {std::move(routine)};
}

// Waits for a routine that is already running. If the waiting routine is stopped, so is the other one.
struct WaitForRoutine {
  RoutineHandle handle;

  bool await_ready() const { return !handle.IsRunning(); }
  void await_suspend(Routine::Coroutine coroutine);
  void await_resume() const {}
};
inline WaitForRoutine operator co_await(const RoutineHandle& handle) {
  return {handle};
}

class Routines {
 public:
  explicit Routines(Engine& engine);
  ~Routines();

  // Starts a routine that stops when `owner` is destroyed or its node becomes inactive. `owner` is null for
  // routines that don't belong to a component.
  RoutineHandle Start(Routine routine, Component* owner);
  void StopAll(const Component& owner);

  void RunDue();         // continues the routines whose wait is over; see step 3 in engine.h
  void RunEndOfFrame();  // continues the routines that wait for the end of the frame
  std::size_t CountRunning() const;

 private:
  friend class RoutineState;
  struct Impl;
  std::unique_ptr<Impl> _impl;
};

}  // namespace engine
