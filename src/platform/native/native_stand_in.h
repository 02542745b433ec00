// Stands in for the maker's native modules on a desktop. It answers every call that the game makes, sends the
// messages that the game waits for, and behaves as its script says. Tests and the driver hold it as an
// object: they read what was called and say what happens.
//
//   NativeStandIn& native = BindNativeStandIn(project.Services(), engine);   // native_setup.h
//   native.Script().Ads.Rewarded = false;
//   native.Tell("EContactSupport", "");
#pragma once

#include <deque>
#include <fstream>
#include <vector>

#include "platform/native/native_ads.h"
#include "platform/native/native_methods.h"
#include "platform/native/native_sessions.h"

namespace platform {

struct NativeCall {
  std::string method;  // "Ads.ShowRewarded"
  std::vector<NativeValue> arguments;
  std::string ToString() const;  // "Ads.ShowBanner(banner_b_num2, BOTTOM, 34)"
};

// One that the system would show from its time on.
struct NativeNotification {
  int id = 0;
  std::string channel;
  std::string title;
  std::string text;
  std::string icon;
  std::string time;  // local, "2026-01-31T10:00:00"
};

class NativeStandIn final : public INativeLayer {
 public:
  NativeStandIn(engine::Engine& engine, NativeScript script);

  NativeValue Call(std::string_view module, std::string_view method,
                   std::span<const NativeValue> arguments) override;

  // Since they were last taken; not more than the last thousand.
  std::deque<NativeCall> TakeCalls() { return std::exchange(_calls, {}); }
  // Something happens outside: the game hears of it in the next step of messages.
  void Tell(std::string message, std::string data) { _messages.Tell(std::move(message), std::move(data)); }
  // May be changed at any time, such as the link that the game comes back with.
  NativeScript& Script() { return _script; }
  const std::vector<NativeNotification>& Notifications() const { return _notifications; }

 private:
  void AddConsent();
  void AddIdentity();
  void AddServers();
  void AddReports();
  void AddAds();
  void AddSupport();
  void AddDevice();
  void AddNotifications();
  void AddOtherApplications();

  void Answer(const std::string& message, std::string data);
  void TellStates(const std::string& message, std::initializer_list<std::string_view> states);
  void OpenPage(const std::string& name);
  void Report(std::string_view kind, core::Json::Object entry);
  std::string DescribeLanguages() const;

  engine::Engine& _engine;
  NativeScript _script;
  NativeMemory _memory;
  NativeMessages _messages;
  NativeSessions _sessions;
  NativeAds _ads;
  NativeMethods _methods;
  std::deque<NativeCall> _calls;
  std::vector<NativeNotification> _notifications;
  std::ofstream _reports;  // one line of JSON for each event, property, failure and notification
};

}  // namespace platform
