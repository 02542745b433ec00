#include "content/delivery/coord_controller.h"

#include "content/network/http_values.h"
#include "content/reports.h"
#include "core/device/application_utils.h"

namespace content {

namespace {
constexpr const char* CdnListName = "coord";
}

WebRequestOptions MakeOptionsWithTimeouts(const VGASServerLink& link) {
  return {.TimeOut = link.Timeout,
          .FirstByteDownloadedTimeOutSeconds = link.RequestStartedTimeOutSeconds,
          .DownloadedBytesChangedTimeoutSeconds = link.RequestDoesntProgressTimeOutSeconds};
}

CoordController::CoordController(Services services) : _services(services) {
  LoadCachedCdns();
  RequestCoordUntilGot();
}

void CoordController::LoadCachedCdns() {
  const auto cachedText = _services.cache.GetCoordsContent();
  if (!cachedText) return;
  std::string error;
  if (const auto cdnList = core::FromJson<CoordContentResponseModel>(*cachedText, &error)) {
    _cdns = cdnList->cdn;
    return;
  }
  ContentDeliveryErrors.Report(FailureReason::parse_error, CdnListName, error);
  _services.cache.ClearCoordsContent();
}

void CoordController::RequestCoordUntilGot() {
  if (_request) return;
  _cooldown.Stop();
  if (!core::ApplicationUtils::IsInternetConnection()) return RetryLater();
  WebRequestOptions options = MakeOptionsWithTimeouts(_services.link);
  options.Headers = {{"keep-alive", FormatKeepAlive()},
                     {"connection", "keep-alive"},
                     {"user-agent", _services.headers.UserAgent()}};
  const auto onResponse = [this](const WebRequestResponse& response) {
    _request = {};
    const bool hasNewCdns = UpdateCdns(response);
    if (hasNewCdns)
      OnCDNsUpdated.Invoke();
    else
      RetryLater();
  };
  const std::string cdnListUrl = _services.link.Link + CdnListName;
  _request = _services.web.Get(cdnListUrl, std::move(options), onResponse);
}

// Replaces the list of CDNs with the one in the response. Returns false if the response contains no CDNs.
bool CoordController::UpdateCdns(const WebRequestResponse& response) {
  if (!response.Success || response.Bytes.empty()) return false;
  std::string error = "there is no content";
  const auto parsedResponse = core::FromJson<CoordResponseModel>(response.GetText(), &error);
  if (!parsedResponse || !parsedResponse->content) {
    ContentDeliveryErrors.Report(FailureReason::parse_error, _services.link.Link + CdnListName, error);
    return false;
  }
  const CoordContentResponseModel& cdnList = *parsedResponse->content;
  _cdns = cdnList.cdn;
  _services.cache.CacheCoord(core::ToJson(cdnList));
  return HasCDNs();
}

void CoordController::RetryLater() {
  const std::vector<int>& delays = _services.link.RequestDelays;
  if (delays.empty()) return;
  const int seconds = delays[std::min(_cooldownIndex++, delays.size() - 1)];
  _cooldown = _tasks.CallAfter(static_cast<float>(seconds), [this] { RequestCoordUntilGot(); });
}

void CoordController::ResetRequestCoordCooldown() {
  _cooldownIndex = 0;
  RequestCoordUntilGot();
}

void CoordController::RefreshCDNs() {
  _cdns.clear();
  ResetRequestCoordCooldown();
}

}  // namespace content
