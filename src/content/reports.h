// Reports errors from the content clients (VGAS and VDCS) to analytics, as "game_handled_exception".
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/enum_names.h"

namespace content {

enum class FailureReason {
  no_data,
  invalid_value,
  parse_error,
  serialize_error,
  no_file,
  read_exception,
  write_exception,
  download_error,
  delete_exeption
};
constexpr auto NamesOf(FailureReason) {
  using enum FailureReason;
  return base::EnumNames<FailureReason>({{no_data, "no_data"},
                                         {invalid_value, "invalid_value"},
                                         {parse_error, "parse_error"},
                                         {serialize_error, "serialize_error"},
                                         {no_file, "no_file"},
                                         {read_exception, "read_exception"},
                                         {write_exception, "write_exception"},
                                         {download_error, "download_error"},
                                         {delete_exeption, "delete_exeption"}});
}

// Describes an error. Functions on worker threads return it, because only the main thread may report it.
struct Failure {
  FailureReason reason;
  std::optional<std::string> object;  // if it is missing, the message isn't sent either
  std::string message;
};

struct ErrorReporter {
  std::string_view name;
  std::string_view version;

  void Report(const Failure& failure) const;  // only on the main thread
  void ReportIfFailed(const std::optional<Failure>& failure) const {
    if (failure) Report(*failure);
  }
  void Report(FailureReason reason, std::string object, std::string message) const {
    Report(Failure{reason, std::move(object), std::move(message)});
  }
};

inline constexpr ErrorReporter ContentDeliveryErrors{"VGAS", "1.3.2"};
inline constexpr ErrorReporter CachedPackageErrors{"vdcs", "1.1.2"};

}  // namespace content
