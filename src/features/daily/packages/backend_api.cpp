/*
 * Builds the GET requests for the CDN list, the month list and the server date, and turns the
 * responses into callbacks. Each of these three goes through SendRequest(), which keeps the
 * request in `_requests` while it runs, removes it when it finishes, and then calls the handler
 * that the Request method supplied. The handler deals with an unchanged list and with failures
 * first, then parses and validates the body. Unreadable bodies and invalid months are also
 * reported to analytics. RequestResource() bypasses this path and hands the running request to its
 * caller.
 */
#include "features/daily/packages/backend_api.h"

#include "base/number_text.h"
#include "base/text.h"
#include "content/network/http_values.h"
#include "content/packages/fail_over.h"
#include "engine/device/device.h"
#include "engine/engine.h"
#include "features/daily/rules/time_manager.h"
#include "platform/services/vard_ab_controller.h"

namespace daily {

namespace {

// The server sends a list's hash in this response header. AddKnownHash() sends it back in
// If-None-Match, so that the server can answer that nothing changed.
constexpr const char* HashHeader = "x-vard-etag";
constexpr const char* ParseErrorName = "JsonException";

// An empty hash adds no header, which makes the request unconditional: there is no earlier list
// that the server could compare with.
engine::Headers AddKnownHash(engine::Headers headers, const std::string& hash) {
  if (!hash.empty()) headers["If-None-Match"] = hash;
  return headers;
}

void ReportContentError(ErrorCode code, std::string_view context) {
  DailyChallengeAnalytics::DailyChallengeError(code, context, ErrorType::dc_content);
}

// Parses a response. If it is invalid, reports `code` to analytics, calls `onError` and returns std::nullopt.
template <class T>
std::optional<T> ParseResponse(const engine::WebResponse& response, ErrorCode code,
                               const DailyChallengeBackendApi::OnError& onError) {
  // `text` is only a view of the response body, so it is copied into a string before it goes into
  // the report.
  const std::string_view text = base::AsText(response.body);
  std::string error;
  if (auto value = core::FromJson<T>(text, &error)) return value;
  ReportContentError(code, std::string(ParseErrorName) + "::" + std::string(text));
  onError(std::make_shared<core::ExceptionFallbackData>(std::make_exception_ptr(std::runtime_error(error))));
  return {};
}

// Returns the first error in a month key such as "5_2024", or std::nullopt if the key is valid.
std::optional<std::string> FindMonthKeyError(const std::string& key) {
  // Each check relies on the one before it: the parts may be indexed only once there are exactly
  // two. For example, "5_2024" passes, "5_2024_1" returns "date=5_2024_1", "13_2024" returns
  // "month=13" and "5_10000" returns "year=10000".
  const auto parts = base::Split(key, '_');
  if (parts.size() != 2) return "date=" + key;
  const auto month = base::ParseNumber<std::uint8_t>(parts[0]);
  if (!month) return "dateParts[0]=" + parts[0];
  if (*month < 1 || *month > 12) return "month=" + std::to_string(*month);
  const auto year = base::ParseNumber<std::uint16_t>(parts[1]);
  if (!year) return "dateParts[1]=" + parts[1];
  if (*year > 9999) return "year=" + std::to_string(*year);
  return {};
}

void AddTestGroupsIfKnown(engine::Headers& headers, const platform::IVardAbController& testGroups) {
  try {
    // The group names are read before emplace() runs, so if reading them throws, `headers` stays
    // as it was.
    headers.emplace("x-vard-ab", base::Join(testGroups.ActualGroups(), ","));
  } catch (const std::exception&) {
    // If the names of the A/B test groups can't be read, send the request without them.
  }
}

Failure MakeMissingCdnListFailure(const CdnResponse& response, base::DateTime sentTime) {
  const int secondsPassed = DailyChallengeTimeManager::GetTime1s(sentTime);
  return std::make_shared<core::ServerFallbackData>(
      content::MakeMissingCdnListFailure(response.errors, secondsPassed));
}

}  // namespace

std::string GetResponseError(const engine::WebResponse& response) {
  if (response.IsSuccess()) return {};
  return response.status == 0 ? "timeout" : std::to_string(response.status);
}

Failure MakeServerFailure(const std::string& url, const engine::WebResponse& response, int seconds) {
  return std::make_shared<core::ServerFallbackData>(url, response.status, response.error, seconds);
}

// Only builds the request. The caller has to start it, which gives SendRequest() the chance to set
// `Done` first. The user agent is set last, after the caller's headers.
std::unique_ptr<engine::WebRequest> DailyChallengeBackendApi::MakeRequest(const std::string& url,
                                                                          const engine::Headers& headers,
                                                                          int timeoutSeconds) const {
  auto request = _services.Engine.GetWeb().Make(engine::Method::Get, url);
  for (const auto& [name, value] : headers) request->SetHeader(name, value);
  request->SetHeader("user-agent", _services.Application.UserAgent());
  request->SetTimeout(timeoutSeconds);
  return request;
}

// Sends a request and passes the response to `onResponse`, with a null failure if the request succeeded.
void DailyChallengeBackendApi::SendRequest(
    std::string_view path, const engine::Headers& headers, int timeoutSeconds,
    std::function<void(const engine::WebResponse&, Failure)> onResponse) {
  const std::string url = content::JoinAddress(_services.Settings.Url, path);
  // The request is stored before it starts, because the list owns it while it runs. Iterators of a
  // std::list stay valid when other elements are added or removed, so the callback can keep
  // `position` even if other requests finish first.
  const auto position = _requests.insert(_requests.end(), MakeRequest(url, headers, timeoutSeconds));
  engine::WebRequest& request = **position;
  request.Done = [this, position, url, sentTime = DailyChallengeTimeManager::Now(),
                  onResponse = std::move(onResponse)](const engine::WebResponse& response) {
    // Taking the request off the list first lets `onResponse` send new requests or call Dispose()
    // without destroying the callback that is running.
    RemoveFinishedRequest(position);
    Failure failure;
    if (!response.IsSuccess())
      failure = MakeServerFailure(url, response, DailyChallengeTimeManager::GetTime1s(sentTime));
    onResponse(response, failure);
  };
  request.Start();
}

// Destroys the request later, because it owns the callback that is still running.
void DailyChallengeBackendApi::RemoveFinishedRequest(RequestList::iterator position) {
  // The lambda does nothing when called; it exists to own the request, which is destroyed together
  // with the last copy of the lambda. A shared_ptr is used because a lambda that holds a
  // unique_ptr can't be copied.
  const auto destroyWithThisAction = [request = std::shared_ptr(std::move(*position))] {};
  _services.Engine.Post(destroyWithThisAction);
  // The list element is already null here, so erasing it doesn't destroy the request.
  _requests.erase(position);
}

// Calls exactly one of the two callbacks for a response. `onError` receives request failures,
// unreadable bodies and responses without an address list; `onComplete` receives either a new list
// with its hash, or std::nullopt with the old hash.
void DailyChallengeBackendApi::RequestCdn(const std::string& hash, OnError onError,
                                          OnListReceived<std::string> onComplete) {
  const int timeoutSeconds = _services.Settings.RequestTimeoutConfigs;
  // Everything is captured by value, because the response arrives after this function has
  // returned. `sentTime` is taken here as well, since SendRequest() doesn't pass its own start
  // time to the handler.
  const auto onResponse = [=, sentTime = DailyChallengeTimeManager::Now()](
                              const engine::WebResponse& response, Failure failure) {
    // This has to come before the failure check, so that an unchanged list never ends up in
    // `onError`, even if the response doesn't count as a success.
    if (response.status == content::NotModifiedStatus) return onComplete(std::nullopt, hash);
    if (failure) return onError(failure);
    const auto cdnResponse = ParseResponse<CdnResponse>(response, ErrorCode::CantParseCdn, onError);
    // ParseResponse() has already called `onError`, so calling it again here would report the same
    // failure twice.
    if (!cdnResponse) return;
    const auto& cdnAddresses = cdnResponse->content.cdn;
    if (cdnAddresses) return onComplete(cdnAddresses, GetHeaderValue(response.headers, HashHeader));
    // The body was valid JSON but had no address list. ParseResponse() doesn't notice this, so it
    // is reported here with its own error code.
    ReportContentError(ErrorCode::EmptyCdnList, base::AsText(response.body));
    onError(MakeMissingCdnListFailure(*cdnResponse, sentTime));
  };
  constexpr std::string_view CdnListPath = "api/v1/coord";
  const engine::Headers headers{{"keep-alive", content::FormatKeepAlive(timeoutSeconds)}};
  SendRequest(CdnListPath, AddKnownHash(headers, hash), timeoutSeconds, onResponse);
}

// The month range and the device details travel as headers, so the path is the same for each
// range. A screen of 1080 by 2400 is sent as "1080x2400".
engine::Headers DailyChallengeBackendApi::ContentHeaders(const std::string& firstMonth,
                                                         const std::string& lastMonth) const {
  const engine::Device& device = _services.Engine.GetDevice();
  engine::Headers headers{
      {"x-vard-from", firstMonth},
      {"x-vard-to", lastMonth},
      {"x-vard-status", "published"},
      {"x-vard-platform", "android"},
      {"x-vard-ram", std::to_string(device.memoryMegabytes)},
      {"x-vard-eaid", std::to_string(_services.Settings.AppId)},
      {"x-vard-euid", _services.Application.Euid()},
      {"x-vard-app-version", _services.Application.Version()},
      {"x-vard-module-version", std::string(PackageVersion)},
      {"x-vard-screen-resolution", base::Format("{0}x{1}", device.Width(), device.Height())}};
  AddTestGroupsIfKnown(headers, _services.TestGroups);
  return headers;
}

void DailyChallengeBackendApi::RequestContent(const std::string& hash, const std::string& firstMonth,
                                              const std::string& lastMonth, OnError onError,
                                              OnListReceived<DailyChallengeContent> onComplete) {
  const auto onResponse = [=, this](const engine::WebResponse& response, Failure failure) {
    // This comes before the early returns, so that analytics receives the end of the download for
    // unchanged and failed responses too.
    DailyChallengeAnalytics::DailyChallengeDownloadCatalogFinished(firstMonth, lastMonth,
                                                                   GetResponseError(response));
    if (response.status == content::NotModifiedStatus) return onComplete(std::nullopt, hash);
    if (failure) return onError(failure);
    // The elements are optional so that a null in the array skips one month instead of making the
    // whole response unreadable.
    const auto months = ParseResponse<std::vector<std::optional<DailyChallengeContent>>>(
        response, ErrorCode::CantParseContent, onError);
    if (!months) return;
    // If no month is valid, the result is an empty list and not std::nullopt, which would mean
    // that the list hasn't changed. For example, a response with null, "13_2024" and a valid
    // "5_2024" gives a list with only "5_2024".
    std::vector<DailyChallengeContent> validMonths;
    for (const auto& month : *months)
      if (month && ValidateContent(*month)) validMonths.push_back(*month);
    onComplete(std::move(validMonths), GetHeaderValue(response.headers, HashHeader));
  };
  SendRequest("api/v1/dc-content", AddKnownHash(ContentHeaders(firstMonth, lastMonth), hash),
              _services.Settings.RequestTimeoutContent, onResponse);
}

// Stops at the first error that makes the month unusable. A month "13_2024" is reported as
// "month=13", and its other fields aren't looked at.
bool DailyChallengeBackendApi::ValidateContent(const DailyChallengeContent& month) const {
  const auto reject = [](std::string_view error) {
    ReportContentError(ErrorCode::ContentIsNotValid, error);
    return false;
  };
  if (const auto error = FindMonthKeyError(month.date)) return reject(*error);
  const bool hasCup = month.award_id != 0;  // a month without a cup can be played
  // This is reported but doesn't reject the month. A month with award_id 0 and otherwise valid
  // fields causes one report and still returns true.
  if (!hasCup) ReportContentError(ErrorCode::ContentIsNotValid, "award_id=0");
  if (month.updated_at.empty()) return reject("updated_at=");
  // With UseLocalVdr set, the month's package isn't needed from the server, so an empty dc_path is
  // accepted.
  const bool needsPackage = !_services.Settings.UseLocalVdr;
  if (needsPackage && month.dc_path.empty()) return reject("dc_path=");
  return true;
}

// Uses the same limits as FindMonthKeyError(): months 1 to 12 and years up to 9999.
bool DailyChallengeBackendApi::VerifyServerTimeValid(ServerTime time) {
  return time.month >= 1 && time.month <= 12 && time.year <= 9999;
}

// Calls `onComplete` with std::nullopt for a failed request, an empty body, unreadable JSON and a
// date out of range, so the caller can't tell these apart. Of the four, only unreadable JSON is
// reported to analytics here.
void DailyChallengeBackendApi::RequestServerTime(std::function<void(std::optional<ServerTime>)> onComplete) {
  const auto onResponse = [=](const engine::WebResponse& response, Failure failure) {
    const std::string_view text = base::AsText(response.body);
    if (failure || text.empty()) return onComplete({});
    const auto time = core::FromJson<ServerTime>(text);
    if (!time) ReportContentError(ErrorCode::CantParseServerTime, std::string(text) + "::" + ParseErrorName);
    onComplete(time && VerifyServerTimeValid(*time) ? time : std::nullopt);
  };
  SendRequest("api/v1/current-date", {}, _services.Settings.RequestServerTimeTimeout, onResponse);
}

// Expects a complete address, because `url` isn't joined with Settings.Url. The request isn't
// added to `_requests`, so the caller owns it and Dispose() doesn't affect it.
std::unique_ptr<engine::WebRequest> DailyChallengeBackendApi::RequestResource(const std::string& url) const {
  const int timeoutSeconds = _services.Settings.RequestTimeoutContent;
  auto request = MakeRequest(url, {{"keep-alive", content::FormatKeepAlive(timeoutSeconds)}}, timeoutSeconds);
  request->Start();
  return request;
}

}  // namespace daily
