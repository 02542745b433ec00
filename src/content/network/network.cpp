/*
 * Runs HTTP requests in a limited number of slots. A submitted request takes a free slot or waits
 * in a queue sorted by priority. EUpdate counts down the time limits, handles finished attempts,
 * fills the free slots and then passes failed requests to StartOrWait again. One Request object
 * lives through all attempts and keeps the remaining time, while its web request and download
 * handler are replaced for each attempt. Callbacks can run in the middle of an update, so the
 * order of its steps matters.
 */
#include "content/network/network.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "content/network/http_values.h"
#include "engine/engine.h"
#include "engine/web/transfer.h"

namespace content {

namespace {
using Reason = ENetworkRequestFailedReason;

// Counts the repeats, not the first attempt. `attempts` is 1 after the first one, so the fifth
// failure still leads to a repeat and the sixth is final.
constexpr int RetryAttempts = 5;
constexpr std::array ResponseCodesWithoutRetries{400, 406, 422};

void SetRequestHeaders(engine::WebRequest& webRequest, const engine::Headers& headers) {
  for (const auto& [name, value] : headers) {
    if (name.empty()) continue;
    if (const auto error = webRequest.SetHeader(name, value))
      base::LogError("ENetwork", name + ": " + *error);
  }
  // The defaults are added only if the caller hasn't chosen a connection type. A request with
  // "close" therefore gets no keep-alive header.
  const std::string requestedConnection = GetHeaderValue(webRequest.GetHeaders(), "connection");
  const bool keepsConnection = requestedConnection.empty() || requestedConnection == "keep-alive";
  if (requestedConnection.empty()) webRequest.SetHeader("connection", "keep-alive");
  if (keepsConnection) webRequest.SetHeader("keep-alive", FormatKeepAlive());
}
}  // namespace

ENetworkDownloadHandlerProviders::Provider ENetworkDownloadHandlerProviders::BufferHandlerProvider() {
  return [] { return std::make_shared<DownloadHandler>(); };
}

ENetworkDownloadHandlerProviders::Provider ENetworkDownloadHandlerProviders::FileHandlerProvider(
    base::Path path) {
  return [path = std::move(path)] { return std::make_shared<DownloadHandler>(DownloadHandler{path}); };
}

std::span<const std::uint8_t> ENetworkRequestSucceedResult::Body() const {
  return DownloadHandler ? std::span<const std::uint8_t>(DownloadHandler->Data)
                         : std::span<const std::uint8_t>();
}

struct ENetwork::Request {
  Id id;
  engine::Method method;
  const ENetworkRequestModel model;
  int attempts = 0;
  std::unique_ptr<engine::WebRequest> webRequest;
  std::shared_ptr<DownloadHandler> handler;
  std::optional<float> secondsLeft;  // for all attempts together; std::nullopt if there is no limit
  float attemptSeconds = 0;
  bool isAborted = false;

