// Gets the server time for the puzzle of the day, and checks whether the device is online.
//
//   _waiting = connection.TryConnect([this](bool hasInternet) { Show(hasInternet); }, /*forcePing*/ true);
//   connection.RemoveCallback(_waiting);  // when the screen closes
#pragma once

#include <functional>
#include <map>
#include <string>

#include "base/scope.h"
#include "content/network/ping_controller.h"
#include "content/network/web_request_provider.h"
#include "features/puzzle_of_the_day/clock/web_request_retry_controller.h"

namespace puzzle_of_the_day {

class SudokuOfTheDayConnectionController : public base::Tracked {
 public:
  using Callback = std::function<void(bool hasInternet)>;
  using CallbackId = int;

  // Requests the server time immediately.
  SudokuOfTheDayConnectionController(engine::Engine& engine, content::IWebRequestProvider& web,
                                     content::IApplication& application);

  // Checks the connection, or joins the check that is already running, and then calls `onResponse`. If the
  // server time is already known and `forcePing` is false, calls `onResponse(true)` immediately instead.
  CallbackId TryConnect(Callback onResponse = {}, bool forcePing = false);
  void RemoveCallback(CallbackId callback) { _callbacks.erase(callback); }

  const std::string& Url() const { return _timestampUrl; }
  bool IsConnectionEstablished() const { return _isServerTimeKnown; }
  std::int64_t ServerUtcTimestamp() const { return _serverUtcTimestamp; }
  bool HasInternet() const { return _hasInternet; }  // the result of the last check

  base::Signal<std::int64_t> Established;   // raised once, with the server time as a Unix timestamp
  base::Signal<bool> OnConnectionResponse;  // raised after each check

 private:
  void ReportOnlineWithoutCheck(const Callback& onResponse);
  void RequestTime();
  void OnTimeResponse(const content::WebRequestResponse& response);
  void CallWaitingCallbacks(bool hasInternet);

  content::IWebRequestProvider& _web;
  const std::string _timestampUrl;
  content::PingController _pingController;
  WebRequestRetryController _retryController;
  std::map<CallbackId, Callback> _callbacks;
  CallbackId _lastCallbackId = 0;
  std::int64_t _serverUtcTimestamp = 0;
  bool _requestInProgress = false;
  bool _isServerTimeKnown = false;
  bool _hasInternet = false;
  base::Scope _scope;
};

}  // namespace puzzle_of_the_day
