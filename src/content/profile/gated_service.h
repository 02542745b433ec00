// A service that is left alone once it has failed: after a status from 500 to 599 nothing more is sent to it
// until the next start. Bodies are serialized records.
//
//   _service.Send({.Method = Method::Post, .Url = url, .Headers = headers, .Body = bytes,
//                  .OnSuccess = [this](const auto& answer) { … },
//                  .OnFailed = [this](const auto& failure) { … }});
//
// Callbacks may be left out, may come inside the call, and never come after the service is gone.
#pragma once

#include "base/scope.h"
#include "content/network/network.h"

namespace content {

using OnAnswer = std::function<void(const ENetworkRequestSucceedResult&)>;
using OnFailure = std::function<void(const ENetworkRequestFailedResult&)>;

class GatedService {
 public:
  struct Request {
    engine::Method Method = engine::Method::Get;
    std::string Url;
    engine::Headers Headers;  // beside the content type
    base::Bytes Body;
    bool FailureCloses = true;
    OnAnswer OnSuccess;
    OnFailure OnFailed;  // at once, with ErrorCode, while the gate is closed
  };

  // Seconds. With none, a connection that dies silently would keep its place among the client's few for ever.
  static constexpr float TimeOut = 15;

  explicit GatedService(ENetwork& network, float timeOutSeconds = TimeOut)
      : _network(network), _timeOutSeconds(timeOutSeconds) {}

  ENetwork::Id Send(Request request);  // 0 when it has failed already
  void Abort(ENetwork::Id id) { _network.Abort(id); }
  void Check(std::int64_t status);

  bool IsAllowed = true;
  std::int64_t ErrorCode = 0;  // the status that closed the gate

 private:
  ENetwork& _network;
  float _timeOutSeconds;
  base::Scope _scope;
};

// For an answer that arrived and is of no use.
ENetworkRequestFailedResult UndefinedFailure();

}  // namespace content
