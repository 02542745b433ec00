// Whether the internet can be reached right now: several addresses are pinged at once, and the first answer
// is a yes. With the repeating flow each is also pinged in turn, for averages.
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
  std::string HostOrUrl;               // looked up when there are no addresses
  int MaxConnectionAttempts = -1;      // of that; 0 or less: no end
  int ConnectionAttemptsInterval = 5;  // seconds
  int AverageuesAmount = 0;            // pings that make an average
  int Max = 5000;                      // milliseconds that an answer may take
  float ResponseCheckRate = 0.01f;     // seconds
  float Interval = 0;                  // seconds between two pings of the repeating flow
};

// One address.
class PingIpItem {
 public:
  PingIpItem(engine::Engine& engine, std::string ip, const PingSettings& settings, int place);

  void Ping(std::function<void(bool isAnswered)> callback);  // a failure takes the longest wait
  void AbortPing() { _ping.Stop(); }
  void StartLoop();
  void StopLoop();

  const std::string Ip;
  int CurrentPing() const { return _currentPing; }  // milliseconds; -1 while one is on its way
  int AveragePing() const;
  float SuccessRate() const;
  bool IsInternetConnected() const { return _isInternetConnected; }

 private:
  engine::Routine SendPing(std::function<void(bool)> callback);
  engine::Routine Loop();
  void Count();

  engine::Engine& _engine;
  const PingSettings _settings;
  const int _place;  // among the addresses
  int _currentPing = -1;
  bool _isInternetConnected = false;
  std::vector<int> _times;
  std::deque<bool> _successes;
  std::optional<int> _windowAverage;
  engine::RoutineHandle _ping;
  engine::RoutineHandle _loop;
  core::Tasks _tasks{_engine};
};

class PingController {
 public:
  using CallbackId = int;

  PingController(engine::Engine& engine, IApplication& application, bool isRepeatPingFlow)
      : _engine(engine), _application(application), _isRepeatPingFlow(isRepeatPingFlow) {}
  virtual ~PingController() = default;

  // Settings that make no sense are reported; every probe then answers true, so that nothing stays shut.
  void Initialize(PingSettings settings);
  // Starts a probe, or joins the one that runs.
  CallbackId Ping(std::function<void(bool hasInternet)> callback);
  void RemovePingCallback(CallbackId callback);  // without the last one the probe is given up

  bool IsPingSent() const { return !_callbacks.empty(); }
  virtual bool IsPingLogicEnabled() const { return true; }
  bool IsPingLogicSkipped() const { return !IsPingLogicEnabled() || !_isInitialized; }
  bool IsConnected() const { return !_items.empty(); }
  const std::deque<PingIpItem>& Items() const { return _items; }

  static std::string HostOf(std::string hostOrUrl);

 private:
  void Connect();
  void OnConnectFailed(const std::string& failure);
  void RunLoops(bool areRunning);
  void EndProbe(bool hasInternet);

  engine::Engine& _engine;
  IApplication& _application;
  const bool _isRepeatPingFlow;
  PingSettings _settings;
  bool _isInitialized = false;
  int _connectionAttempts = 0;
  std::deque<PingIpItem> _items;
  std::map<CallbackId, std::function<void(bool)>> _callbacks;
  CallbackId _lastCallback = 0;
  std::size_t _failures = 0;  // of the running probe
  base::Subscription _sessionChanged;
  core::Tasks _tasks{_engine};
};

}  // namespace content
