#include "content/profile/service_client.h"

namespace content {

namespace {
constexpr const char* NoAddress = "not_set";

ENetworkRequestFailedResult MakeStatusFailure(std::int64_t status) {
  return {.Reason = ENetworkRequestFailedReason::ResponseCode, .ResponseCode = status, .Url = NoAddress};
}
}  // namespace

ENetworkRequestFailedResult MakeUndefinedFailure() {
  return {.Url = NoAddress};
}

ENetwork::Id ServiceClient::Send(Request request) {
  constexpr ENetwork::Id NoRequest = 0;
  if (!IsAvailable()) {
    if (request.OnFailed) request.OnFailed(MakeStatusFailure(_errorCode));
    return NoRequest;
  }
  request.Headers.emplace("Content-Type", "application/octet-stream");
  const auto onSuccess =
      [this, callback = std::move(request.OnSuccess)](const ENetworkRequestSucceedResult& result) {
        StopIfServerError(result.ResponseCode);
        if (callback) callback(result);
      };
  const bool stopsAfterServerError = request.StopsAfterServerError;
  const auto onFailed = [this, callback = std::move(request.OnFailed),
                         stopsAfterServerError](const ENetworkRequestFailedResult& result) {
    if (stopsAfterServerError) StopIfServerError(result.ResponseCode);
    if (callback) callback(result);
  };
  ENetworkRequestModel model{.Url = std::move(request.Url),
                             .Headers = std::move(request.Headers),
                             .Data = std::move(request.Body),
                             .TimeOutSeconds = _timeOutSeconds,
                             .OnSuccess = _scope.WhileAlive(onSuccess),
                             .OnFailed = _scope.WhileAlive(onFailed)};
  return request.Method == engine::Method::Get ? _network.Get(std::move(model))
                                               : _network.Post(std::move(model));
}

void ServiceClient::StopIfServerError(std::int64_t status) {
  const bool isServerError = status >= 500 && status <= 599;
  if (IsAvailable() && isServerError) _errorCode = status;
}

}  // namespace content
