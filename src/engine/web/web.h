// Web requests that never block: moved on once a frame, their end seen in a later one than their start. The
// address may also be a path, or file://, of shipped or saved data.
//
//   _request = engine.GetWeb().Make(Method::Get, url);
//   _request->Done = [this](const WebResponse& response) { … };
//   _request->Start();
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "base/files.h"

namespace engine {

class Engine;

struct CaseBlindLess {
  using is_transparent = void;
  bool operator()(std::string_view a, std::string_view b) const;
};
using Headers = std::map<std::string, std::string, CaseBlindLess>;

struct WebResponse {
  int status = 0;  // 0 without an answer
  Headers headers;
  base::Bytes body;          // as it was sent; empty when it went to a file, which only a success does
  bool isHttpError = false;  // status ≥ 400
  bool isNetworkError = false;
  std::string error;  // "Request timeout" when the limit has passed
  bool IsSuccess() const { return !isHttpError && !isNetworkError; }
};

enum class Method { Get, Post, Put, Delete, Head };

class WebRequest {
 public:
  virtual ~WebRequest() = default;
  // An impossible header is refused with a reason; what was set can be read back before sending.
  virtual std::optional<std::string> SetHeader(std::string name, std::string value) = 0;
  virtual const Headers& GetHeaders() const = 0;
  virtual void SetBody(base::Bytes body) = 0;
  virtual void SetBodyFile(base::Path file) = 0;
  virtual void ReceiveToFile(base::Path file) = 0;  // there only when it is whole; nothing of an aborted one
  virtual void SetTimeout(int wholeSeconds) = 0;    // of the whole transfer; 0: none
  virtual void Start() = 0;
  virtual void Abort() = 0;  // reports nothing
  virtual bool IsDone() const = 0;
  virtual float UploadProgress() const = 0;    // 0..1
  virtual float DownloadProgress() const = 0;  // 0..1
  virtual std::uint64_t ReceivedBytes() const = 0;
  virtual const WebResponse& Response() const = 0;
  std::function<void(const WebResponse&)> Done;
};

class Web {
 public:
  explicit Web(Engine& engine);
  ~Web();
  // The request lives as long as its owner holds it; dropping it aborts it.
  std::unique_ptr<WebRequest> Make(Method method, std::string address);
  void Step();  // once a frame, before the updates

 private:
  friend class Request;
  struct Impl;
  std::shared_ptr<Impl> _impl;
};

}  // namespace engine
