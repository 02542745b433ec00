#include "game/core/play/timer.h"

#include <cmath>
#include <stdexcept>

#include "base/runtime.h"

namespace game {

namespace {
double Now() {
  return base::Runtime::Current().clock->Monotonic();
}
}  // namespace

Timer::Timer(float tickPeriod) {
  SetTickPeriod(tickPeriod);
}

void Timer::SetTickPeriod(float seconds) {
  if (!(seconds > 0)) throw std::invalid_argument("Tick period must be greater than 0 (tickPeriod)");
  _tickPeriod = seconds;
}

void Timer::Start() {
  if (_state != State::Stopped) return;
  _state = State::Running;
  _currentPeriod = _tickPeriod;
  _countedUntil = Now();
  _nextTickTime = _countedUntil + _currentPeriod;
  if (_freezeFactors != TimerFreezeFactors::None) Freeze(_countedUntil);
}

void Timer::Pause() {
  _state = State::Stopped;
}

void Timer::Reset() {
  Pause();
  Time = 0;
}

void Timer::Update() {
  if (_state != State::Running) return;
  const double now = Now();
  if (now < _nextTickTime) return;
  const double missedTicks = std::floor((now - _nextTickTime) / _currentPeriod);
  _nextTickTime += (missedTicks + 1) * _currentPeriod;
  AddElapsedTime(now);
}

void Timer::SetFreezeFactors(TimerFreezeFactors factors) {
  _freezeFactors = factors;
  const bool mustBeFrozen = factors != TimerFreezeFactors::None;
  if (mustBeFrozen && _state == State::Running) Freeze(Now());
  if (!mustBeFrozen && _state != State::Stopped) Continue(Now());
}

// Starts counting again at `now`. The time between `_countedUntil` and `now` is left out, even if the timer
// was already running.
void Timer::Continue(double now) {
  const bool wasFrozen = _state == State::Frozen;
  if (wasFrozen) _nextTickTime = now + _timeToNextTick;
  _state = State::Running;
  _countedUntil = now;
}

void Timer::Freeze(double now) {
  _state = State::Frozen;
  _timeToNextTick = _nextTickTime - now;
  AddElapsedTime(now);
}

void Timer::AddElapsedTime(double now) {
  Time += static_cast<float>(now - _countedUntil);
  _countedUntil = now;
  Tick.Invoke(Time);
}

}  // namespace game
