// Why an asynchronous operation gave no result. Its callback gets one of these instead.
#pragma once

#include <cstdint>
#include <exception>
#include <string>

namespace core {

class IFallbackData {
 public:
  virtual ~IFallbackData() = default;
  virtual int Code() const = 0;
  // One line that looks like JSON; the texts in it are not escaped.
  virtual std::string ToString() const = 0;
};

struct StorageFallbackData final : IFallbackData {
  std::int64_t RequiredStorageSpace = 0;  // bytes
  std::int64_t AvailableSpace = 0;
  int Code() const override { return 10001; }
  std::string ToString() const override;
};

// No connection.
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
  std::string Url;
  int ServerCode = 0;  // the response's status, or the caller's own for an unreadable response
  std::string Message;
  int Time1s = 0;  // whole seconds that the request took
  int Code() const override { return 10005; }
  std::string ToString() const override;
};

}  // namespace core
