/*
 * Polls an engine::PingRequest in a coroutine until it answers or the time limit passes. Ping()
 * does this once and reports to a callback, while the loop repeats it and feeds the statistics.
 * Both use SendPing(), which leaves its outcome in _currentPing and _isInternetConnected.
 */
#include "content/network/ping_ip_item.h"

#include <algorithm>
#include <numeric>

#include "base/text.h"
#include "engine/engine.h"
#include "engine/web/ping_request.h"

namespace content {

// Needs at least one time, because it divides by their number. The result is truncated: 10 and 15
// give 25 / 2 = 12.
static int CalculateAverage(const std::vector<int>& times) {
  return static_cast<int>(std::accumulate(times.begin(), times.end(), std::int64_t{0}) / std::ssize(times));
}

bool PingSettings::IsValid() const {
  const auto isAddress = [](const std::string& ip) {
    return engine::IsIpAddress(std::string(base::Trim(ip)));
  };
  return std::ranges::all_of(Ips, isAddress) && (!Ips.empty() || !HostOrUrl.empty()) && Max >= 2 &&
         ResponseCheckRate > 0;
}

PingIpItem::PingIpItem(engine::Engine& engine, std::string ip, const PingSettings& settings, int addressIndex)
    : Ip(std::move(ip)), _engine(engine), _settings(settings), _addressIndex(addressIndex) {}

void PingIpItem::Ping(std::function<void(bool)> callback) {
  // Stops a ping that is still running, so its callback isn't called after the new ping has
  // started.
  AbortPing();
  _ping = _tasks.Start(SendPing(std::move(callback)));
}

engine::Routine PingIpItem::SendPing(std::function<void(bool)> callback) {
  constexpr double MillisecondsPerSecond = 1000;
  const int timeoutMilliseconds = _settings.Max;
  const base::Clock& clock = *_engine.GetRuntime().clock;
  const double startTime = clock.Monotonic();
  const auto getElapsedMilliseconds = [&] { return (clock.Monotonic() - startTime) * MillisecondsPerSecond; };
  constexpr int NoResponseYet = -1;
  _currentPing = NoResponseYet;
  engine::PingRequest request(_engine);
  std::optional<int> responseMilliseconds;
  // Each round looks for a response before it compares the time, so an answer found by the last
  // poll counts even if it took slightly longer than Max.
  do {
    co_await engine::Seconds(_settings.ResponseCheckRate);
    responseMilliseconds = request.PollResponseMilliseconds();
  } while (!responseMilliseconds && getElapsedMilliseconds() <= timeoutMilliseconds);
  _currentPing = responseMilliseconds.value_or(timeoutMilliseconds);
  _isInternetConnected = responseMilliseconds.has_value();
  if (callback) callback(_isInternetConnected);
}

// --- repeated pings, which are currently unused

void PingIpItem::StartLoop() {
  StopLoop();
  _repeatedPings = _tasks.Start(PingRepeatedly());
}

void PingIpItem::StopLoop() {
  _repeatedPings.Stop();
}

// Pings the address at regular intervals, taking turns with the other addresses. These pings are independent
// of those that Ping() sends.
engine::Routine PingIpItem::PingRepeatedly() {
  // Staggers the addresses: with an Interval of 2 seconds and three addresses, the first pings
  // start after 0, 2 and 4 seconds. Each address then pauses for 3 * 2 = 6 seconds between its
  // pings.
  const float startDelay = _settings.Interval * static_cast<float>(_addressIndex);
  if (startDelay > 0) co_await engine::Seconds(startDelay);
  while (true) {
    co_await SendPing(nullptr);
    AddToStatistics();
    co_await engine::Seconds(_settings.Interval * static_cast<float>(_settings.Ips.size()));
  }
}

void PingIpItem::AddToStatistics() {
  _pingTimes.push_back(_currentPing);
  _pingSuccesses.push_back(_isInternetConnected);
  if (std::ssize(_pingSuccesses) >= _settings.AverageuesAmount) _pingSuccesses.pop_front();
  if (std::ssize(_pingTimes) >= _settings.AverageuesAmount)
    _windowAverage = CalculateAverage(std::exchange(_pingTimes, {}));
}

// The last full window and the times since then have equal weight: a window average of 100 and new
// times of 40 and 60 give (50 + 100) / 2 = 75.
int PingIpItem::AveragePing() const {
  if (_pingTimes.empty()) return _windowAverage.value_or(_settings.Max);
  return _windowAverage ? (CalculateAverage(_pingTimes) + *_windowAverage) / 2 : CalculateAverage(_pingTimes);
}

float PingIpItem::SuccessRate() const {
  if (_pingTimes.empty() || _pingSuccesses.empty()) return 0;
  return static_cast<float>(std::ranges::count(_pingSuccesses, true)) /
         static_cast<float>(_pingSuccesses.size());
}

}  // namespace content