  bool HasTimedOut() const { return secondsLeft && *secondsLeft < 0; }
  void Fail(Reason reason, std::int64_t code = -1) const {
    if (model.OnFailed)
      engine::RunSafely("ENetwork.OnFailed", [&] { model.OnFailed({reason, code, model.Url}); });
  }
  // `body` is null if the response body is discarded.
  void Succeed(engine::WebRequest& finishedRequest, const std::shared_ptr<DownloadHandler>& body) const {
    if (body) body->Data = finishedRequest.TakeBody();
    const engine::WebResponse& response = finishedRequest.Response();
    const ENetworkRequestSucceedResult result{.Url = model.Url,
                                              .ResponseHeaders = response.headers,
                                              .ResponseCode = response.status,
                                              .RetriesDone = attempts - 1,
                                              .LastAttemptSeconds = attemptSeconds,
                                              .DownloadHandler = body};
    if (model.OnSuccess) engine::RunSafely("ENetwork.OnSuccess", [&] { model.OnSuccess(result); });
    // Dispose also empties the data for anyone who has kept the shared pointer. A caller that
    // needs the body after the callback must copy it or submit the model with this flag off.
    if (body && model.DisposeDownloadHandlerAfterSuccess) body->Dispose();
  }
};

ENetwork::ENetwork(engine::Engine& engine, std::uint8_t concurrentRequests)
    : _engine(engine), _maxRunningRequests(concurrentRequests), _update(core::EUpdater::Add(*this)) {}

bool ENetwork::HasInternet() const {
  return _engine.GetDevice().reachability != engine::Reachability::None;
}

// Ids start at 1, so 0 can't belong to a submitted request. If the device is offline, OnFailed
// runs before this function returns.
ENetwork::Id ENetwork::Submit(engine::Method method, ENetworkRequestModel model) {
  constexpr Id NoId = 0;
  const auto request = std::make_shared<Request>(NoId, method, std::move(model));
  if (request->model.InternetCheck && !HasInternet()) {
    request->Fail(Reason::NoInternet);
    return NoId;
  }
  request->id = ++_lastId;
  StartOrWait(request);
  return request->id;
}

void ENetwork::StartOrWait(RequestPointer request) {
  if (_runningRequests.size() < _maxRunningRequests) return StartAttempt(std::move(request));
  // The request is inserted before the first one whose priority isn't higher. With priorities 5,
  // 3, 3 and 1 in the queue, a new 3 goes directly behind the 5. A repeated request takes the same
  // path, so it also goes ahead of its equals.
  const auto position = std::ranges::find_if(_waitingRequests, [&](const auto& waitingRequest) {
    return waitingRequest->model.Priority <= request->model.Priority;
  });
  _waitingRequests.insert(position, std::move(request));
}

void ENetwork::StartAttempt(RequestPointer request) {
  const ENetworkRequestModel& model = request->model;
  const bool isFirstAttempt = request->attempts == 0;
  // Set only once, so later attempts continue with the time that is left.
  if (isFirstAttempt && model.TimeOutSeconds > 0) request->secondsLeft = model.TimeOutSeconds;
  ++request->attempts;
  request->attemptSeconds = 0;
  request->handler = model.DownloadHandlerProvider ? model.DownloadHandlerProvider() : nullptr;
  request->webRequest = _engine.GetWeb().Make(request->method, model.Url);

  engine::WebRequest& webRequest = *request->webRequest;
  webRequest.SetBody(model.Data);
  SetRequestHeaders(webRequest, model.Headers);
  // Rounded up, because a cast alone would turn a limit of 0.5 seconds into 0. Each attempt gets
  // the full limit here, and CheckRunningRequest enforces the total.
  webRequest.SetTimeout(static_cast<int>(std::ceil(model.TimeOutSeconds)));
  if (request->handler) webRequest.ReceiveToFile(request->handler->File);
  if (model.AllowsLocalFile) webRequest.AllowLocalFile();
  if (model.SizeLimit) webRequest.SetSizeLimit(*model.SizeLimit);
  webRequest.Start();
  _runningRequests.emplace(request->id, request);
}

void ENetwork::StartWaitingRequests() {
  while (!_waitingRequests.empty() && _runningRequests.size() < _maxRunningRequests) {
    RequestPointer next = std::move(_waitingRequests.front());
    _waitingRequests.pop_front();
    StartAttempt(std::move(next));
  }
}

// An aborted request gets no callback, and an unknown id has no effect. The flag is needed because
// EUpdate may still hold a pointer to the request when a callback aborts it.
void ENetwork::Abort(Id id) {
  std::erase_if(_waitingRequests, [id](const auto& request) { return request->id == id; });
  const auto running = _runningRequests.find(id);
  if (running == _runningRequests.end()) return;
  running->second->isAborted = true;
  running->second->webRequest.reset();
  _runningRequests.erase(running);
  StartWaitingRequests();
}

// Callbacks may submit and abort requests, so the loops that call them use copies of the lists. Waiting
// requests start before failed ones are repeated.
void ENetwork::EUpdate() {
  if (_runningRequests.empty() && _waitingRequests.empty()) return;
  CheckWaitingRequests();
  std::vector<std::pair<RequestPointer, Outcome>> endedRequests;
  for (const auto& [id, request] : std::map(_runningRequests))
    if (const Outcome outcome = CheckRunningRequest(*request); outcome != Outcome::Running)
      endedRequests.emplace_back(request, outcome);
  // Ended requests stay in the map until their callbacks have run, so that Abort can still find
  // and mark one that is due to be repeated.
  for (const auto& [request, outcome] : endedRequests) _runningRequests.erase(request->id);
  StartWaitingRequests();
  for (const auto& [request, outcome] : endedRequests)
    if (outcome == Outcome::Retry && !request->isAborted) StartOrWait(request);
}

void ENetwork::CheckWaitingRequests() {
  for (const RequestPointer& request : std::vector(_waitingRequests.begin(), _waitingRequests.end())) {
    if (request->secondsLeft) *request->secondsLeft -= _engine.DeltaTime();
    // An earlier callback in this loop may have aborted this request or caused it to start. It is
    // then no longer in the queue, and no timeout is reported here.
    if (request->HasTimedOut() && std::erase(_waitingRequests, request) > 0) request->Fail(Reason::TimeOut);
  }
}

ENetwork::Outcome ENetwork::CheckRunningRequest(Request& request) {
  // An aborted request has no web request any more, so it must not reach the IsDone call.
  if (request.isAborted) return Outcome::Ended;
  if (request.secondsLeft) *request.secondsLeft -= _engine.DeltaTime();
  request.attemptSeconds += _engine.DeltaTime();
  if (request.webRequest->IsDone()) {
    // Moved out of the request, so that the response survives if a callback aborts this same
    // request.
    const std::unique_ptr<engine::WebRequest> webRequest = std::move(request.webRequest);
    return HandleResponse(request, *webRequest);
  }
  if (!request.HasTimedOut()) return Outcome::Running;
  request.webRequest.reset();
  request.Fail(Reason::TimeOut);
  return Outcome::Ended;
}

ENetwork::Outcome ENetwork::HandleResponse(Request& request, engine::WebRequest& webRequest) {
  const ENetworkRequestModel& model = request.model;
  const engine::WebResponse& response = webRequest.Response();
  const std::shared_ptr<DownloadHandler> handler = std::move(request.handler);
  // If the download can't be stored, for example because the disk is full, don't repeat the request.
  const bool hasHandlerFailed =
      model.DownloadHandlerProvider &&
      (!handler || handler->IsDisposed || response.error.starts_with(engine::CannotWriteError));
  // This must follow the check above. Dispose sets IsDisposed, so a failed response would
  // otherwise look like a failed handler and never be repeated.
  if (handler && !response.IsSuccess()) handler->Dispose();

  if (!hasHandlerFailed && !response.IsSuccess()) return RepeatOrFail(request, response.status);
  if (hasHandlerFailed)
    request.Fail(Reason::DownloadHandlerDisposed);
  else
    request.Succeed(webRequest, handler);
  return Outcome::Ended;
}

// Decides what happens after an attempt that has failed with `status`, which is 0 if there was no response.
ENetwork::Outcome ENetwork::RepeatOrFail(const Request& request, int status) {
  // These codes take precedence over an expired time limit, so the caller still learns the status.
  const bool isFinalStatus = std::ranges::count(ResponseCodesWithoutRetries, status) > 0;
  if (isFinalStatus)
    request.Fail(Reason::ResponseCode, status);
  else if (request.HasTimedOut())
    request.Fail(Reason::TimeOut);
  else if (request.attempts <= RetryAttempts)
    return Outcome::Retry;
  else
    request.Fail(Reason::MaxRetryAttemptsAchieved, status);
  return Outcome::Ended;
}

}  // namespace content
