#include "features/seasons/content/backend_api.h"

#include "base/text.h"
#include "content/network/http_values.h"
#include "content/packages/fail_over.h"
#include "engine/device/device.h"
#include "engine/engine.h"
#include "features/seasons/content/download_failures.h"
#include "features/seasons/rules/live_ops_time.h"
#include "features/seasons/wire/json_forms.h"

namespace seasons {

using content::WebRequestResponse;
using BackendApi = LiveOpsSubControllerBackendApi;

namespace {
// Adds the header "etag: new" if `storedHash` is empty. Otherwise, adds nothing, so the server never receives
// the hash.
void AddEtagForFirstRequest(engine::Headers& headers, const std::string& storedHash) {
  if (storedHash.empty()) headers.emplace("etag", "new");
}

engine::Headers MakeKeepAliveHeaders(int timeoutSeconds) {
  return {{"keep-alive", content::FormatKeepAlive(timeoutSeconds)}};
}

// Parses the response into `body`, which stays empty if the response is empty or "null". If the response is
// invalid, calls `onError` and returns false.
template <class T>
bool ParseBody(const WebRequestResponse& response, std::optional<T>& body,
               const BackendApi::OnError& onError) {
  const std::string text = response.GetText();
  const bool isBodyEmpty = base::Trim(text).empty();
  if (isBodyEmpty) return true;
  std::string error;
  auto parsed = core::FromJson<std::optional<T>>(text, &error);
  if (!parsed) {
    const core::ExceptionFallbackData parseFailure(std::make_exception_ptr(std::runtime_error(error)));
    onError(parseFailure);
    return false;
  }
  body = *std::move(parsed);
  return true;
}

// Passes the list of CDNs in the response to `onComplete`. If there is none, calls `onError`.
void ReadCdnList(const WebRequestResponse& response, core::LocalTime sentTime,
                 const BackendApi::OnError& onError,
                 const BackendApi::OnComplete<std::vector<std::string>>& onComplete) {
  std::optional<CdnResponse> cdnResponse;
  if (!ParseBody(response, cdnResponse, onError)) return;
  const bool hasCdnList = cdnResponse && cdnResponse->content && cdnResponse->content->api;
  if (hasCdnList) return onComplete(cdnResponse->content->api, response.GetHeader("etag"));
  const int requestSeconds = LiveOpsTimeManager::GetTime1s(sentTime);
  onError(content::MakeMissingCdnListFailure(cdnResponse.value_or(CdnResponse{}).errors, requestSeconds));
}
}  // namespace

BackendApi::~LiveOpsSubControllerBackendApi() {
  for (const std::int64_t id : _runningRequestIds) _webRequestProvider.Abort(id);
}

bool BackendApi::IsInternetConnection() const {
  return _engine.GetDevice().reachability != engine::Reachability::None;
}

void BackendApi::SendRequest(const std::string& url, content::WebRequestOptions options,
                             content::IWebRequestProvider::Callback callback) {
  const auto requestId = std::make_shared<std::int64_t>();
  auto onResponse = [this, requestId, callback = std::move(callback)](WebRequestResponse response) {
    _runningRequestIds.erase(*requestId);
    callback(std::move(response));
  };
  *requestId = _webRequestProvider.Get(url, std::move(options), std::move(onResponse)).Id();
  const bool wasSent = *requestId != 0;
  if (wasSent) _runningRequestIds.insert(*requestId);
}

void BackendApi::RequestConfig(const std::string& url, const std::string& storedHash, OnError onError,
                               OnComplete<LiveOpsConfig> onComplete) {
  const engine::Device& device = _engine.GetDevice();
  engine::Headers headers{
      {"x-vard-eaid", std::to_string(_settings.AppId)},
      {"x-vard-version", _settings.AppVersion},
      {"x-vard-module-version", std::string(ModuleVersion)},
      {"x-vard-screen-resolution", base::Format("{0}x{1}", device.Width(), device.Height())}};
  AddEtagForFirstRequest(headers, storedHash);
  const auto onResponse = [=, sentTime = LiveOpsTimeManager::Now()](const WebRequestResponse& response) {
    if (response.Code == content::NotModifiedStatus) return onComplete(std::nullopt, storedHash);
    if (!response.Success) return onError(CreateServerFailure(url, response, sentTime));
    std::optional<LiveOpsConfig> config;
    if (ParseBody(response, config, onError)) onComplete(std::move(config), response.GetHeader("etag"));
  };
  SendRequest(url, {.TimeOut = _settings.RequestTimeoutConfigs, .Headers = std::move(headers)}, onResponse);
}

void BackendApi::RequestCdn(const std::string& storedHash, OnError onError,
                            OnComplete<std::vector<std::string>> onComplete) {
  engine::Headers headers = MakeKeepAliveHeaders(_settings.RequestTimeoutConfigs);
  AddEtagForFirstRequest(headers, storedHash);
  const std::string url = _settings.CdnUrl;
  const auto onResponse = [=, sentTime = LiveOpsTimeManager::Now()](const WebRequestResponse& response) {
    if (response.Code == content::NotModifiedStatus) return onComplete(std::nullopt, storedHash);
    if (!response.Success) return onError(CreateServerFailure(url, response, sentTime));
    ReadCdnList(response, sentTime, onError, onComplete);
  };
  SendRequest(url, {.TimeOut = _settings.RequestTimeoutConfigs, .Headers = std::move(headers)}, onResponse);
}

void BackendApi::RequestResource(const std::string& url, content::IWebRequestProvider::Callback callback) {
  SendRequest(url,
              {.TimeOut = _settings.RequestTimeoutContent,
               .Headers = MakeKeepAliveHeaders(_settings.RequestTimeoutContent)},
              std::move(callback));
}

}  // namespace seasons
