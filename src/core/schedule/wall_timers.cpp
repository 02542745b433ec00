#include "core/schedule/wall_timers.h"

#include <algorithm>

#include "engine/engine.h"

namespace core {

struct TimerData {
  base::DateTime target;
  TimerPurpose purpose;
  std::function<void()> callback;
  bool isRunning = true;
  double deadline = 0;  // on the monotonic clock; only used if `_isClockRunning` is false
};

WallTimers::WallTimers(engine::Engine& engine, std::function<base::DateTime()> now, bool isClockRunning,
                       TimerOrder order)
    : _engine(engine),
      _now(std::move(now)),
      _isClockRunning(isClockRunning),
      _order(order),
      _frames(engine.FrameEnding.Subscribe([this] { CallDue(); })),
      _focus(engine.FocusChanged.Subscribe([this](bool) { UpdateAllTimers(); })) {}

WallTimers::~WallTimers() {
  for (const std::weak_ptr<TimerData>& timer : _timers) StopTimer(timer.lock());
}

TimerHandle WallTimers::Setup(base::DateTime target, std::function<void()> callback, TimerPurpose purpose) {
  for (const std::weak_ptr<TimerData>& each : _timers)
    if (TimerHandle same = each.lock();
        same && same->isRunning && purpose.Owner && same->purpose == purpose && same->target == target)
      return same;
  const base::DateTime now = _now();
  if (target <= now) {
    if (callback) callback();
    return nullptr;
  }
  auto timer = std::make_shared<TimerData>(TimerData{target, purpose, std::move(callback)});
  SetDeadline(*timer, now);
  _timers.push_back(timer);
  return timer;
}

void WallTimers::StopTimer(const TimerHandle& timer) {
  if (timer) timer->isRunning = false;
}

void WallTimers::SetDeadline(TimerData& timer, base::DateTime now) const {
  timer.deadline = _engine.GetRuntime().clock->Monotonic() + (timer.target - now).TotalSeconds();
}

bool WallTimers::IsDue(const TimerData& timer, base::DateTime now) const {
  return now >= timer.target ||
         (!_isClockRunning && _engine.GetRuntime().clock->Monotonic() >= timer.deadline);
}

void WallTimers::UpdateAllTimers() {
  if (_timers.empty()) return;
  const base::DateTime now = _now();
  for (const std::weak_ptr<TimerData>& each : _timers)
    if (const TimerHandle timer = each.lock()) SetDeadline(*timer, now);
  CallDue();
}

// Calls all timers that are due. A callback may stop other timers, set new ones, or even destroy this object.
void WallTimers::CallDue() {
  std::erase_if(_timers, [](const std::weak_ptr<TimerData>& each) {
    const TimerHandle timer = each.lock();
    return !timer || !timer->isRunning;
  });
  if (_timers.empty()) return;
  const base::DateTime now = _now();
  std::vector<std::weak_ptr<TimerData>> due;
  for (const std::weak_ptr<TimerData>& timer : _timers)
    if (IsDue(*timer.lock(), now)) due.push_back(timer);
  if (_order == TimerOrder::LastFirst) std::ranges::reverse(due);
  for (const std::weak_ptr<TimerData>& each : due) {
    const TimerHandle timer = each.lock();
    if (timer && std::exchange(timer->isRunning, false) && timer->callback)
      engine::RunSafely("WallTimers", std::exchange(timer->callback, nullptr));
  }
}

LocalTimers::LocalTimers(engine::Engine& engine, TimerOrder order)
    : TimersOf(
          engine, [&engine] { return engine.GetRuntime().clock->Now(); }, true, order) {}

ServerTimers::ServerTimers(engine::Engine& engine, std::function<ServerTime()> getServerTime)
    : TimersOf(
          engine, [getServerTime = std::move(getServerTime)] { return getServerTime().Reading(); }, false,
          TimerOrder::AsSet) {}

}  // namespace core
