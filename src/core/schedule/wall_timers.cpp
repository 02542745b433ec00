/*
 * Keeps weak references to timers, so a timer lasts only as long as someone holds its handle. At
 * the end of each frame, the stopped and expired ones are dropped, the due ones are collected, and
 * their callbacks run. Each timer has a target date and a deadline on the monotonic clock; the
 * deadline matters only for time sources that stand still between updates.
 */
#include "core/schedule/wall_timers.h"

#include <algorithm>

#include "engine/engine.h"

namespace core {

struct TimerData {
  base::DateTime target;
  TimerPurpose purpose;
  std::function<void()> callback;
  bool isRunning = true;
  double deadline = 0;  // on the monotonic clock; only used if `_doesClockAdvance` is false
};

WallTimers::WallTimers(engine::Engine& engine, std::function<base::DateTime()> getTime, bool doesClockAdvance,
                       TimerOrder order)
    : _engine(engine),
      _getTime(std::move(getTime)),
      _doesClockAdvance(doesClockAdvance),
      _order(order),
      _frameEnding(engine.FrameEnding.Subscribe([this] { CallDueTimers(); })),
      _focusChanged(engine.FocusChanged.Subscribe([this](bool) { UpdateAllTimers(); })) {}

WallTimers::~WallTimers() {
  // Clearing `isRunning` also reaches a CallDueTimers() loop that is still running because a
  // callback destroyed this object: it skips the remaining timers.
  for (const std::weak_ptr<TimerData>& timer : _timers) StopTimer(timer.lock());
}

TimerHandle WallTimers::StartOrReuse(base::DateTime target, std::function<void()> callback,
                                     TimerPurpose purpose) {
  const bool mayBeShared = purpose.Owner != nullptr;
  // Searched before the target is compared with the time. A running timer that is already due is
  // returned as it is, and the new `callback` is dropped.
  const TimerHandle timerWithSamePurpose = mayBeShared ? FindRunningTimer(target, purpose) : nullptr;
  if (timerWithSamePurpose) return timerWithSamePurpose;
  const base::DateTime now = _getTime();
  if (target <= now) {
    if (callback) callback();
    return nullptr;
  }
  auto timer = std::make_shared<TimerData>(TimerData{target, purpose, std::move(callback)});
  SetDeadline(*timer, now);
  _timers.push_back(timer);
  return timer;
}

TimerHandle WallTimers::FindRunningTimer(base::DateTime target, TimerPurpose purpose) const {
  for (const std::weak_ptr<TimerData>& weakTimer : _timers) {
    const TimerHandle timer = weakTimer.lock();
    if (timer && timer->isRunning && timer->purpose == purpose && timer->target == target) return timer;
  }
  return nullptr;
}

void WallTimers::StopTimer(const TimerHandle& timer) {
  if (timer) timer->isRunning = false;
}

void WallTimers::SetDeadline(TimerData& timer, base::DateTime now) const {
  // If 90 seconds remain and the monotonic clock shows 500, the deadline is 590. A fixed `now`
  // would stay 90 seconds short of the target, but IsDue() returns true once the clock reaches
  // 590.
  timer.deadline = _engine.GetRuntime().clock->Monotonic() + (timer.target - now).TotalSeconds();
}

bool WallTimers::IsDue(const TimerData& timer, base::DateTime now) const {
  return now >= timer.target ||
         (!_doesClockAdvance && _engine.GetRuntime().clock->Monotonic() >= timer.deadline);
}

void WallTimers::UpdateAllTimers() {
  if (_timers.empty()) return;
  const base::DateTime now = _getTime();
  // Deadlines based on the old time must be replaced before the due timers are called, or timers
  // could fire too early or too late.
  for (const std::weak_ptr<TimerData>& weakTimer : _timers)
    if (const TimerHandle timer = weakTimer.lock()) SetDeadline(*timer, now);
  CallDueTimers();
}

void WallTimers::ForgetStoppedTimers() {
  std::erase_if(_timers, [](const std::weak_ptr<TimerData>& weakTimer) {
    const TimerHandle timer = weakTimer.lock();
    return !timer || !timer->isRunning;
  });
}

// Calls all timers that are due. A callback may stop other timers, set new ones, or even destroy this object.
void WallTimers::CallDueTimers() {
  ForgetStoppedTimers();
  if (_timers.empty()) return;
  const base::DateTime now = _getTime();
  std::vector<std::weak_ptr<TimerData>> dueTimers;
  // lock() can be dereferenced here because ForgetStoppedTimers() has just removed the expired
  // entries.
  for (const std::weak_ptr<TimerData>& timer : _timers)
    if (IsDue(*timer.lock(), now)) dueTimers.push_back(timer);
  if (_order == TimerOrder::NewestFirst) std::ranges::reverse(dueTimers);
  // Uses only local variables from here on, since a callback may destroy this object. Locking each
  // timer again skips those that an earlier callback stopped or released.
  for (const std::weak_ptr<TimerData>& weakTimer : dueTimers) {
    const TimerHandle timer = weakTimer.lock();
    if (!timer || !timer->isRunning) continue;
    // Cleared before the call, so that a callback that calls UpdateAllTimers() doesn't fire this
    // timer again, and one that sets up the same target and purpose doesn't get this finished
    // timer back.
    timer->isRunning = false;
    // Moves the callback out, so a handle that is kept longer no longer holds what it captured.
    if (timer->callback) engine::RunSafely("WallTimers", std::exchange(timer->callback, nullptr));
  }
}

LocalTimers::LocalTimers(engine::Engine& engine, TimerOrder order)
    : TypedTimers(
          engine, [&engine] { return engine.GetRuntime().clock->Now(); }, true, order) {}

ServerTimers::ServerTimers(engine::Engine& engine, std::function<ServerTime()> getServerTime)
    : TypedTimers(
          engine, [getServerTime = std::move(getServerTime)] { return getServerTime().ToDateTime(); }, false,
          TimerOrder::OldestFirst) {}

}  // namespace core
