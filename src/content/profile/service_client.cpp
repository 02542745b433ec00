/*
 * Wraps the callbacks of each request before passing it to the network. The failure wrapper
 * records a server error in _errorCode, which Send() checks first on the next call; any value but
 * 0 means switched off.
 */
#include "content/profile/service_client.h"

namespace content {

namespace {
constexpr const char* NoAddress = "not_set";

ENetworkRequestFailedResult MakeStatusFailure(std::int64_t status) {
  return {.Reason = ENetworkRequestFailedReason::ResponseCode, .ResponseCode = status, .Url = NoAddress};
}
}  // namespace

// Only the address is set; the reason and the status keep their defaults.
ENetworkRequestFailedResult MakeUndefinedFailure() {
  return {.Url = NoAddress};
}

ENetwork::Id ServiceClient::Send(Request request) {
  constexpr ENetwork::Id NoRequest = 0;
  if (!IsAvailable()) {
    // Runs before Send() returns, so the caller doesn't have the returned id yet.
    if (request.OnFailed) request.OnFailed(MakeStatusFailure(_errorCode));
    return NoRequest;
  }
  request.Headers.emplace("Content-Type", "application/octet-stream");
  const auto onSuccess = [callback = std::move(request.OnSuccess)](const auto& result) {
    if (callback) callback(result);
  };
  const auto onFailed = [this, callback = std::move(request.OnFailed),
                         canSwitchOff = request.StopsAfterServerError](const auto& failure) {
    const bool isServerError = failure.ResponseCode >= 500 && failure.ResponseCode <= 599;
    // Keeps the first error: if two open requests fail with 503 and then 500, 503 remains. It is
    // set before the callback runs, so a retry from there fails immediately.
    if (canSwitchOff && isServerError && IsAvailable()) _errorCode = failure.ResponseCode;
    if (callback) callback(failure);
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

}  // namespace content
