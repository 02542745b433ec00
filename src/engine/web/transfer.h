// A web request in progress. The transport reads the data to send from this object, and stores the response
// in it.
#pragma once

#include <cstdio>
#include <memory>
#include <span>
#include <string>

#include "engine/motion/job.h"
#include "engine/web/web.h"

namespace engine {

using OpenFile = std::unique_ptr<std::FILE, int (*)(std::FILE*)>;
inline OpenFile OpenFileAt(const base::Path& path, const char* mode) {
  return {path.empty() ? nullptr : std::fopen(path.c_str(), mode), std::fclose};
}

// If a response can't be written to its file, its error message starts with this text.
inline constexpr std::string_view CannotWriteError = "Cannot write ";

class Transfer {
 public:
  Transfer(const Engine& engine, Method requestMethod, std::string requestAddress)
      : method(requestMethod), address(std::move(requestAddress)), _engine(engine) {}
  ~Transfer() { End(); }
  Transfer(const Transfer&) = delete;
  Transfer& operator=(const Transfer&) = delete;

  const Method method;
  const std::string address;
  Headers headers;
  std::optional<base::Bytes> body = base::Bytes();  // std::nullopt if the file to send can't be read
  base::Path targetFile;
  int timeout = 0;  // seconds; 0 means no limit
  std::optional<std::uint64_t> sizeLimit;
  bool allowsLocalFile = false;
  WebResponse response;  // the transport sets its status and headers

  // --- for transports
  std::uint64_t BodySize() const { return body ? body->size() : 0; }
  std::size_t ReadBody(std::span<std::uint8_t> buffer);  // copies the next bytes; returns 0 at the end
  void RewindBody(std::uint64_t offset);
  // Expect announces the size of the response, and Receive adds the next bytes. Both return false if the
  // transfer has failed, for example because the response is too large.
  bool Expect(std::uint64_t size);
  bool Receive(std::span<const std::uint8_t> bytes);
  void Finish(std::string statusLine);
  void Fail(std::string reason);

  // --- for Web
  bool Begin();  // returns false if the transfer has already failed
  bool IsTransferring() const { return _state == State::Transferring; }
  void FinishIfFileIsWritten();
  bool HasEnded() const { return _state == State::Ended; }
  void End();  // ends the transfer and deletes a partly written file

  float UploadProgress() const;
  float DownloadProgress() const;
  std::uint64_t ReceivedBytes() const { return _receivedBytes; }

 private:
  enum class State { New, Transferring, Flushing, Ended };
  // The body of an HTTP error is kept in memory, so that the file never contains anything but the requested
  // data.
  bool WritesToFile() const { return !targetFile.empty() && response.status < 400; }
  bool IsWithinLimit(std::uint64_t size);
  base::Path TemporaryFile() const;
  bool CreateTemporaryFile();  // returns false if the transfer has failed
  void FailToWrite();

  const Engine& _engine;
  State _state = State::New;
  OpenFile _openFile = OpenFileAt({}, "");
  std::uint64_t _sentBytes = 0;
  std::uint64_t _expectedBytes = 0;
  std::uint64_t _receivedBytes = 0;
  bool _isFlushed = false;  // set by the job when everything is on disk
  Job _flush;
};

}  // namespace engine
