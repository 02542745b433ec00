// Counts the time played: real time, without whatever freezes the game. It ticks about once a period,
// when the frame that calls Update() comes round.
#pragma once

#include "base/signal.h"
#include "game/core/board/board_terms.h"

namespace game {

class Timer {
 public:
  // Throws std::invalid_argument for a period of 0 or less.
  explicit Timer(float tickPeriod);

  void Start();
  void Pause();  // what passed since the last tick is not counted
  void Reset();
  void Update();
  void InvokeTick() { Tick.Invoke(Time); }

  float TickPeriod() const { return _tickPeriod; }
  void SetTickPeriod(float seconds);  // from the next start on; throws as the constructor does
  TimerFreezeFactors FreezeFactors() const { return _freezeFactors; }
  void SetFreezeFactors(TimerFreezeFactors factors);

  float Time = 0;  // seconds
  base::Signal<float> Tick;

 private:
  enum class State { Stopped, Running, Frozen };
  void Freeze(double now);
  void Account(double now);

  float _tickPeriod = 1;
  float _period = 1;  // of the present run
  TimerFreezeFactors _freezeFactors = TimerFreezeFactors::None;
  State _state = State::Stopped;
  double _lastTime = 0;   // counted up to here
  double _periodEnd = 0;  // the next tick; while frozen, what was left until then
};

}  // namespace game
