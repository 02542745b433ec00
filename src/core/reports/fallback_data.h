// Describes why an asynchronous operation has failed. Its callback receives this object instead of a result.
#pragma once

#include <cstdint>
#include <exception>
#include <string>

namespace core {

class IFallbackData {
 public:
  virtual ~IFallbackData() = default;
  virtual int Code() const = 0;
  // Returns text that looks like JSON. Don't parse it, because quotes and line breaks in it aren't escaped.
  virtual std::string ToString() const = 0;
};

struct StorageFallbackData final : IFallbackData {
  std::int64_t RequiredStorageSpace = 0;  // in bytes
  std::int64_t AvailableSpace = 0;
  int Code() const override { return 10001; }
  std::string ToString() const override;
};

// Reported when the device is offline, or when a download has stalled.
struct NetworkFallbackData final : IFallbackData {
  int Code() const override { return 10002; }
  std::string ToString() const override;
};

struct ExceptionFallbackData final : IFallbackData {
  explicit ExceptionFallbackData(std::exception_ptr exception) : Exception(std::move(exception)) {}
  std::exception_ptr Exception;
  int Code() const override { return 10003; }
  std::string ToString() const override;
};

struct MessageFallbackData final : IFallbackData {
  explicit MessageFallbackData(std::string message) : Message(std::move(message)) {}
  std::string Message;
  int Code() const override { return 10004; }
  std::string ToString() const override;
};

struct ServerFallbackData final : IFallbackData {
  explicit ServerFallbackData(std::string url = {}, int serverCode = 0, std::string message = {},
                              int seconds = 0)
      : Url(std::move(url)), ServerCode(serverCode), Message(std::move(message)), Time1s(seconds) {}
  std::string Url;
  int ServerCode;  // the HTTP status, or a number chosen by the caller if the response can't be read
  std::string Message;
  int Time1s;  // the duration of the request in whole seconds
  int Code() const override { return 10005; }
  std::string ToString() const override;
};

}  // namespace core
