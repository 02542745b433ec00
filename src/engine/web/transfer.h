// One running request: what is sent, what came back, and what libcurl wants to know. Web moves it on.
#pragma once

#include <cstdio>
#include <memory>
#include <string>

#include "engine/web/web.h"

struct curl_slist;

namespace engine {

class Transfer {
 public:
  Transfer(Method method, std::string address) : _method(method), _address(std::move(address)) {}
  ~Transfer();
  Transfer(const Transfer&) = delete;
  Transfer& operator=(const Transfer&) = delete;

  Headers headers;
  base::Bytes body;
  base::Path bodyFile;
  base::Path targetFile;
  int timeout = 0;  // seconds

  WebResponse response;
  WebRequest* request = nullptr;  // who asked; none once nobody wants to hear of it
  std::uint32_t startFrame = 0;
  bool isDone = false;  // and everybody may know

  bool HasEnded() const { return _hasEnded; }

  // A file of this machine, by its path or as file://, has no server.
  bool IsLocal() const { return !LocalPath().empty(); }
  // Makes libcurl's handle. None, with the reason in the response, when the body cannot be sent.
  void* Begin();
  void* Handle() const { return _handle; }
  void Finish(int curlCode);  // fills the response
  void FinishLocally();
  void Fail(std::string reason);  // without an answer
  void Drop();                    // nothing stays of it, no file either

  float UploadProgress() const;
  float DownloadProgress() const;
  std::uint64_t ReceivedBytes() const { return _received; }

 private:
  using File = std::unique_ptr<std::FILE, int (*)(std::FILE*)>;
  static File OpenFile(const base::Path& path, const char* mode) {
    return {std::fopen(path.c_str(), mode), std::fclose};
  }
  static std::size_t OnHeader(char* data, std::size_t size, std::size_t count, void* self);
  static std::size_t OnReceived(char* data, std::size_t size, std::size_t count, void* self);
  static std::size_t OnWanted(char* data, std::size_t size, std::size_t count, void* self);
  static int OnRewind(void* self, long long offset, int origin);

  base::Path LocalPath() const;
  base::Path PartFile() const;
  bool OpenBody();
  void SetMethod();
  void SetHeaders();
  bool Receive(const char* data, std::size_t size);
  bool KeepFile();
  void Close();

  Method _method;
  std::string _address;
  void* _handle = nullptr;
  curl_slist* _headerList = nullptr;
  File _source{nullptr, std::fclose};
  File _target{nullptr, std::fclose};
  std::size_t _bodySize = 0;
  std::size_t _sent = 0;
  std::uint64_t _received = 0;
  std::string _statusLine;
  bool _hasEnded = false;
};

}  // namespace engine
