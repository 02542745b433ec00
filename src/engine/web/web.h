// Web requests that don't block the game. They make progress once per frame, and never end in the frame in
// which they were started. By default, they are sent with libcurl, but the game can install another transport
// (see transport.h).
//
//   _request = engine.GetWeb().Make(Method::Get, url);
//   _request->Done = [this](const WebResponse& response) { … };
//   _request->Start();
//
// Some addresses come from servers and can't be trusted. By default, requests therefore only allow http and
// https, and limit the size of the response.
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

struct CaseInsensitiveLess {
  using is_transparent = void;
  bool operator()(std::string_view a, std::string_view b) const;
};
using Headers = std::map<std::string, std::string, CaseInsensitiveLess>;
std::string GetHeaderValue(const Headers& headers, std::string_view name);  // empty if the header is missing
bool IsTokenCharacter(char c);  // whether a header name may contain this character

inline constexpr std::string_view RequestTimeoutError = "Request timeout";
inline constexpr std::uint64_t MaxBodySize = 32 << 20;           // for responses in memory
inline constexpr std::uint64_t MaxResponseFileSize = 256 << 20;  // for responses that are written to a file

struct WebResponse {
  int status = 0;  // 0 if there is no response
  Headers headers;
  // The body as the server sent it, possibly compressed. Empty if the response was written to a file. The
  // body of an HTTP error is never written to a file.
  base::Bytes body;
  bool isHttpError = false;  // status ≥ 400
  bool isNetworkError = false;
  std::string error;  // RequestTimeoutError after a timeout
  bool IsSuccess() const { return !isHttpError && !isNetworkError; }
};

enum class Method { Get, Post, Put, Delete, Head };
const char* MethodName(Method method);  // "GET"

class WebRequest {
 public:
  virtual ~WebRequest() = default;
  // Returns an error message if the header isn't allowed, and std::nullopt otherwise.
  virtual std::optional<std::string> SetHeader(std::string name, std::string value) = 0;
  virtual const Headers& GetHeaders() const = 0;
  virtual void SetBody(base::Bytes body) = 0;
  virtual void SetBodyFile(base::Path file) = 0;  // reads the file immediately
  // Writes the response to `file`. The file appears once it is complete and safely on disk. An aborted
  // request doesn't leave a partial file.
  virtual void ReceiveToFile(base::Path file) = 0;
  virtual void SetTimeout(int wholeSeconds) = 0;       // for the whole transfer; 0 means no limit
  virtual void SetSizeLimit(std::uint64_t bytes) = 0;  // replaces MaxBodySize or MaxResponseFileSize
  // Also allows a path or a file:// address. Only use this for addresses that the game itself has created.
  virtual void AllowLocalFile() = 0;
  virtual void Start() = 0;
  virtual void Abort() = 0;  // doesn't call Done
  virtual bool IsDone() const = 0;
  virtual float UploadProgress() const = 0;    // from 0 to 1
  virtual float DownloadProgress() const = 0;  // from 0 to 1
  virtual std::uint64_t ReceivedBytes() const = 0;
  virtual const WebResponse& Response() const = 0;
  virtual base::Bytes TakeBody() = 0;  // moves the body out of the response
  std::function<void(const WebResponse&)> Done;
};

struct SentRequest {
  Method method = Method::Get;
  std::string address;
  Headers headers;
  base::Bytes body;  // empty if the body was large
  int status = 0;    // 0 if there is no response yet
};

class Web {
 public:
  explicit Web(Engine& engine);
  ~Web();
  // Creates a request. It is aborted when it is destroyed.
  std::unique_ptr<WebRequest> Make(Method method, std::string address);
  void Step();  // called once per frame, before the updates

  // Replaces the transport. Requests that the previous transport was still handling will fail.
  void SetTransport(std::unique_ptr<Transport> transport);
  Transport& GetTransport() const;
  // Records all requests from now on. See TakeSentRequests. A thousand requests take up several megabytes.
  void KeepSentRequests();
  // Returns the requests that were sent to servers since the last call, oldest first. Only the last thousand
  // are kept.
  std::vector<SentRequest> TakeSentRequests();

 private:
  friend class Request;
  struct Impl;
  std::shared_ptr<Impl> _impl;
};

}  // namespace engine
