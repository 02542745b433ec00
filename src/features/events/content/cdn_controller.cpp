#include "features/events/content/cdn_controller.h"

#include "content/network/server_addresses.h"
#include "features/events/content/server_failures.h"
#include "features/events/events_controller.h"
#include "features/events/wire/cdn_response.h"
#include "serialization/serializer.h"

namespace events {

void CdnController::RequestCdn() {
  if (IsCdnCorrect() || std::exchange(_isRequesting, true)) return;
  const auto onSuccess = [this](const content::ENetworkRequestSucceedResult& response) {
    ReadResponse(response);
    End();
  };
  const auto onFailed = [this](const content::ENetworkRequestFailedResult& failure) {
    ReportFailedRequest(FrameworkMeta(), "cdn", failure);
    End();
  };
  _framework.Game().Network.Get({.Url = _framework.Game().Addresses.EventsCoord,
                                 .TimeOutSeconds = _framework.Settings().TimeoutConfig,
                                 .OnSuccess = _scope.WhileAlive(onSuccess),
                                 .OnFailed = _scope.WhileAlive(onFailed)});
}

void CdnController::ReadResponse(const content::ENetworkRequestSucceedResult& response) {
  const auto report = [&](ExceptionReason reason, std::string_view message) {
    analytics::GameHandledExceptionInternal(response.Url, reason, "cdn", message);
  };
  std::string failure = "no such record";
  const auto list = serialization::TryDeserialize<CdnResponse>(response.Body(), &failure);
  if (!list) return report(ExceptionReason::parse_error, failure);
  if (!list->Success) return ReportRefusal("cdn", list->Errors, response.Url);
  if (!list->Content) return report(ExceptionReason::no_data, "Content is null");
  // The deserializer turns a missing list into an empty one, so this check covers both cases.
  if (list->Content->Api.empty()) return report(ExceptionReason::no_data, "Content.Api is null");
  _api = list->Content->Api;
}

void CdnController::End() {
  _isRequesting = false;
  (IsCdnCorrect() ? CdnReceived : CdnFailed).Invoke();
}

}  // namespace events
