// Web requests that never block: moved on once a frame, their end seen in a later one than their start. A
// transport carries them: libcurl, unless the game puts another in its place (transport.h).
//
//   _request = engine.GetWeb().Make(Method::Get, url);
//   _request->Done = [this](const WebResponse& response) { … };
//   _request->Start();
//
// Addresses come from servers, too, so only http and https are followed, and an answer has a size limit.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/files.h"

namespace engine {

class Engine;
class Transport;

struct CaseBlindLess {
  using is_transparent = void;
  bool operator()(std::string_view a, std::string_view b) const;
};
using Headers = std::map<std::string, std::string, CaseBlindLess>;
std::string HeaderOf(const Headers& headers, std::string_view name);  // empty when it is missing
bool IsTokenCharacter(char c);                                        // one that a header's name may hold

inline constexpr std::string_view RequestTimeoutError = "Request timeout";
inline constexpr std::uint64_t LargestBody = 32 << 20;   // in memory
inline constexpr std::uint64_t LargestFile = 256 << 20;  // on the disk

struct WebResponse {
  int status = 0;  // 0 without an answer
  Headers headers;
  base::Bytes body;          // as it was sent; empty when it went to a file, which only a success does
  bool isHttpError = false;  // status ≥ 400
  bool isNetworkError = false;
  std::string error;  // RequestTimeoutError when the limit has passed
  bool IsSuccess() const { return !isHttpError && !isNetworkError; }
};

enum class Method { Get, Post, Put, Delete, Head };
const char* MethodName(Method method);  // "GET"

class WebRequest {
 public:
  virtual ~WebRequest() = default;
  // An impossible header is refused with a reason; what was set can be read back before sending.
  virtual std::optional<std::string> SetHeader(std::string name, std::string value) = 0;
  virtual const Headers& GetHeaders() const = 0;
  virtual void SetBody(base::Bytes body) = 0;
  virtual void SetBodyFile(base::Path file) = 0;  // as it is now
  // There only when it is whole and flushed; nothing of an aborted one.
  virtual void ReceiveToFile(base::Path file) = 0;
  virtual void SetTimeout(int wholeSeconds) = 0;       // of the whole transfer; 0: none
  virtual void SetSizeLimit(std::uint64_t bytes) = 0;  // in the place of LargestBody or LargestFile
  // For an address of the game's own making: it may be the path, or file://, of shipped or saved data.
  virtual void AllowLocalFile() = 0;
  virtual void Start() = 0;
  virtual void Abort() = 0;  // reports nothing
  virtual bool IsDone() const = 0;
  virtual float UploadProgress() const = 0;    // 0..1
  virtual float DownloadProgress() const = 0;  // 0..1
  virtual std::uint64_t ReceivedBytes() const = 0;
  virtual const WebResponse& Response() const = 0;
  virtual base::Bytes TakeBody() = 0;  // out of the response, without a copy
  std::function<void(const WebResponse&)> Done;
};

struct SentRequest {
  Method method = Method::Get;
  std::string address;
  Headers headers;
  base::Bytes body;  // empty for a large one
  int status = 0;    // 0 without an answer, so far
};

class Web {
 public:
  explicit Web(Engine& engine);
  ~Web();
  // The request lives as long as its owner holds it; dropping it aborts it.
  std::unique_ptr<WebRequest> Make(Method method, std::string address);
  void Step();  // once a frame, before the updates

  // What the old one was carrying fails.
  void SetTransport(std::unique_ptr<Transport> transport);
  Transport& GetTransport() const;
  // From here on; a thousand of them are some megabytes.
  void KeepSentRequests();
  // What went to servers since the last time, oldest first; not more than the last thousand.
  std::vector<SentRequest> TakeSentRequests();

 private:
  friend class Request;
  struct Impl;
  std::shared_ptr<Impl> _impl;
};

}  // namespace engine
