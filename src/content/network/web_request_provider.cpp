#include "content/network/web_request_provider.h"

#include <algorithm>

#include "base/gzip.h"
#include "base/text.h"
#include "content/network/header_validator.h"
#include "engine/engine.h"
#include "engine/scene/component.h"

namespace content {

// A running request. It is owned by its routine, so stopping the routine aborts the transfer.
struct RunningWebRequest {
  std::int64_t id;
  std::string url;
  std::unique_ptr<engine::WebRequest> transfer;
};

float WebRequest::DownloadProgress() const {
  const auto running = _running.lock();
  return running ? running->transfer->DownloadProgress() : 0;
}

float WebRequest::UploadProgress() const {
  const auto running = _running.lock();
  return running ? running->transfer->UploadProgress() : 0;
}

std::string WebRequest::Url() const {
  const auto running = _running.lock();
  return running ? running->url : std::string();
}

std::string WebRequestResponse::GetText() const {
  return base::ReplaceInvalidUtf8(std::string(base::AsText(Bytes)));
}

EngineWebRequestProvider::EngineWebRequestProvider(engine::Component& host, bool useGzipCompression)
    : _host(host), _useGzipCompression(useGzipCompression) {}

EngineWebRequestProvider::~EngineWebRequestProvider() {
  AbortAll();
}

WebRequest EngineWebRequestProvider::Request(engine::Method method, std::string url, base::Bytes data,
                                             WebRequestOptions options, Callback callback) {
  const auto headers = HeaderValidator::ValidateHeaders(options.Headers, url, options.AbortOnIncorrectHeader);
  if (!headers || !_host) {
    if (callback) callback({.Error = headers ? "The host of the requests is missing" : "Incorrect Headers"});
    return {};
  }
  engine::Engine& engine = _host->engine();
  _lastId = std::max(engine.GetRuntime().clock->Now().Ticks(), _lastId + 1);
  const auto request = std::make_shared<RunningWebRequest>(_lastId, url, engine.GetWeb().Make(method, url));

  engine::WebRequest& transfer = *request->transfer;
  for (const auto& [name, value] : *headers) transfer.SetHeader(name, value);
  if (!data.empty() && options.UseGzipCompression.value_or(_useGzipCompression)) {
    data = base::Compress(data);
    transfer.SetHeader("Content-Encoding", "gzip");
    transfer.SetHeader("Accept-Encoding", "gzip, deflate");
  }
  transfer.SetBody(std::move(data));
  transfer.SetTimeout(options.TimeOut);
  transfer.Start();

  if (method != engine::Method::Get && method != engine::Method::Head)
    options.FirstByteDownloadedTimeOutSeconds = options.DownloadedBytesChangedTimeoutSeconds = 0;
  _routines[request->id] = _host->Start(Run(request, std::move(options), std::move(callback)));
  return {request->id, request};
}

// Runs a request, and ends it if it makes no progress. The first data must arrive within
// FirstByteDownloadedTimeOutSeconds. From then on, more data must arrive in each period of
// DownloadedBytesChangedTimeoutSeconds.
engine::Routine EngineWebRequestProvider::Run(std::shared_ptr<RunningWebRequest> request,
                                              WebRequestOptions options, Callback callback) {
  const engine::Engine& engine = _host->engine();
  engine::WebRequest& transfer = *request->transfer;
  const float firstByte = options.FirstByteDownloadedTimeOutSeconds;
  const float period = options.DownloadedBytesChangedTimeoutSeconds;
  bool awaitsFirstByte = firstByte > 0;
  double since = engine.Time();
  std::uint64_t noted = 0;
  WebRequestResponse response;
  while (!transfer.IsDone() && response.Error.empty()) {
    co_await engine::NextFrame();
    const float limit = awaitsFirstByte ? firstByte : period;
    const bool isDue = limit > 0 && engine.Time() - since >= limit;
    if (transfer.ReceivedBytes() != noted && (awaitsFirstByte || isDue)) {
      awaitsFirstByte = false;
      noted = transfer.ReceivedBytes();
      since = engine.Time();
    } else if (isDue) {
      (awaitsFirstByte ? response.ServerTimedOut : response.ClientTimedOut) = true;
      response.Error = awaitsFirstByte ? "Server connection timeout" : "Client connection timeout";
    }
  }
  if (transfer.IsDone()) response = ResponseOf(transfer);
  response.WebRequest = {request->id, request};
  _routines.erase(request->id);
  request.reset();
  if (callback) callback(std::move(response));
}

WebRequestResponse EngineWebRequestProvider::ResponseOf(engine::WebRequest& transfer) {
  const engine::WebResponse& answer = transfer.Response();
  return {.Success = answer.IsSuccess(),
          .Headers = answer.IsSuccess() ? answer.headers : HandleRequestError(transfer),
          .Bytes = HandleRequest(transfer),
          .ClientTimedOut = answer.error == engine::RequestTimeoutError,
          .Code = answer.status,
          .Error = answer.error};
}

base::Bytes EngineWebRequestProvider::HandleRequest(engine::WebRequest& transfer) {
  base::Bytes body = transfer.TakeBody();
  if (GetHeaderValue(transfer.Response().headers, "Content-Encoding") != "gzip") return body;
  auto unpacked = base::Decompress(body, engine::MaxBodySize);
  if (unpacked && !unpacked->empty()) return *std::move(unpacked);
  return body;
}

engine::Headers EngineWebRequestProvider::HandleRequestError(const engine::WebRequest& transfer) {
  engine::Headers headers = transfer.Response().headers;
  headers["responseCode"] = std::to_string(transfer.Response().status);
  return headers;
}

void EngineWebRequestProvider::Abort(std::int64_t requestId) {
  if (const auto request = _routines.extract(requestId)) request.mapped().Stop();
}

void EngineWebRequestProvider::AbortAll() {
  for (const auto& [id, routine] : std::exchange(_routines, {})) routine.Stop();
}

}  // namespace content
