// Checks whether the internet can be reached, by pinging several addresses at the same time. One response is
// enough.
//
//   _ping.Initialize(PingSettings::Default());
//   _ping.Ping([this](bool hasInternet) { Show(hasInternet); });
#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "content/application.h"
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

// Pings a single address.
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

class PingController {
 public:
  using CallbackId = int;

  PingController(engine::Engine& engine, IApplication& application, bool isRepeatPingFlow)
      : _engine(engine), _application(application), _repeatsPings(isRepeatPingFlow) {}
  virtual ~PingController() = default;

  // If the settings are invalid, reports this and lets all checks succeed, so that no feature is blocked.
  void Initialize(PingSettings settings);
  // Starts a check, or joins the one that is already running.
  CallbackId Ping(std::function<void(bool hasInternet)> callback);
  bool IsPingSent() const { return !_callbacks.empty(); }

  // Currently unused outside this class:
  void RemovePingCallback(CallbackId callback);  // aborts the check if no callbacks are left
  virtual bool IsPingLogicEnabled() const { return true; }
  bool IsPingLogicSkipped() const { return !IsPingLogicEnabled() || !_isInitialized; }
  bool IsConnected() const { return !_items.empty(); }
  const std::deque<PingIpItem>& Items() const { return _items; }

  static std::string GetHost(std::string hostOrUrl);

 private:
  void PreparePings();
  void StartRepeatedPings();
  void AddAddressesOfHost(const std::string& host);
  void RetryLookupLater(const std::string& failure);
  void SetLoopsRunning(bool areRunning);
  void FinishCheck(bool hasInternet);

  engine::Engine& _engine;
  IApplication& _application;
  const bool _repeatsPings;
  PingSettings _settings;
  bool _isInitialized = false;
  int _connectionAttempts = 0;
  std::deque<PingIpItem> _items;
  std::map<CallbackId, std::function<void(bool)>> _callbacks;
  CallbackId _lastCallbackId = 0;
  std::size_t _failures = 0;  // in the current check
  base::Subscription _sessionChanged;
  core::Tasks _tasks{_engine};
};

}  // namespace content
