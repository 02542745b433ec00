#include "base/runtime.h"

#include <chrono>
#include <cstdio>
#include <ctime>

namespace base {

namespace {
constexpr std::int64_t UnixEpochTicks = 621355968000000000;

std::int64_t ToUnixTime(DateTime date) {
  return (date.Ticks() - UnixEpochTicks) / TimeSpan::PerSecond;
}

class SystemClock final : public Clock {
 public:
  explicit SystemClock(TimeSpan timeShift) : _timeShift(timeShift) {}
  double Monotonic() const override {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
  }
  double MonotonicWithSleep() const override {
    std::timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) / 1e9;
  }
  DateTime UtcNow() const override {
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    return DateTime(UnixEpochTicks + std::chrono::duration_cast<std::chrono::nanoseconds>(now).count() / 100,
                    DateKind::Utc) +
           _timeShift;
  }
  TimeSpan OffsetAtUtc(DateTime utc) const override {
    tzset();  // the player may have travelled to another time zone
    const std::time_t seconds = ToUnixTime(utc);
    std::tm parts{};
    localtime_r(&seconds, &parts);
    return {parts.tm_gmtoff * TimeSpan::PerSecond};
  }
  TimeSpan OffsetAtLocal(DateTime local) const override {
    // Estimate the offset as if `local` were in UTC. Then look up the offset at the resulting time.
    const TimeSpan firstOffset = OffsetAtUtc(local);
    const TimeSpan secondOffset = OffsetAtUtc(local - firstOffset);
    // When clocks are set forward for summer time, some local times are skipped. For a skipped time,
    // `secondOffset` and the lookup below are the offsets before and after the change, in either order. Use
    // the smaller one, which applied before the change. The larger one would turn a skipped midnight into
    // 23:00 on the previous day.
    return std::min(secondOffset, OffsetAtUtc(local - secondOffset));
  }

 private:
  TimeSpan _timeShift;
};

Runtime*& CurrentRuntime() {
  static Runtime* current = nullptr;
  return current;
}
}  // namespace

DateTime Clock::Now() const {
  const DateTime utc = UtcNow();
  return (utc + OffsetAtUtc(utc)).WithKind(DateKind::Local);
}

std::unique_ptr<Clock> MakeSystemClock(TimeSpan timeShift) {
  return std::make_unique<SystemClock>(timeShift);
}

void SimulatedClock::Advance(double seconds) {
  _monotonic += seconds;
  _utc = _utc + TimeSpan::FromSeconds(seconds);
}

void SimulatedClock::Sleep(double seconds) {
  _asleep += seconds;
  _utc = _utc + TimeSpan::FromSeconds(seconds);
}

Runtime::Runtime(std::unique_ptr<Clock> initialClock, std::uint64_t seed)
    : clock(std::move(initialClock)), random(seed), _previous(CurrentRuntime()) {
  if (seed == 0) random.Seed(static_cast<std::uint64_t>(clock->UtcNow().Ticks()));
  CurrentRuntime() = this;
}

Runtime::~Runtime() {
  Runtime** link = &CurrentRuntime();
  while (*link && *link != this) link = &(*link)->_previous;
  if (*link) *link = _previous;
}

Runtime& Runtime::Current() {
  if (Runtime* current = CurrentRuntime()) return *current;
  static Runtime fallback;
  return fallback;
}

void Log(LogKind kind, std::string_view source, std::string_view message) {
  const LogEntry entry{kind, std::string(message), std::string(source)};
  if (kind != LogKind::Info) std::fprintf(stderr, "%s: %s\n", entry.source.c_str(), entry.message.c_str());
  Runtime::Current().logged.Invoke(entry);
}

}  // namespace base
