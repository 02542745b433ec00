#include "content/profile/gated_service.h"

namespace content {

namespace {
constexpr const char* NoAddress = "not_set";
}

ENetworkRequestFailedResult UndefinedFailure() {
  return {.Url = NoAddress};
}

ENetwork::Id GatedService::Send(Request request) {
  if (!IsAllowed) {
    if (request.OnFailed) request.OnFailed({ENetworkRequestFailedReason::ResponseCode, ErrorCode, NoAddress});
    return 0;
  }
  request.Headers.emplace("Content-Type", "application/octet-stream");
  const auto checked = [this](auto callback, bool closes) {
    return _scope.WhileAlive([this, callback = std::move(callback), closes](const auto& result) {
      if (closes) Check(result.ResponseCode);
      if (callback) callback(result);
    });
  };
  ENetworkRequestModel model{.Url = std::move(request.Url),
                             .Headers = std::move(request.Headers),
                             .Data = std::move(request.Body),
                             .TimeOutSeconds = _timeOutSeconds,
                             .OnSuccess = checked(std::move(request.OnSuccess), true),
                             .OnFailed = checked(std::move(request.OnFailed), request.FailureCloses)};
  return request.Method == engine::Method::Get ? _network.Get(std::move(model))
                                               : _network.Post(std::move(model));
}

void GatedService::Check(std::int64_t status) {
  if (!IsAllowed || status < 500 || status > 599) return;
  IsAllowed = false;
  ErrorCode = status;
}

}  // namespace content
