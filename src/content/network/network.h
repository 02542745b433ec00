// The general HTTP client: a few transfers at once, the others waiting by priority, up to six attempts
// without a pause, and one deadline over all of them.
//
//   _request = network.Get({.Url = url,
//                           .Headers = {{"x-vard-eaid", eaid}},
//                           .OnSuccess = [this](const ENetworkRequestSucceedResult& r) { Apply(r.Body()); },
//                           .OnFailed = [this](const ENetworkRequestFailedResult& r) { Wait(r.Reason); }});
//
// A request hears of its end once, or not at all when it is aborted. Whoever dies before the client aborts
// their requests or captures a Ref.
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

// Where the body of one attempt goes.
struct DownloadHandler {
  base::Path File;  // there only when it is whole; empty: the body is in Data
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
  std::int64_t ResponseCode = 0;  // 304 is a success, too
  int RetriesDone = 0;
  float LastAttemptSeconds = 0;
  std::shared_ptr<content::DownloadHandler> DownloadHandler;

  std::span<const std::uint8_t> Body() const;  // empty without one
  std::string Header(std::string_view name) const { return HeaderOf(ResponseHeaders, name); }  // likewise
};

enum class ENetworkRequestFailedReason {
  Undefined = 0,  // for the callers' own failures
  DownloadHandlerDisposed = 1,
  TimeOut = 2,
  NoInternet = 3,
  ResponseCode = 4,  // 400, 406 or 422, which are not tried again
  MaxRetryAttemptsAchieved = 5
};

struct ENetworkRequestFailedResult {
  ENetworkRequestFailedReason Reason = ENetworkRequestFailedReason::Undefined;
  std::int64_t ResponseCode = -1;  // the last status, 0 without an answer; only for the last two reasons
  std::string Url;
};

struct ENetworkRequestModel {
  std::string Url;
  // Asked before each attempt; without one the body is dropped.
  ENetworkDownloadHandlerProviders::Provider DownloadHandlerProvider =
      ENetworkDownloadHandlerProviders::BufferHandlerProvider();
  int Priority = 0;  // the highest first; of equals, the last
  engine::Headers Headers;
  base::Bytes Data;
  float TimeOutSeconds = 0;  // from the first attempt on; 0: none
  std::function<void(const ENetworkRequestSucceedResult&)> OnSuccess;
  std::function<void(const ENetworkRequestFailedResult&)> OnFailed;
  bool InternetCheck = true;
  bool DisposeDownloadHandlerAfterSuccess = true;
  bool AllowsLocalFile = false;            // only for an address that the game made itself
  std::optional<std::uint64_t> SizeLimit;  // in the place of the web layer's
};

class ENetwork final : private core::IEUpdate {
 public:
  using Id = std::uint64_t;
  explicit ENetwork(engine::Engine& engine, std::uint8_t concurrentRequests = 7);

  // 0 when the device is offline: OnFailed has then been called.
  Id Get(ENetworkRequestModel model) { return Submit(engine::Method::Get, std::move(model)); }
  Id Post(ENetworkRequestModel model) { return Submit(engine::Method::Post, std::move(model)); }
  void Abort(Id id);

  int RequestsInProcessNow() const { return static_cast<int>(_running.size()); }
  bool HasInternet() const;

 private:
  struct Request;
  using RequestPointer = std::shared_ptr<Request>;
  enum class Outcome { Running, Ended, Retry };

  Id Submit(engine::Method method, ENetworkRequestModel model);
  void StartOrWait(RequestPointer request);
  void StartAttempt(RequestPointer request);
  void StartWaiting();
  void EUpdate() override;
  void TimeWaiting();
  Outcome Follow(Request& request);
  Outcome Classify(Request& request, engine::WebRequest& transfer);

  engine::Engine& _engine;
  const std::size_t _limit;
  Id _lastId = 0;
  std::deque<RequestPointer> _waiting;
  std::map<Id, RequestPointer> _running;
  base::Subscription _update;
};

// What all clients send to keep their connections open.
inline constexpr const char* KeepAliveTerms = "timeout=600, max=1000";

}  // namespace content
