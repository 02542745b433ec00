#include "content/delivery/content_requests.h"

#include <algorithm>

#include "base/text_list.h"
#include "base/vdr/vdr_check.h"
#include "content/network/network.h"
#include "content/reports.h"
#include "core/device/application_utils.h"
#include "engine/engine.h"

namespace content {

struct ContentRequests::Fetched {
  std::string url;
  std::optional<WebRequestResponse> response;
};

namespace {
enum ProgressMark { Started = 1, CdnsKnown = 3, Answered = 6, Done = 100 };

void ReportProgress(const ContentRequests::Request& request, int progress) {
  if (request.handle) engine::Guard("VGAS.Progress", [&] { request.handle->SetProgress(progress); });
}

// Returns whether the server's response is final, so that repeating the request would be useless.
bool IsFinal(const WebRequestResponse& failed) {
  return failed.Code == 200 || failed.Code == 304 || failed.Code == 404;
}

bool IsPackageCached(const CacheController& cache, const std::string& id) {
  const auto file = cache.ProvideResourcePath(id);
  const auto cached = file ? base::OpenVdrFile(*file) : std::nullopt;
  return cached && base::ReadVdrFileHeader(*cached);
}

engine::Headers ContentHeaders(const IRequestsHeadersProvider& values) {
  engine::Headers headers{{"keep-alive", KeepAliveTerms},
                          {"connection", "keep-alive"},
                          {"x-vard-ram", values.RAM() > 0 ? std::to_string(values.RAM()) : ""},
                          {"x-vard-eaid", values.EAID()},
                          {"x-vard-euid", values.EUID()},
                          {"x-vard-platform", values.Platform()},
                          {"x-vard-app-version", values.AppVersion()},
                          {"x-vard-screen-resolution", values.ScreenResolution()},
                          {"x-vard-locale", values.Locale()},
                          {"x-vard-status", values.Status()},
                          {"user-agent", values.UserAgent()},
                          {"Content-Type", "application/json"}};
  std::erase_if(headers, [](const auto& header) { return header.second.empty(); });
  return headers;
}

void Deliver(ResourceReceiver& receiver, const ResourceBytes& resources) {
  if (resources.empty()) return;
  for (const auto& [id, bytes] : resources) {
    receiver.owed.erase(id);
    receiver.delivered[id] = bytes;
  }
  if (receiver.onSuccess) engine::Guard("VGAS.OnSuccess", [&] { receiver.onSuccess(receiver.delivered); });
}
}  // namespace

ContentRequests::ContentRequests(CoordController::Services services, int queueSize)
    : _services(services), _queueSize(queueSize) {
  _cdnsUpdated = _coord.OnCDNsUpdated.Subscribe([this] {
    for (std::size_t count = _waiting.size(); count > 0; --count) ServeNext();
  });
}

void ContentRequests::Start(Shared request) {
  ReportProgress(*request, Started);
  if (!request->isSilent) StopRetries(request->ids);
  if (!core::ApplicationUtils::IsInternetConnection()) return End(request, request->ids);
  if (!_coord.HasCDNs()) {
    Enqueue(request);
    return _coord.ResetRequestCoordCooldown();
  }
  ReportProgress(*request, CdnsKnown);
  HasFreeSlot() ? Send(request) : Enqueue(request);
}

// --- queue

void ContentRequests::Enqueue(const Shared& request) {
  _waiting.push_back(request);
  if (_services.link.Timeout <= 0) return;
  _tasks.CallAfter(static_cast<float>(_services.link.Timeout), [this, waiting = std::weak_ptr(request)] {
    const Shared late = waiting.lock();
    if (_waiting.remove(late) > 0) End(late, late->ids);
  });
}

void ContentRequests::ServeNext() {
  if (_waiting.empty() || !HasFreeSlot()) return;
  const auto first = std::ranges::max_element(_waiting, {}, &Request::priority);
  const Shared request = *first;
  _waiting.erase(first);
  request->isSilent = false;
  Send(request);
}

void ContentRequests::ReleaseSlot() {
  --_inProcess;
  ServeNext();
}

// --- requesting the list of changes

void ContentRequests::Send(const Shared& request) {
  ++_inProcess;
  core::Json::Object tags;
  for (const std::string& id : request->ids)
    tags.emplace_back(
        id, _services.cache.GetCachedResourceMeta(id).value_or(CachedResourceMeta()).ETag.value_or(""));
  const std::string body = core::Json(std::move(tags)).ToText();
  _services.web.Post(_services.link.Link + "content", {body.begin(), body.end()},
                     {.TimeOut = _services.link.Timeout, .Headers = ContentHeaders(_services.headers)},
                     [this, request](const WebRequestResponse& response) { OnAnswer(request, response); });
}

void ContentRequests::OnAnswer(const Shared& request, const WebRequestResponse& response) {
  const bool mayPass = !response.Success && !IsFinal(response);
  if (!response.Success && !mayPass) StopRetries(request->ids);
  std::string error;
  const auto entries = response.Success ? ContentEntry::ReadAll(response.GetText(), error) : std::nullopt;
  if (!entries) {
    if (!error.empty()) Vgas.Report(FailureReason::parse_error, base::Join(request->ids, ", "), error);
    End(request, mayPass ? request->ids : ResourceIds());
    return ReleaseSlot();
  }
  ReportProgress(*request, Answered);
  const bool isAllNew = entries->size() == request->ids.size();
  if (!isAllNew) {
    StopRetries(request->ids);
    for (const std::string& id : request->ids)
      if (std::ranges::count(*entries, id, &ContentEntry::resource_id) == 0)
        _services.cache.UpdateResourceExpirationSeconds(id, 0);
    ReportProgress(*request, Done);
  }
  _tasks.Start(FetchAll(request, *entries, isAllNew));
  if (!isAllNew) ReleaseSlot();
}

// --- downloads

engine::Routine ContentRequests::FetchAll(Shared request, std::vector<ContentEntry> entries, bool ownsSlot) {
  ResourceIds stored;
  ResourceIds toRetry;
  for (const ContentEntry& entry : entries) {
    Fetched fetched;
    co_await Fetch(request, entry.url, fetched);
    WebRequestResponse response = std::move(fetched.response).value_or(WebRequestResponse());
    const auto bytes = std::make_shared<const base::Bytes>(std::move(response.Bytes));
    bool isValid = response.Success;
    if (isValid) co_await Check(entry.resource_id, bytes, isValid);
    if (isValid) {
      stored.push_back(entry.resource_id);
      Store(*request, entry, bytes);
      continue;
    }
    Vgas.Report(
        FailureReason::download_error, fetched.url,
        response.ServerTimedOut ? "Server timedOut error on download file " : "Error on download file ");
    if (IsFinal(response))
      StopRetries(ResourceIds(1, entry.resource_id));
    else
      toRetry.push_back(entry.resource_id);
  }
  if (stored.size() == entries.size()) {
    StopRetries(stored);
    ReportProgress(*request, Done);
  }
  if (ownsSlot) ReleaseSlot();
  End(request, toRetry);
}

// Downloads a file. Tries the next CDN only if the previous one didn't start to respond in time.
engine::Routine ContentRequests::Fetch(Shared request, std::string path, Fetched& fetched) {
  fetched.url = path;
  const std::vector<std::string> cdns = _coord.CDNs();
  for (const std::string& cdn : cdns) {
    fetched.url = cdn + "/" + path;
    const auto answer = std::make_shared<std::optional<WebRequestResponse>>();
    const WebRequest download =
        _services.web.Get(fetched.url, WatchedOptions(_services.link),
                          [answer](WebRequestResponse response) { *answer = std::move(response); });
    while (!*answer) {
      ReportProgress(*request, static_cast<int>(download.DownloadProgress() * 100));
      co_await engine::NextFrame();
    }
    fetched.response = std::move(*answer);
    if (!fetched.response->ServerTimedOut) break;
  }
}

// Checks whether a download is damaged. The server doesn't send checksums, so a damaged file would stay in
// the cache as if it were up to date. Only packages contain their own checksums. If the cached version of a
// file is a package but the download isn't one, the download is considered damaged.
engine::Routine ContentRequests::Check(std::string id, SharedBytes download, bool& isValid) {
  if (!base::ReadVdrFileHeader(base::OpenVdrBytes(*download))) {
    isValid = !IsPackageCached(_services.cache, id);
    co_return;
  }
  const auto isDamaged = std::make_shared<std::optional<bool>>();
  _tasks.RunInBackground([download] { return base::IsDamagedVdr(base::OpenVdrBytes(*download)); },
                         [isDamaged](bool answer) { *isDamaged = answer; });
  while (!*isDamaged) co_await engine::NextFrame();
  isValid = !**isDamaged;
}

void ContentRequests::Store(Request& request, const ContentEntry& entry, const SharedBytes& bytes) {
  _services.cache.CacheResource(entry.resource_id, bytes,
                                {.ETag = entry.etag.empty() ? std::nullopt : std::optional(entry.etag),
                                 .ExpirationSeconds = std::max(entry.expiration_time, 0)});
  if (request.receiver.owed.contains(entry.resource_id))
    Deliver(request.receiver, {{entry.resource_id, request.receiver.needsBytes ? bytes : nullptr}});
}

// Ends a request. Resources that are still missing may have been cached in the meantime, for example by
// another request. These are delivered, and all others are reported as failed.
void ContentRequests::End(const Shared& request, const ResourceIds& toRetry) {
  const auto finish = [this, request, toRetry](const ResourceBytes& cached) {
    ResourceReceiver& receiver = request->receiver;
    Deliver(receiver, cached);
    if (!request->isSilent && !toRetry.empty()) StartRetries(*request, toRetry);
    request->hasEnded = true;
    ResourceIds failed = request->ids;
    std::erase_if(failed, [&](const std::string& id) { return !receiver.owed.contains(id); });
    if (!failed.empty() && receiver.onFailed)
      engine::Guard("VGAS.OnFailed", [&] { receiver.onFailed(failed); });
  };
  CacheController& cache = _services.cache;
  const ResourceIds owed(request->receiver.owed.begin(), request->receiver.owed.end());
  if (request->receiver.needsBytes)
    return cache.ProvideResourcesAsDictionary(owed, static_cast<float>(_services.link.Timeout), finish);
  ResourceBytes cached;
  for (const std::string& id : owed)
    if (cache.IsCachingResource(id) || cache.IsResourceCached(id)) cached[id];
  finish(cached);
}

// --- retries

void ContentRequests::StartRetries(const Request& failed, const ResourceIds& ids) {
  const ResourceReceiver& first = failed.receiver;
  Request pattern{.ids = ids, .priority = failed.priority, .isSilent = true};
  pattern.receiver = {.owed = first.owed,
                      .needsBytes = first.needsBytes,
                      .onSuccess = first.onRetrySuccess,
                      .onRetrySuccess = first.onRetrySuccess};
  std::erase_if(pattern.receiver.owed,
                [&](const std::string& id) { return std::ranges::count(ids, id) == 0; });
  StopRetries(ids);
  std::erase_if(_retries, [](const auto& retry) { return !retry.second.IsRunning(); });
  _retries[base::Join(ids, "_")] = _tasks.Start(Retry(std::move(pattern)));
}

void ContentRequests::StopRetries(const ResourceIds& ids) {
  if (const auto retry = _retries.extract(base::Join(ids, "_"))) retry.mapped().Stop();
}

engine::Routine ContentRequests::Retry(Request pattern) {
  const std::vector<int> delays = _services.link.RequestDelays;
  for (const int delay : delays) {
    co_await engine::Seconds(static_cast<float>(delay));
    const Shared attempt = std::make_shared<Request>(pattern);
    Start(attempt);
    while (!attempt->hasEnded) co_await engine::NextFrame();
    pattern.receiver.owed = attempt->receiver.owed;
  }
}

}  // namespace content
