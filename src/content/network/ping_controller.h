// Checks whether the internet can be reached, by pinging several addresses at the same time. One response is
// enough.
//
//   _ping.Initialize(PingSettings::Default());
//   _ping.Ping([this](bool hasInternet) { Show(hasInternet); });
#pragma once

#include <map>

#include "content/application.h"
#include "content/network/ping_ip_item.h"

namespace content {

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
  // Returns whether there are addresses to ping. Returns false until the host's address is known.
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
