// Work that goes on over several frames, written as one function.
//
//   Routine Greet() {
//     co_await Seconds(0.5f);
//     _title->SetText("Hello");
//     co_await Until([this] { return _isClosed; });
//   }
//   RoutineHandle greeting = Start(Greet());      // in a component; ends with it
//
// The first step runs inside the call that starts it. A wait lasts at least one frame, but for a condition
// that holds at once. `co_await` takes a Wait, another Routine, which is then a part of this one, the handle
// of one that was started before, or a Tween. Give it values, not references: it lives longer than the call.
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
  // Harmless when it has ended; stopping itself takes effect at its next wait.
  void Stop() const;

 private:
  friend class RoutineState;
  std::weak_ptr<RoutineState> _state;
};

class Routine {
 public:
  struct promise_type {
    RoutineState* state = nullptr;
    std::coroutine_handle<promise_type> whole;  // whose part this one is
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
// In this frame after layout and drawing; asked for there, in the next one's.
inline Wait EndOfFrame() {
  return {Wait::Kind::EndOfFrame, 0, 0, {}};
}
inline Wait Seconds(float seconds) {
  return {Wait::Kind::Seconds, 0, seconds, {}};
}
inline Wait RealSeconds(float seconds) {
  return {Wait::Kind::RealSeconds, 0, seconds, {}};
}
// Tested at once, then in each frame.
inline Wait Until(std::function<bool()> condition) {
  return {Wait::Kind::Until, 0, 0, std::move(condition)};
}
// Until the tween has ended, either way.
Wait operator co_await(const Tween& tween);

// Runs another routine as a part of the one that waits: what escapes from it arrives here.
struct WaitForPart {
  Routine part;

  bool await_ready() const { return false; }
  void await_suspend(Routine::Coroutine whole);
  void await_resume() const;
};
inline WaitForPart operator co_await(Routine&& routine) {
  return {std::move(routine)};
}

// Waits for one that was started before; it stops with the one that waits.
struct WaitForRoutine {
  RoutineHandle handle;

  bool await_ready() const { return !handle.IsRunning(); }
  void await_suspend(Routine::Coroutine coroutine);
  void await_resume() const {}
};
inline WaitForRoutine operator co_await(const RoutineHandle& handle) {
  return {handle};
}

// All running routines of an engine.
class Routines {
 public:
  explicit Routines(Engine& engine);
  ~Routines();

  // `owner`: whose end ends the routine; none for the engine itself.
  RoutineHandle Start(Routine routine, Component* owner);
  void StopAll(const Component& owner);

  void RunDue();         // step 3 of a frame
  void RunEndOfFrame();  // step 9
  std::size_t CountRunning() const;

 private:
  friend class RoutineState;
  struct Impl;
  std::unique_ptr<Impl> _impl;
};

}  // namespace engine
