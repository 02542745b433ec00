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
class WebRequest;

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
  friend class WebRequest;
  struct Impl;
  std::shared_ptr<Impl> _impl;
};

// A request that Web::Make has created. It is aborted when it is destroyed.
class WebRequest {
 public:
  WebRequest(const WebRequest&) = delete;
  WebRequest& operator=(const WebRequest&) = delete;
  ~WebRequest();
  // Returns an error message if the header isn't allowed, and std::nullopt otherwise.
  std::optional<std::string> SetHeader(std::string name, std::string value);
  const Headers& GetHeaders() const;
  void SetBody(base::Bytes body);
  void SetBodyFile(base::Path file);  // reads the file immediately
  // Writes the response to `file`. The file appears once it is complete and safely on disk. An aborted
  // request doesn't leave a partial file.
  void ReceiveToFile(base::Path file);
  void SetTimeout(int wholeSeconds);       // for the whole transfer; 0 means no limit
  void SetSizeLimit(std::uint64_t bytes);  // replaces MaxBodySize or MaxResponseFileSize
  // Also allows a path or a file:// address. Only use this for addresses that the game itself has created.
  void AllowLocalFile();
  void Start();
  void Abort();  // doesn't call Done
  bool IsDone() const;
  float UploadProgress() const;    // from 0 to 1
  float DownloadProgress() const;  // from 0 to 1
  std::uint64_t ReceivedBytes() const;
  const WebResponse& Response() const;
  base::Bytes TakeBody();  // moves the body out of the response
  std::function<void(const WebResponse&)> Done;

 private:
  friend class Web;
  struct State;
  WebRequest(const std::shared_ptr<Web::Impl>& web, Method method, std::string address);

  std::weak_ptr<Web::Impl> _web;
  std::shared_ptr<State> _state;
  bool _isStarted = false;
};

}  // namespace engine
