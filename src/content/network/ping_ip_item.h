// Pings a single address, and measures how long the responses take. Because engine::PingRequest only
// simulates pings, all addresses currently respond in the same way.
#pragma once

#include <deque>
#include <functional>
#include <string>
#include <vector>

#include "core/scene/tasks.h"

namespace content {

struct PingSettings {
  static PingSettings Default() { return {.Ips = {"9.9.9.9", "1.1.1.1"}}; }
  bool IsValid() const;

  std::vector<std::string> Ips;
  std::string HostOrUrl;               // looked up if `Ips` is empty
  int MaxConnectionAttempts = -1;      // for looking up the host name; 0 or less means no limit
  int ConnectionAttemptsInterval = 5;  // in seconds
  int Max = 5000;                      // the maximum time for a response, in milliseconds
  float ResponseCheckRate = 0.01f;     // how often to look for a response, in seconds

  // For repeated pings, which are currently unused:
  int AverageuesAmount = 0;  // how many pings are averaged
  float Interval = 0;        // between two pings, in seconds
};

class PingIpItem {
 public:
  PingIpItem(engine::Engine& engine, std::string ip, const PingSettings& settings, int addressIndex);

  // If there is no response, the ping counts as having taken PingSettings::Max milliseconds.
  void Ping(std::function<void(bool isAnswered)> callback);
  void AbortPing() { _ping.Stop(); }
  const std::string Ip;

  // Repeated pings, and their statistics. Currently unused:
  void StartLoop();
  void StopLoop();
  int CurrentPing() const { return _currentPing; }  // in milliseconds; −1 while a ping is running
  int AveragePing() const;
  float SuccessRate() const;
  bool IsInternetConnected() const { return _isInternetConnected; }

 private:
  engine::Routine SendPing(std::function<void(bool)> callback);
  engine::Routine PingRepeatedly();
  void AddToStatistics();

  engine::Engine& _engine;
  const PingSettings _settings;
  const int _addressIndex;  // delays the first of the repeated pings
  int _currentPing = -1;
  bool _isInternetConnected = false;
  std::vector<int> _pingTimes;
  std::deque<bool> _pingSuccesses;
  std::optional<int> _windowAverage;
  engine::RoutineHandle _ping;
  engine::RoutineHandle _repeatedPings;
  core::Tasks _tasks{_engine};
};

}  // namespace content
