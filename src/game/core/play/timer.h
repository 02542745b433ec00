// A play-time clock that can be frozen. Call Update() in every frame. `Tick` is raised about once per tick
// period.
#pragma once

#include "base/signal.h"
#include "game/core/board/board_terms.h"

namespace game {

class Timer {
 public:
  // Throws std::invalid_argument if the period isn't greater than 0.
  explicit Timer(float tickPeriod);

  void Start();
  void Pause();  // the time since the last tick isn't counted
  void Reset();
  void Update();
  void InvokeTick() { Tick.Invoke(Time); }

  float TickPeriod() const { return _tickPeriod; }
  void SetTickPeriod(float seconds);  // applies from the next Start() on; throws like the constructor
  TimerFreezeFactors FreezeFactors() const { return _freezeFactors; }
  void SetFreezeFactors(TimerFreezeFactors factors);

  float Time = 0;  // seconds
  base::Signal<float> Tick;

 private:
  enum class State { Stopped, Running, Frozen };
  void Freeze(double now);
  void Continue(double now);
  void AddElapsedTime(double now);

  float _tickPeriod = 1;
  float _currentPeriod = 1;  // the tick period of the current run
  TimerFreezeFactors _freezeFactors = TimerFreezeFactors::None;
  State _state = State::Stopped;
  double _countedUntil = 0;  // `Time` includes everything up to this point
  double _nextTickTime = 0;
  double _timeToNextTick = 0;  // set while frozen
};

}  // namespace game
