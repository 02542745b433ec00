// One request on its way: what is sent and what has come back. A transport reads the one and feeds the other.
#pragma once

#include <cstdio>
#include <memory>
#include <span>
#include <string>

#include "engine/motion/job.h"
#include "engine/web/web.h"

namespace engine {

using OpenFile = std::unique_ptr<std::FILE, int (*)(std::FILE*)>;
inline OpenFile FileAt(const base::Path& path, const char* mode) {
  return {path.empty() ? nullptr : std::fopen(path.c_str(), mode), std::fclose};
}

// So the error of a response begins when the disk can't take its file.
inline constexpr std::string_view CannotWriteError = "Cannot write ";

class Transfer {
 public:
  Transfer(const Engine& engine, Method how, std::string where)
      : method(how), address(std::move(where)), _engine(engine) {}
  ~Transfer() { Drop(); }
  Transfer(const Transfer&) = delete;
  Transfer& operator=(const Transfer&) = delete;

  const Method method;
  const std::string address;
  Headers headers;
  std::optional<base::Bytes> body = base::Bytes();  // none when its file can't be read
  base::Path targetFile;
  int timeout = 0;  // seconds
  std::optional<std::uint64_t> sizeLimit;
  bool allowsLocalFile = false;
  WebResponse response;  // the transport fills in status and headers

  // --- for a transport
  std::uint64_t BodySize() const { return body ? body->size() : 0; }
  std::size_t ReadBody(std::span<std::uint8_t> into);  // the next bytes; 0 at the end
  void RewindBody(std::uint64_t offset);
  // Both are false when the transfer has failed by it.
  bool Expect(std::uint64_t size);
  bool Receive(std::span<const std::uint8_t> bytes);
  void Finish(std::string statusLine);
  void Fail(std::string reason);

  // --- for Web
  bool Begin();  // false when the transfer has failed by it
  bool IsOnTheWire() const { return _state == State::OnTheWire; }
  bool HasEnded();
  void Drop();  // nothing stays of it, no file either

  float UploadProgress() const;
  float DownloadProgress() const;
  std::uint64_t ReceivedBytes() const { return _received; }

 private:
  enum class State { New, OnTheWire, Flushing, Ended };
  // What an error says goes to memory, so that a file only ever holds what was asked for.
  bool GoesToFile() const { return !targetFile.empty() && response.status < 400; }
  bool IsWithinLimit(std::uint64_t size);
  base::Path PartFile() const;
  void FailToWrite();

  const Engine& _engine;
  State _state = State::New;
  OpenFile _target = FileAt({}, "");
  std::uint64_t _sent = 0;
  std::uint64_t _expected = 0;
  std::uint64_t _received = 0;
  bool _isFlushed = false;  // written by the job
  Job _flush;
};

}  // namespace engine
