/*
 * Sends each HTTP request in a coroutine of its own on the host component. Request() checks the
 * headers, starts the transfer and hands it to Run(), which watches its progress every frame,
 * builds the response and calls the callback. _routines maps the IDs of running requests to their
 * coroutines, so that Abort() can stop them. Subclasses can change how the body and the headers of
 * a failure are read.
 */
#include "content/network/web_request_provider.h"

#include <algorithm>

#include "base/gzip.h"
#include "base/text.h"
#include "content/network/header_validator.h"
#include "engine/engine.h"
#include "engine/scene/component.h"

namespace content {

// A running request. Only its coroutine owns it, so stopping the coroutine aborts the transfer.
struct RunningWebRequest {
  std::int64_t id;
  std::string url;
  std::unique_ptr<engine::WebRequest> webRequest;
};

static void SetCompressedBody(engine::WebRequest& webRequest, const base::Bytes& data) {
  webRequest.SetHeader("Content-Encoding", "gzip");
  webRequest.SetHeader("Accept-Encoding", "gzip, deflate");
  webRequest.SetBody(base::Compress(data));
}

float WebRequest::DownloadProgress() const {
  // The handle doesn't own the request, so it must lock it first. This fails as soon as the
  // request has ended.
  const auto request = _running.lock();
  return request ? request->webRequest->DownloadProgress() : 0;
}

float WebRequest::UploadProgress() const {
  const auto request = _running.lock();
  return request ? request->webRequest->UploadProgress() : 0;
}

std::string WebRequest::Url() const {
  const auto request = _running.lock();
  return request ? request->url : std::string();
}

std::string WebRequestResponse::GetText() const {
  return base::ReplaceInvalidUtf8(std::string(base::AsText(Bytes)));
}

EngineWebRequestProvider::EngineWebRequestProvider(engine::Component& host, bool useGzipCompression)
    : _host(host), _useGzipCompression(useGzipCompression) {}

EngineWebRequestProvider::~EngineWebRequestProvider() {
  // The coroutines run on the host, which may outlive this provider, and they use _routines and
  // virtual methods of the provider.
  AbortAll();
}

WebRequest EngineWebRequestProvider::Request(engine::Method method, std::string url, base::Bytes data,
                                             WebRequestOptions options, Callback callback) {
  const auto headers = HeaderValidator::ValidateHeaders(options.Headers, url, options.AbortOnIncorrectHeader);
  if (!headers || !_host) {
    const char* error = headers ? "The host of the requests is missing" : "Incorrect Headers";
    if (callback) callback({.Error = error});
    return {};
  }
  engine::Engine& engine = _host->engine();
  const std::int64_t currentTicks = engine.GetRuntime().clock->Now().Ticks();
  // Makes IDs unique and increasing even if the clock stands still or is set back: if the last ID
  // was 500 and the clock gives 500 or 480, the new ID is 501. An ID is also never 0, which marks
  // a refused request.
  _lastId = std::max(currentTicks, _lastId + 1);
  const auto request = std::make_shared<RunningWebRequest>(_lastId, url, engine.GetWeb().Make(method, url));

  engine::WebRequest& webRequest = *request->webRequest;
  for (const auto& [name, value] : *headers) webRequest.SetHeader(name, value);
  const bool mustCompress = !data.empty() && options.UseGzipCompression.value_or(_useGzipCompression);
  if (mustCompress)
    SetCompressedBody(webRequest, data);
  else
    webRequest.SetBody(std::move(data));
  webRequest.SetTimeout(options.TimeOut);
  webRequest.Start();

  // Other methods may spend a long time sending their body before any data comes back, which would
  // look like a lack of progress. Run() treats 0 as no limit.
  const bool hasProgressLimits = method == engine::Method::Get || method == engine::Method::Head;
  if (!hasProgressLimits) {
    options.FirstByteDownloadedTimeOutSeconds = 0;
    options.DownloadedBytesChangedTimeoutSeconds = 0;
  }
  _routines[request->id] = _host->Start(Run(request, std::move(options), std::move(callback)));
  // The handle gets a weak pointer. After this return, the coroutine's copy is what keeps the
  // request alive.
  return {request->id, request};
}

// Runs a request, and aborts it if it makes no progress. FirstByteDownloadedTimeOutSeconds limits the time
// until the first data arrives. DownloadedBytesChangedTimeoutSeconds limits each later pause.
engine::Routine EngineWebRequestProvider::Run(std::shared_ptr<RunningWebRequest> request,
                                              WebRequestOptions options, Callback callback) {
  const engine::Engine& engine = _host->engine();
  engine::WebRequest& webRequest = *request->webRequest;
  const float firstByteTimeout = options.FirstByteDownloadedTimeOutSeconds;
  const float progressTimeout = options.DownloadedBytesChangedTimeoutSeconds;
  bool awaitsFirstByte = firstByteTimeout > 0;
  double lastProgressTime = engine.Time();
  std::uint64_t lastReceivedBytes = 0;
  WebRequestResponse response;
  while (!webRequest.IsDone() && response.Error.empty()) {
    co_await engine::NextFrame();
    const float limit = awaitsFirstByte ? firstByteTimeout : progressTimeout;
    const bool isDue = limit > 0 && engine.Time() - lastProgressTime >= limit;
    // The first data ends the wait for the first byte at once. After that, the byte count is
    // compared only when a period has run out, and a new period starts if it has changed. With a
    // limit of 10 seconds, data that stops 1 second into a period is noticed at 10 seconds, and
    // the request is aborted at 20, after a pause of 19 seconds.
    if (webRequest.ReceivedBytes() != lastReceivedBytes && (awaitsFirstByte || isDue)) {
      awaitsFirstByte = false;
      lastReceivedBytes = webRequest.ReceivedBytes();
      lastProgressTime = engine.Time();
    } else if (isDue && awaitsFirstByte) {
      response.ServerTimedOut = true;
      response.Error = "Server connection timeout";
    } else if (isDue) {
      response.ClientTimedOut = true;
      response.Error = "Client connection timeout";
    }
  }
  // A transfer that finished in the same frame in which a limit ran out counts as finished, so its
  // real response replaces the timeout error.
  if (webRequest.IsDone()) response = MakeResponse(webRequest);
  response.WebRequest = {request->id, request};
  // Clean up before the callback, which may send new requests or destroy the provider. Members
  // must not be used after the callback. Because the entry is already gone, calling Abort() with
  // this ID has no effect there.
  _routines.erase(request->id);
  // Ends the transfer if a time limit was exceeded. `webRequest` refers to an object inside the
  // request, so it is invalid from here on.
  request.reset();
  if (callback) callback(std::move(response));
}

WebRequestResponse EngineWebRequestProvider::MakeResponse(engine::WebRequest& webRequest) {
  const engine::WebResponse& response = webRequest.Response();
  const bool isSuccess = response.IsSuccess();
  engine::Headers headersAndErrorCode = isSuccess ? response.headers : HandleRequestError(webRequest);
  base::Bytes decompressedBody = HandleRequest(webRequest);
  return {.Success = isSuccess,
          .Headers = std::move(headersAndErrorCode),
          .Bytes = std::move(decompressedBody),
          .ClientTimedOut = response.error == engine::RequestTimeoutError,
          .Code = response.status,
          .Error = response.error};
}

base::Bytes EngineWebRequestProvider::HandleRequest(engine::WebRequest& webRequest) {
  base::Bytes body = webRequest.TakeBody();
  if (GetHeaderValue(webRequest.Response().headers, "Content-Encoding") != "gzip") return body;
  auto decompressed = base::Decompress(body, engine::MaxBodySize);
  // If the body can't be decompressed, or nothing comes out, the caller gets the bytes as they
  // were received.
  if (decompressed && !decompressed->empty()) return *std::move(decompressed);
  return body;
}

engine::Headers EngineWebRequestProvider::HandleRequestError(const engine::WebRequest& webRequest) {
  engine::Headers headers = webRequest.Response().headers;
  headers["responseCode"] = std::to_string(webRequest.Response().status);
  return headers;
}

void EngineWebRequestProvider::Abort(std::int64_t requestId) {
  // Unknown IDs and requests that have already ended are ignored. The callback of a stopped
  // request isn't called.
  if (const auto request = _routines.extract(requestId)) request.mapped().Stop();
}

void EngineWebRequestProvider::AbortAll() {
  // Empties the map first, so that it doesn't change during the loop.
  for (const auto& [id, routine] : std::exchange(_routines, {})) routine.Stop();
}

}  // namespace content
