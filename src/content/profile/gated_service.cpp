/*
 * Forwards requests to the network until a status from 500 to 599 closes the service. From then
 * on, Send() calls the failure callback at once and returns 0.
 */
#include "content/profile/gated_service.h"

namespace content {

namespace {
constexpr const char* NoAddress = "not_set";
}

ENetworkRequestFailedResult MakeUndefinedFailure() {
  return {.Url = NoAddress};
}

ENetwork::Id GatedService::Send(Request request) {
  if (!IsAllowed) {
    if (request.OnFailed) request.OnFailed({ENetworkRequestFailedReason::ResponseCode, ErrorCode, NoAddress});
    return 0;
  }
  request.Headers.emplace("Content-Type", "application/octet-stream");
  // The status is checked before the caller's callback runs, so a request sent from within that
  // callback is already refused. Successful responses are checked in any case, failed ones only if
  // the request asks for it.
  const auto withStatusCheck = [this](auto callback, bool stopsAfterServerError) {
    return _scope.Guard([this, callback = std::move(callback), stopsAfterServerError](const auto& result) {
      if (stopsAfterServerError) StopAfterServerError(result.ResponseCode);
      if (callback) callback(result);
    });
  };
  ENetworkRequestModel model{
      .Url = std::move(request.Url),
      .Headers = std::move(request.Headers),
      .Data = std::move(request.Body),
      .TimeOutSeconds = _timeOutSeconds,
      .OnSuccess = withStatusCheck(std::move(request.OnSuccess), true),
      .OnFailed = withStatusCheck(std::move(request.OnFailed), request.StopsAfterServerError)};
  return request.Method == engine::Method::Get ? _network.Get(std::move(model))
                                               : _network.Post(std::move(model));
}

void GatedService::StopAfterServerError(std::int64_t status) {
  // The first server error wins: once closed, later statuses don't replace ErrorCode.
  if (!IsAllowed || status < 500 || status > 599) return;
  IsAllowed = false;
  ErrorCode = status;
}

}  // namespace content
