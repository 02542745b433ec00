/*
 * Downloads the list of CDN addresses and announces the result with one of two signals. Both
 * outcomes of a request end in FinishRequest(), which raises CdnReceived or CdnFailed.
 * `_cdnAddresses` is only ever assigned a list that isn't empty, so an empty list means that
 * nothing valid has arrived yet.
 */
#include "features/events/content/cdn_controller.h"

#include "content/network/server_addresses.h"
#include "features/events/content/server_failures.h"
#include "features/events/events_controller.h"
#include "features/events/wire/cdn_response.h"
#include "serialization/serializer.h"

namespace events {

void CdnController::RequestCdn() {
  const bool hasCdnList = IsCdnCorrect();
  if (hasCdnList || _isRequesting) return;
  // Must be set before Get(), which can fail before it returns. Set afterwards, the flag would
  // stay true and block later requests.
  _isRequesting = true;
  const auto onSuccess = [this](const content::ENetworkRequestSucceedResult& response) {
    ReadResponse(response);
    FinishRequest();
  };
  const auto onFailed = [this](const content::ENetworkRequestFailedResult& result) {
    ReportFailedRequest(FrameworkMeta(), "cdn", result);
    FinishRequest();
  };
  _framework.Game().Network.Get({.Url = _framework.Game().Addresses.EventsCdnList,
                                 .TimeOutSeconds = _framework.Settings().TimeoutConfig,
                                 .OnSuccess = _scope.WhileAlive(onSuccess),
                                 .OnFailed = _scope.WhileAlive(onFailed)});
}

void CdnController::ReadResponse(const content::ENetworkRequestSucceedResult& response) {
  const auto reportError = [&](ExceptionReason reason, std::string_view message) {
    analytics::GameHandledExceptionInternal(response.Url, reason, "cdn", message);
  };
  // This text is reported if TryDeserialize() returns nothing and leaves `error` unchanged.
  std::string error = "no such record";
  const auto cdnResponse = serialization::TryDeserialize<CdnResponse>(response.Body(), &error);
  if (!cdnResponse) return reportError(ExceptionReason::parse_error, error);
  if (!cdnResponse->Success) return ReportServerErrors("cdn", cdnResponse->Errors, response.Url);
  if (!cdnResponse->Content) return reportError(ExceptionReason::no_data, "Content is null");
  // The deserializer turns a missing list into an empty one, so this check covers both cases.
  if (cdnResponse->Content->Api.empty()) return reportError(ExceptionReason::no_data, "Content.Api is null");
  _cdnAddresses = cdnResponse->Content->Api;
}

void CdnController::FinishRequest() {
  // Reset before the signals, so that a listener can call RequestCdn() again from its handler.
  _isRequesting = false;
  // Checks the list, not which callback ran: a response that arrives but has no usable content
  // raises CdnFailed too.
  if (IsCdnCorrect())
    CdnReceived.Invoke();
  else
    CdnFailed.Invoke();
}

}  // namespace events
