// Simulates a phone's native modules: implements the methods that the game calls, and sends the messages that
// it waits for. A script defines their behaviour. Tests can check the calls and send messages themselves.
//
//   SimulatedDevice& native = BindSimulatedDevice(project.Services(), engine);
//   native.Script().Ads.Rewarded = false;
//   native.SendMessage("EContactSupport", "");
#pragma once

#include <deque>
#include <vector>

#include "platform/simulated_device/method_table.h"
#include "platform/simulated_device/report_file.h"
#include "platform/simulated_device/simulated_ads.h"
#include "platform/simulated_device/simulated_sessions.h"

namespace platform {

struct NativeCall {
  std::string method;  // such as "Ads.ShowRewarded"
  std::vector<NativeValue> arguments;
  std::string ToString() const;  // such as "Ads.ShowBanner(banner_b_num2, BOTTOM, 34)"
};

// A scheduled notification. A real device would show it at `time`.
struct SimulatedNotification {
  int id = 0;
  std::string channel;
  std::string title;
  std::string text;
  std::string icon;
  std::string time;  // local time, such as "2026-01-31T10:00:00"
};

class SimulatedDevice final : public INativeLayer {
 public:
  SimulatedDevice(engine::Engine& engine, DeviceScript script);

  NativeValue Call(std::string_view module, std::string_view method,
                   std::span<const NativeValue> arguments) override;

  // Returns the calls since the last TakeCalls(), or only the latest 1000 if there were more.
  std::deque<NativeCall> TakeCalls() { return std::exchange(_calls, {}); }
  // Sends a message that isn't a response to a call. It arrives when the engine next runs posted actions.
  void SendMessage(std::string message, std::string data) {
    _messages.SendMessage(std::move(message), std::move(data));
  }
  // Can be changed at any time, for example to set the link that opens the game.
  DeviceScript& Script() { return _script; }
  const std::vector<SimulatedNotification>& Notifications() const { return _notifications; }

 private:
  void AddLifecycleMethods();
  void AddConsentMethods();
  void AddIdentityMethods();
  void AddConfigurationMethods();
  void AddReportMethods();
  void AddAdMethods();
  void AddSupportMethods();
  void AddDeviceMethods();
  void AddNotificationMethods();
  void AddApplicationMethods();

  void SendResponse(const std::string& message, std::string data);
  void SendStates(const std::string& message, std::initializer_list<std::string_view> states);
  std::string DescribeLanguages() const;

  engine::Engine& _engine;
  DeviceScript _script;
  SimulatedStorage _storage;
  SimulatedMessages _messages;
  SimulatedSessions _sessions;
  SimulatedAds _ads;
  MethodTable _methods;
  std::deque<NativeCall> _calls;
  std::vector<SimulatedNotification> _notifications;
  ReportFile _reports;
};

}  // namespace platform
