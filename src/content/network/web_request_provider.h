// Sends single HTTP requests, without a queue and without retries. Can compress the body, and aborts requests
// that make no progress.
//
//   _request = provider.Get(url, {.TimeOut = 5}, [this](WebRequestResponse response) {
//     if (response.Success) SetTime(response.GetText());
//   });
//
// The callback is called once, unless the request is aborted. If the owner of the callback may be destroyed
// before the provider, it must abort its requests or capture a Ref.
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

// A handle that reports the progress of a request. If the request isn't running, the progress is 0 and Url()
// is empty.
class WebRequest {
 public:
  WebRequest() = default;  // for a request that was refused immediately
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
  bool Success = false;  // also true for 304 (not modified)
  // The headers of the response. If the request failed, "responseCode" is added. Empty if one of the special
  // time limits in WebRequestOptions was exceeded.
  engine::Headers Headers;
  base::Bytes Bytes;  // decompressed
  content::WebRequest WebRequest;
  bool ClientTimedOut = false;  // no more data arrived, or the whole request took too long
  bool ServerTimedOut = false;  // no data arrived at all
  std::int64_t Code = -1;       // 0 if the transfer ended without a response
  std::string Error;

  std::string GetText() const;
  std::string GetHeader(std::string_view key) const { return GetHeaderValue(Headers, key); }
};

struct WebRequestOptions {
  int TimeOut = 0;  // limit for the whole request, in seconds; 0 means no limit
  engine::Headers Headers;
  // Special time limits for GET and HEAD requests, in seconds of game time. 0 means no limit.
  float FirstByteDownloadedTimeOutSeconds = 0;
  float DownloadedBytesChangedTimeoutSeconds = 0;
  bool AbortOnIncorrectHeader = true;      // if false, invalid headers are left out
  std::optional<bool> UseGzipCompression;  // if not set, the provider's own setting applies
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
  // If the request is refused, `callback` is called before this function returns.
  virtual WebRequest Request(engine::Method method, std::string url, base::Bytes data,
                             WebRequestOptions options, Callback callback) = 0;
};

class EngineWebRequestProvider : public IWebRequestProvider {
 public:
  // Requests end when `host` is destroyed, and later requests are refused.
  explicit EngineWebRequestProvider(engine::Component& host, bool useGzipCompression = false);
  ~EngineWebRequestProvider() override;

  void Abort(std::int64_t requestId) final;
  void AbortAll() final;

 protected:
  WebRequest Request(engine::Method method, std::string url, base::Bytes data, WebRequestOptions options,
                     Callback callback) override;
  virtual base::Bytes HandleRequest(engine::WebRequest& webRequest);  // returns the response body
  // Returns the headers that the caller receives after a failure.
  virtual engine::Headers HandleRequestError(const engine::WebRequest& webRequest);

 private:
  engine::Routine Run(std::shared_ptr<RunningWebRequest> request, WebRequestOptions options,
                      Callback callback);
  WebRequestResponse MakeResponse(engine::WebRequest& webRequest);

  base::Ref<engine::Component> _host;
  const bool _useGzipCompression;
  std::int64_t _lastId = 0;
  std::map<std::int64_t, engine::RoutineHandle> _routines;
};

}  // namespace content
