// Single requests, without a queue and without retries, but with watchdogs, checked headers and gzip.
//
//   _request = provider.Get(url, {.TimeOut = 5}, [this](WebRequestResponse response) {
//     if (response.Success) SetTime(response.GetText());
//   });
//
// A request is answered once, or not at all when it is aborted. Whoever dies before the provider aborts their
// requests or captures a Ref.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "base/ref.h"
#include "engine/motion/routine.h"
#include "engine/web/web.h"

namespace content {

struct RunningWebRequest;

// Follows a request while it runs; before and after that it reads as 0 and empty.
class WebRequest {
 public:
  WebRequest() = default;  // of one that was refused at once
  WebRequest(std::int64_t id, std::weak_ptr<RunningWebRequest> running)
      : _id(id), _running(std::move(running)) {}

  explicit operator bool() const { return _id != 0; }
  std::int64_t Id() const { return _id; }
  float DownloadProgress() const;  // 0..1
  float UploadProgress() const;
  std::string Url() const;

 private:
  std::int64_t _id = 0;
  std::weak_ptr<RunningWebRequest> _running;
};

struct WebRequestResponse {
  bool Success = false;     // 304 is one, too
  engine::Headers Headers;  // of a failed transfer with "responseCode"; none after a watchdog
  base::Bytes Bytes;        // unpacked
  content::WebRequest WebRequest;
  bool ClientTimedOut = false;  // no progress, or the whole took too long
  bool ServerTimedOut = false;  // no first byte
  std::int64_t Code = -1;       // 0: the transfer ended without an answer
  std::string Error;

  std::string GetText() const;
  std::string GetHeader(std::string_view key) const { return HeaderOf(Headers, key); }
};

struct WebRequestOptions {
  int TimeOut = 0;  // whole seconds, of the whole request; 0, as for the watchdogs: none
  engine::Headers Headers;
  // Watchdogs of GET and HEAD, in seconds of game time.
  float FirstByteDownloadedTimeOutSeconds = 0;
  float DownloadedBytesChangedTimeoutSeconds = 0;
  bool AbortOnIncorrectHeader = true;      // else such a header is left out
  std::optional<bool> UseGzipCompression;  // in the place of the provider's
};

class IWebRequestProvider {
 public:
  using Callback = std::function<void(WebRequestResponse)>;
  virtual ~IWebRequestProvider() = default;

  WebRequest Get(std::string url, WebRequestOptions options, Callback callback) {
    return Request(engine::Method::Get, std::move(url), {}, std::move(options), std::move(callback));
  }
  WebRequest Head(std::string url, WebRequestOptions options, Callback callback) {
    return Request(engine::Method::Head, std::move(url), {}, std::move(options), std::move(callback));
  }
  WebRequest Delete(std::string url, WebRequestOptions options, Callback callback) {
    return Request(engine::Method::Delete, std::move(url), {}, std::move(options), std::move(callback));
  }
  WebRequest Post(std::string url, base::Bytes data, WebRequestOptions options, Callback callback) {
    return Request(engine::Method::Post, std::move(url), std::move(data), std::move(options),
                   std::move(callback));
  }
  WebRequest Put(std::string url, base::Bytes data, WebRequestOptions options, Callback callback) {
    return Request(engine::Method::Put, std::move(url), std::move(data), std::move(options),
                   std::move(callback));
  }
  virtual void Abort(std::int64_t requestId) = 0;
  virtual void AbortAll() = 0;

 protected:
  // A request that is refused is answered inside this call.
  virtual WebRequest Request(engine::Method method, std::string url, base::Bytes data,
                             WebRequestOptions options, Callback callback) = 0;
};

class EngineWebRequestProvider : public IWebRequestProvider {
 public:
  // Requests end with the host, and without it all are refused.
  explicit EngineWebRequestProvider(engine::Component& host, bool useGzipCompression = false);
  ~EngineWebRequestProvider() override;

  void Abort(std::int64_t requestId) final;
  void AbortAll() final;

 protected:
  WebRequest Request(engine::Method method, std::string url, base::Bytes data, WebRequestOptions options,
                     Callback callback) override;
  virtual base::Bytes HandleRequest(engine::WebRequest& transfer);                 // the response's body
  virtual engine::Headers HandleRequestError(const engine::WebRequest& transfer);  // a failed one's headers

 private:
  engine::Routine Run(std::shared_ptr<RunningWebRequest> request, WebRequestOptions options,
                      Callback callback);
  WebRequestResponse ResponseOf(engine::WebRequest& transfer);

  base::Ref<engine::Component> _host;
  const bool _useGzipCompression;
  std::int64_t _lastId = 0;
  std::map<std::int64_t, engine::RoutineHandle> _routines;
};

}  // namespace content
