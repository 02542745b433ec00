// The general HTTP client. A few requests run at the same time, those with the highest priority first. Most
// failed requests are repeated immediately, up to five times. The time limit of a request includes all of
// these attempts.
//
//   _request = network.Get({.Url = url,
//                           .Headers = {{"x-vard-eaid", eaid}},
//                           .OnSuccess = [this](const ENetworkRequestSucceedResult& r) { Apply(r.Body()); },
//                           .OnFailed = [this](const ENetworkRequestFailedResult& r) { Wait(r.Reason); }});
//
// One of the two callbacks is called once, unless the request is aborted. If the owner of the callbacks may
// be destroyed before the client, it must abort its requests or capture a Ref.
#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <span>
#include <string>

#include "core/scene/frames.h"
#include "engine/web/web.h"

namespace content {

// Receives the response body of a single attempt.
struct DownloadHandler {
  // Where the body is stored. The file exists as soon as the download is complete. If the path is empty, the
  // body is stored in `Data`.
  base::Path File;
  base::Bytes Data;
  bool IsDisposed = false;

  void Dispose() { *this = {File, {}, true}; }
};

struct ENetworkDownloadHandlerProviders {
  using Provider = std::function<std::shared_ptr<DownloadHandler>()>;
  static Provider BufferHandlerProvider();
  static Provider FileHandlerProvider(base::Path path);
};

struct ENetworkRequestSucceedResult {
  std::string Url;
  engine::Headers ResponseHeaders;
  std::int64_t ResponseCode = 0;  // can be 304 (not modified)
  int RetriesDone = 0;
  float LastAttemptSeconds = 0;
  std::shared_ptr<content::DownloadHandler> DownloadHandler;

  std::span<const std::uint8_t> Body() const;  // empty if there is no DownloadHandler
  // Returns an empty string if the header is missing.
  std::string Header(std::string_view name) const { return GetHeaderValue(ResponseHeaders, name); }
};

enum class ENetworkRequestFailedReason {
  Undefined = 0,  // for callers that report their own failures
  DownloadHandlerDisposed = 1,
  TimeOut = 2,
  NoInternet = 3,
  ResponseCode = 4,  // 400, 406 or 422; the request isn't repeated
  MaxRetryAttemptsAchieved = 5
};

struct ENetworkRequestFailedResult {
  ENetworkRequestFailedReason Reason = ENetworkRequestFailedReason::Undefined;
  // The status of the last response, or 0 if there was none. Only set if Reason is ResponseCode or
  // MaxRetryAttemptsAchieved.
  std::int64_t ResponseCode = -1;
  std::string Url;
};

struct ENetworkRequestModel {
  std::string Url;
  // Creates the object that receives the response body, once for each attempt. If empty, the body is
  // discarded.
  ENetworkDownloadHandlerProviders::Provider DownloadHandlerProvider =
      ENetworkDownloadHandlerProviders::BufferHandlerProvider();
  // Requests with a higher priority run first. If several have the same priority, the newest one runs first.
  int Priority = 0;
  engine::Headers Headers;
  base::Bytes Data;
  float TimeOutSeconds = 0;  // for all attempts together; 0 means no limit
  std::function<void(const ENetworkRequestSucceedResult&)> OnSuccess;
  std::function<void(const ENetworkRequestFailedResult&)> OnFailed;
  bool InternetCheck = true;
  bool DisposeDownloadHandlerAfterSuccess = true;
  bool AllowsLocalFile = false;            // only for addresses that the game has created itself
  std::optional<std::uint64_t> SizeLimit;  // replaces the default limit of engine/web
};

class ENetwork final : private core::IEUpdate {
 public:
  using Id = std::uint64_t;
  explicit ENetwork(engine::Engine& engine, std::uint8_t concurrentRequests = 7);

  // Return the request's id. If `InternetCheck` is set and the device is offline, call OnFailed and return 0.
  Id Get(ENetworkRequestModel model) { return Submit(engine::Method::Get, std::move(model)); }
  Id Post(ENetworkRequestModel model) { return Submit(engine::Method::Post, std::move(model)); }
  void Abort(Id id);

  int RequestsInProcessNow() const { return static_cast<int>(_runningRequests.size()); }
  bool HasInternet() const;

 private:
  struct Request;
  using RequestPointer = std::shared_ptr<Request>;
  enum class Outcome { Running, Ended, Retry };

  Id Submit(engine::Method method, ENetworkRequestModel model);
  void StartOrWait(RequestPointer request);
  void StartAttempt(RequestPointer request);
  void StartWaitingRequests();
  void EUpdate() override;
  void CheckWaitingRequests();
  Outcome CheckRunningRequest(Request& request);
  Outcome HandleResponse(Request& request, engine::WebRequest& webRequest);
  Outcome RepeatOrFail(const Request& request, int status);

  engine::Engine& _engine;
  const std::size_t _maxRunningRequests;
  Id _lastId = 0;
  std::deque<RequestPointer> _waitingRequests;
  std::map<Id, RequestPointer> _runningRequests;
  base::Subscription _update;
};

}  // namespace content
