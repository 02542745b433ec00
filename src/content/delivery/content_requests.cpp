#include "content/delivery/content_requests.h"

#include <algorithm>

#include "base/text.h"
#include "content/network/http_values.h"
#include "content/reports.h"
#include "core/device/application_utils.h"
#include "engine/engine.h"

namespace content {

namespace {
enum ProgressStep { Started = 1, CdnsAvailable = 3, ResponseReceived = 6, Done = 100 };

void ReportProgress(const ContentRequests::Request& request, int progress) {
  if (request.handle) engine::RunSafely("VGAS.Progress", [&] { request.handle->SetProgress(progress); });
}

engine::Headers MakeHeaders(const IRequestsHeadersProvider& device) {
  engine::Headers headers{{"keep-alive", FormatKeepAlive()},
                          {"connection", "keep-alive"},
                          {"x-vard-ram", device.RAM() > 0 ? std::to_string(device.RAM()) : ""},
                          {"x-vard-eaid", device.EAID()},
                          {"x-vard-euid", device.EUID()},
                          {"x-vard-platform", device.Platform()},
                          {"x-vard-app-version", device.AppVersion()},
                          {"x-vard-screen-resolution", device.ScreenResolution()},
                          {"x-vard-locale", device.Locale()},
                          {"x-vard-status", device.Status()},
                          {"user-agent", device.UserAgent()},
                          {"Content-Type", "application/json"}};
  std::erase_if(headers, [](const auto& header) { return header.second.empty(); });
  return headers;
}

// Returns std::nullopt if the request has failed or the response contains no valid list.
std::optional<std::vector<ContentEntry>> ReadChangedResources(const WebRequestResponse& response,
                                                              const ResourceIds& requestedIds) {
  if (!response.Success) return std::nullopt;
  std::string parseError;
  auto changedResources = ContentEntry::ParseList(response.GetText(), parseError);
  if (!changedResources && !parseError.empty())
    ContentDeliveryErrors.Report(FailureReason::parse_error, base::Join(requestedIds, ", "), parseError);
  return changedResources;
}

// Creates a request that repeats `failedRequest`, but only for the resources in `ids`.
ContentRequests::Request MakeRetryRequest(const ContentRequests::Request& failedRequest,
                                          const ResourceIds& ids) {
  const ResourceReceiver& failedReceiver = failedRequest.receiver;
  ContentRequests::Request retryRequest{
      .ids = ids, .priority = failedRequest.priority, .state = ContentRequests::State::Retry};
  retryRequest.receiver = {.awaitedIds = failedReceiver.awaitedIds,
                           .needsBytes = failedReceiver.needsBytes,
                           .onSuccess = failedReceiver.onRetrySuccess,
                           .onRetrySuccess = failedReceiver.onRetrySuccess};
  std::erase_if(retryRequest.receiver.awaitedIds,
                [&](const std::string& id) { return std::ranges::count(ids, id) == 0; });
  return retryRequest;
}

// Returns the resources that are cached or being cached, with null instead of their bytes.
ResourceBytes FindCachedWithoutBytes(const CacheController& cache, const ResourceIds& ids) {
  ResourceBytes cached;
  for (const std::string& id : ids)
    if (cache.IsCachingResource(id) || cache.IsResourceCached(id)) cached.emplace(id, nullptr);
  return cached;
}

void Deliver(ResourceReceiver& receiver, const ResourceBytes& resources) {
  if (resources.empty()) return;
  for (const auto& [id, bytes] : resources) {
    receiver.awaitedIds.erase(id);
    receiver.delivered[id] = bytes;
  }
  if (receiver.onSuccess)
    engine::RunSafely("VGAS.OnSuccess", [&] { receiver.onSuccess(receiver.delivered); });
}
}  // namespace

ContentRequests::ContentRequests(CoordController::Services services, int maxRunningRequests)
    : _services(services), _maxRunningRequests(maxRunningRequests) {
  _cdnsUpdated = _cdnList.OnCDNsUpdated.Subscribe([this] {
    for (std::size_t count = _waitingRequests.size(); count > 0; --count) StartNextRequest();
  });
}

void ContentRequests::Start(RequestPointer request) {
  ReportProgress(*request, Started);
  if (request->state == State::New) StopRetries(request->ids);
  if (!core::ApplicationUtils::IsInternetConnection()) return EndAttempt(request, request->ids);
  if (!_cdnList.HasCDNs()) {
    EnqueueRequest(request);
    return _cdnList.ResetRequestCoordCooldown();
  }
  ReportProgress(*request, CdnsAvailable);
  if (HasFreeSlot())
    Send(request);
  else
    EnqueueRequest(request);
}

// --- queue

void ContentRequests::EnqueueRequest(const RequestPointer& request) {
  _waitingRequests.push_back(request);
  if (_services.link.Timeout <= 0) return;
  _tasks.CallAfter(static_cast<float>(_services.link.Timeout), [this, weakRequest = std::weak_ptr(request)] {
    const RequestPointer expiredRequest = weakRequest.lock();
    if (_waitingRequests.remove(expiredRequest) > 0) EndAttempt(expiredRequest, expiredRequest->ids);
  });
}

void ContentRequests::StartNextRequest() {
  if (_waitingRequests.empty() || !HasFreeSlot()) return;
  const auto highestPriority = std::ranges::max_element(_waitingRequests, {}, &Request::priority);
  const RequestPointer request = *highestPriority;
  _waitingRequests.erase(highestPriority);
  // Treat a retry that had to wait in the queue as a new request. If it fails again, the retry delays start
  // from the beginning.
  request->state = State::New;
  Send(request);
}

void ContentRequests::ReleaseSlot() {
  --_runningRequests;
  StartNextRequest();
}

// --- requesting the list of changes

void ContentRequests::Send(const RequestPointer& request) {
  ++_runningRequests;
  core::Json::Object etags;
  for (const std::string& id : request->ids) {
    const auto cachedMeta = _services.cache.GetCachedResourceMeta(id).value_or(CachedResourceMeta());
    etags.emplace_back(id, cachedMeta.ETag.value_or(""));
  }
  const std::string body = core::Json(std::move(etags)).ToText();
  _services.web.Post(_services.link.Link + "content", {body.begin(), body.end()},
                     {.TimeOut = _services.link.Timeout, .Headers = MakeHeaders(_services.headers)},
                     [this, request](const WebRequestResponse& response) { OnResponse(request, response); });
}

void ContentRequests::OnResponse(const RequestPointer& request, const WebRequestResponse& response) {
  const auto changedResources = ReadChangedResources(response, request->ids);
  if (!changedResources) return EndWithoutDownload(request, response);
  ReportProgress(*request, ResponseReceived);
  // If at least one resource is up to date, the request already counts as done. The next request can then
  // start while the changed resources are still being downloaded.
  const bool hasUnchangedResources = changedResources->size() != request->ids.size();
  if (hasUnchangedResources) {
    StopRetries(request->ids);
    KeepUnchangedResources(request->ids, *changedResources);
    ReportProgress(*request, Done);
  }
  const bool holdsSlotDuringDownload = !hasUnchangedResources;
  _tasks.Start(DownloadAll(request, *changedResources, holdsSlotDuringDownload));
  if (!holdsSlotDuringDownload) ReleaseSlot();
}

// Ends a request for which the server didn't send a valid list of changes.
void ContentRequests::EndWithoutDownload(const RequestPointer& request, const WebRequestResponse& response) {
  const bool isTemporaryError = !response.Success && !IsFinalResponse(response);
  const bool isFinalError = !response.Success && IsFinalResponse(response);
  if (isFinalError) StopRetries(request->ids);
  EndAttempt(request, isTemporaryError ? request->ids : ResourceIds());
  ReleaseSlot();
}

// Cached resources that the server didn't list as changed are up to date, so they no longer expire.
void ContentRequests::KeepUnchangedResources(const ResourceIds& requestedIds,
                                             const std::vector<ContentEntry>& changed) {
  constexpr int NeverExpires = 0;
  for (const std::string& id : requestedIds) {
    const bool hasChanged = std::ranges::count(changed, id, &ContentEntry::resource_id) > 0;
    if (!hasChanged) _services.cache.UpdateResourceExpirationSeconds(id, NeverExpires);
  }
}

// --- downloads

engine::Routine ContentRequests::DownloadAll(RequestPointer request, std::vector<ContentEntry> entries,
                                             bool holdsSlot) {
  const auto reportProgress = [request](int percent) { ReportProgress(*request, percent); };
  ResourceIds stored;
  ResourceIds idsToRetry;
  for (const ContentEntry& entry : entries) {
    FileDownloader::Result file;
    co_await _files.Download(entry, _cdnList.CDNs(), reportProgress, file);
    if (file.bytes) {
      stored.push_back(entry.resource_id);
      StoreDownload(*request, entry, file.bytes);
    } else if (file.canRetry) {
      idsToRetry.push_back(entry.resource_id);
    } else {
      StopRetries(ResourceIds(1, entry.resource_id));
    }
  }
  if (stored.size() == entries.size()) {
    StopRetries(stored);
    ReportProgress(*request, Done);
  }
  if (holdsSlot) ReleaseSlot();
  EndAttempt(request, idsToRetry);
}

void ContentRequests::StoreDownload(Request& request, const ContentEntry& entry, const SharedBytes& bytes) {
  _services.cache.CacheResource(entry.resource_id, bytes,
                                {.ETag = entry.etag.empty() ? std::nullopt : std::optional(entry.etag),
                                 .ExpirationSeconds = std::max(entry.expiration_time, 0)});
  if (request.receiver.awaitedIds.contains(entry.resource_id))
    Deliver(request.receiver, {{entry.resource_id, request.receiver.needsBytes ? bytes : nullptr}});
}

// Ends a request or one of its retries. Delivers the missing resources from the cache. Those that aren't
// cached are reported as failed, even if they will be retried.
void ContentRequests::EndAttempt(const RequestPointer& request, const ResourceIds& idsToRetry) {
  const auto deliverCachedAndEnd = [this, request, idsToRetry](const ResourceBytes& cached) {
    DeliverAndEnd(*request, cached, idsToRetry);
  };
  const ResourceIds awaitedIds(request->receiver.awaitedIds.begin(), request->receiver.awaitedIds.end());
  if (request->receiver.needsBytes)
    _services.cache.ProvideResourcesAsDictionary(awaitedIds, static_cast<float>(_services.link.Timeout),
                                                 deliverCachedAndEnd);
  else
    deliverCachedAndEnd(FindCachedWithoutBytes(_services.cache, awaitedIds));
}

void ContentRequests::DeliverAndEnd(Request& request, const ResourceBytes& cached,
                                    const ResourceIds& idsToRetry) {
  ResourceReceiver& receiver = request.receiver;
  Deliver(receiver, cached);
  if (request.state == State::New && !idsToRetry.empty()) StartRetries(request, idsToRetry);
  request.state = State::Ended;
  ResourceIds undeliveredIds;  // may include ids that will be retried
  for (const std::string& id : request.ids)
    if (receiver.awaitedIds.contains(id)) undeliveredIds.push_back(id);
  if (!undeliveredIds.empty() && receiver.onFailed)
    engine::RunSafely("VGAS.OnFailed", [&] { receiver.onFailed(undeliveredIds); });
}

// --- retries

void ContentRequests::StartRetries(const Request& failedRequest, const ResourceIds& ids) {
  Request retryRequest = MakeRetryRequest(failedRequest, ids);
  StopRetries(ids);
  std::erase_if(_retries, [](const auto& retry) { return !retry.second.IsRunning(); });
  _retries[base::Join(ids, "_")] = _tasks.Start(RetryAfterEachDelayUntilStopped(std::move(retryRequest)));
}

void ContentRequests::StopRetries(const ResourceIds& ids) {
  if (const auto retry = _retries.extract(base::Join(ids, "_"))) retry.mapped().Stop();
}

// Repeats a request after each of the delays. StopRetries() ends this early, e.g. after a successful
// download.
engine::Routine ContentRequests::RetryAfterEachDelayUntilStopped(Request retryRequest) {
  const std::vector<int> retryDelays = _services.link.RequestDelays;
  for (const int seconds : retryDelays) {
    co_await engine::Seconds(static_cast<float>(seconds));
    const RequestPointer attempt = std::make_shared<Request>(retryRequest);
    Start(attempt);
    while (attempt->state != State::Ended) co_await engine::NextFrame();
    retryRequest.receiver.awaitedIds = attempt->receiver.awaitedIds;
  }
}

}  // namespace content
