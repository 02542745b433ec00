// Asks the tournaments' server for the time until it has answered once, and tells the screens whether the
// device is online; after that answer only pings are sent.
//
//   _waiting = connection.TryConnect([this](bool hasInternet) { Show(hasInternet); }, /*forcePing*/ true);
//   connection.RemoveCallback(_waiting);       // when the screen goes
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

  // Sends the first request.
  SudokuOfTheDayConnectionController(engine::Engine& engine, content::IWebRequestProvider& web,
                                     content::IApplication& application);

  // Joins the request or the ping that is running. Once the time is known, only `forcePing` looks at the
  // network again; without it the answer is true, inside this call.
  CallbackId TryConnect(Callback onResponse = {}, bool forcePing = false);
  void RemoveCallback(CallbackId callback) { _callbacks.erase(callback); }

  const std::string& Url() const { return _url; }
  bool IsConnectionEstablished() const { return _isEstablished; }
  std::int64_t ServerUtcTimestamp() const { return _serverUtcTimestamp; }
  bool HasInternet() const { return _hasInternet; }  // by the last check

  base::Signal<std::int64_t> Established;   // once, with the server's Unix seconds
  base::Signal<bool> OnConnectionResponse;  // after every check

 private:
  void RequestTime();
  void OnTimeResponse(const content::WebRequestResponse& response);
  void Answer(bool hasInternet);

  content::IWebRequestProvider& _web;
  const std::string _url;
  content::PingController _pingController;
  WebRequestRetryController _retryController;
  std::map<CallbackId, Callback> _callbacks;
  CallbackId _lastCallback = 0;
  std::int64_t _serverUtcTimestamp = 0;
  bool _requestInProgress = false;
  bool _isEstablished = false;
  bool _hasInternet = false;
  base::Scope _scope;
};

}  // namespace puzzle_of_the_day
