// Global access to the clock, the random numbers and the log. Each running game creates its own Runtime, so
// tests can run several games in one process. Current() returns the newest one, or a default one with the
// system clock if no game is running.
//
//   const DateTime today = Runtime::Current().clock->Now().Date();
//   LogError("SaveManager.Load", "unreadable level");
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "base/date_time.h"
#include "base/random.h"
#include "base/signal.h"

namespace base {

class Clock {
 public:
  virtual ~Clock() = default;
  // The two monotonic clocks count seconds and are never set back.
  virtual double Monotonic() const = 0;  // stops while the device sleeps
  virtual double MonotonicWithSleep() const = 0;
  virtual DateTime UtcNow() const = 0;
  // These functions return how far local time is ahead of UTC. They need a date, either in UTC or in local
  // time, because this offset may change during the year.
  virtual TimeSpan OffsetAtUtc(DateTime utc) const = 0;
  virtual TimeSpan OffsetAtLocal(DateTime local) const = 0;

  DateTime Now() const;
};

// Returns a clock that follows the system's time and time zone. `timeShift` is added to the date and time.
std::unique_ptr<Clock> MakeSystemClock(TimeSpan timeShift = {});

// A simulated clock that only advances when Advance(), Sleep() or SetUtc() is called. Its local time is UTC
// plus `offset`.
class SimulatedClock final : public Clock {
 public:
  explicit SimulatedClock(DateTime utc, TimeSpan offset = {}) : _utc(utc), _offset(offset) {}
  void Advance(double seconds);
  void Sleep(double seconds);
  void SetUtc(DateTime utc) { _utc = utc; }
  double Monotonic() const override { return _monotonic; }
  double MonotonicWithSleep() const override { return _monotonic + _asleep; }
  DateTime UtcNow() const override { return _utc.WithKind(DateKind::Utc); }
  TimeSpan OffsetAtUtc(DateTime) const override { return _offset; }
  TimeSpan OffsetAtLocal(DateTime) const override { return _offset; }

 private:
  DateTime _utc;
  TimeSpan _offset;
  double _monotonic = 0;
  double _asleep = 0;
};

enum class LogKind { Info, Warning, Error, Exception };

struct LogEntry {
  LogKind kind = LogKind::Info;
  std::string message;  // for an exception, "type: reason"
  std::string source;   // for example "SaveManager.Load", or "Component.Hook () (at node/path:0)"
};

class Runtime {
 public:
  explicit Runtime(std::unique_ptr<Clock> clock = MakeSystemClock(), std::uint64_t seed = 0);
  ~Runtime();
  Runtime(const Runtime&) = delete;
  Runtime& operator=(const Runtime&) = delete;

  static Runtime& Current();

  std::unique_ptr<Clock> clock;
  Random random;
  Signal<const LogEntry&> logged;  // everything except `Info` also goes to stderr
  // Raised when the player's data couldn't be saved, for example because the disk is full or the folder is
  // missing.
  Signal<> writeFailed;

 private:
  Runtime* _previous = nullptr;
};

void Log(LogKind kind, std::string_view source, std::string_view message);
inline void LogInfo(std::string_view source, std::string_view message) {
  Log(LogKind::Info, source, message);
}
inline void LogWarning(std::string_view source, std::string_view message) {
  Log(LogKind::Warning, source, message);
}
inline void LogError(std::string_view source, std::string_view message) {
  Log(LogKind::Error, source, message);
}

}  // namespace base
