// Sends requests to a service. By default, a response with a status from 500 to 599 switches the service off:
// all further requests fail immediately until the game is restarted.
//
//   _service.Send({.Method = Method::Post, .Url = url, .Headers = headers, .Body = bytes,
//                  .OnSuccess = [this](const auto& answer) { … },
//                  .OnFailed = [this](const auto& failure) { … }});
//
// Callbacks are optional. They may be called before Send() returns, but never after this object has been
// destroyed.
#pragma once

#include "base/scope.h"
#include "content/network/network.h"

namespace content {

using OnResponse = std::function<void(const ENetworkRequestSucceedResult&)>;
using OnFailure = std::function<void(const ENetworkRequestFailedResult&)>;

class ServiceClient {
 public:
  struct Request {
    engine::Method Method = engine::Method::Get;
    std::string Url;
    engine::Headers Headers;  // in addition to the content type
    base::Bytes Body;
    // If false, a status from 500 to 599 doesn't switch the service off.
    bool StopsAfterServerError = true;
    OnResponse OnSuccess;
    // If the service is switched off, this is called immediately, with ErrorCode as the status.
    OnFailure OnFailed;
  };

  // The default time limit in seconds. Without a limit, a lost connection would occupy one of the client's
  // few connections forever.
  static constexpr float TimeOut = 15;

  explicit ServiceClient(ENetwork& network, float timeOutSeconds = TimeOut)
      : _network(network), _timeOutSeconds(timeOutSeconds) {}

  ENetwork::Id Send(Request request);  // returns 0 if the request has already failed
  void Abort(ENetwork::Id id) { _network.Abort(id); }
  bool IsAvailable() const { return _errorCode == 0; }
  std::int64_t ErrorCode() const { return _errorCode; }  // the status that switched the service off, or 0

 private:
  ENetwork& _network;
  float _timeOutSeconds;
  std::int64_t _errorCode = 0;
  base::Scope _scope;
};

// Returns the failure that is reported for a response that was received but can't be used.
ENetworkRequestFailedResult MakeUndefinedFailure();

}  // namespace content
