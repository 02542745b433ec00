// Sends "game_handled_exception" events, which report failures that the code has handled. Empty fields are
// left out.
//
//   WrappersException("[config]", HandledExceptionReason::invalid_value, key, "is not a number");
#pragma once

#include <optional>
#include <string>

#include "base/enum_names.h"

namespace platform {

enum class HandledExceptionReason {
  no_data,
  invalid_value,
  parse_error,
  no_file,
  read_exception,
  write_exception,
  download_error
};
constexpr auto NamesOf(HandledExceptionReason) {
  using enum HandledExceptionReason;
  return base::EnumNames<HandledExceptionReason>({{no_data, "no_data"},
                                                  {invalid_value, "invalid_value"},
                                                  {parse_error, "parse_error"},
                                                  {no_file, "no_file"},
                                                  {read_exception, "read_exception"},
                                                  {write_exception, "write_exception"},
                                                  {download_error, "download_error"}});
}

// Reports an error in the services of the `platform` module.
void WrappersException(std::string_view source, HandledExceptionReason reason,
                       std::optional<std::string> object, std::string message);

// Currently unused outside this file:

struct HandledFailure {
  std::string_view module;
  std::string_view source;
  std::string_view reason;  // usually the name of a HandledExceptionReason
  std::optional<std::string> object;
  std::optional<std::string> message;
  std::optional<std::string> version;
};

void HandledException(const HandledFailure& failure);
// Sends the version before the object and the message, as some servers expect it. Also removes quotes,
// backslashes and control characters from the object and the message.
void SendCustomHandledException(const HandledFailure& failure);

// Report an error in the module "game".
inline void GameHandledException(std::string_view source, HandledExceptionReason reason,
                                 std::optional<std::string> object, std::optional<std::string> message) {
  HandledException({"game", source, base::NameOf(reason), std::move(object), std::move(message), {}});
}
inline void SendGameHandledException(std::string_view source, HandledExceptionReason reason,
                                     std::optional<std::string> object, std::optional<std::string> message) {
  SendCustomHandledException(
      {"game", source, base::NameOf(reason), std::move(object), std::move(message), {}});
}

}  // namespace platform
