// What code anywhere may ask for without being handed it: the clock, the random source and the log.
// One object for each running game; the newest alive is the current one, so that a test can play many
// games in one process. Where there is none, a plain one with the system's clock stands in.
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
  // Seconds, never set back.
  virtual double Monotonic() const = 0;  // rests while the device sleeps
  virtual double MonotonicWithSleep() const = 0;
  virtual DateTime UtcNow() const = 0;
  // How far local time is ahead of UTC at that instant, or at that local clock value.
  virtual TimeSpan OffsetAtUtc(DateTime utc) const = 0;
  virtual TimeSpan OffsetAtLocal(DateTime local) const = 0;

  DateTime Now() const;
};

// The system's clocks and zone; the date may be ahead of the system's.
std::unique_ptr<Clock> MakeSystemClock(TimeSpan ahead = {});

// Moves only when told to; UTC unless given an offset.
class SteppedClock final : public Clock {
 public:
  explicit SteppedClock(DateTime utc, TimeSpan offset = {}) : _utc(utc), _offset(offset) {}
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
  std::string message;  // "type: reason"
  std::string place;    // "Component.Hook () (at node/path:0)"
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
  Signal<const LogEntry&> logged;  // also written to the standard error stream from `Warning` up
  // Something of the player's could not be written: the disk is full or locked, or the folder isn't there.
  Signal<> writeFailed;

 private:
  Runtime* _previous = nullptr;
};

void Log(LogKind kind, std::string_view place, std::string_view message);
inline void LogInfo(std::string_view place, std::string_view message) {
  Log(LogKind::Info, place, message);
}
inline void LogWarning(std::string_view place, std::string_view message) {
  Log(LogKind::Warning, place, message);
}
inline void LogError(std::string_view place, std::string_view message) {
  Log(LogKind::Error, place, message);
}

}  // namespace base
