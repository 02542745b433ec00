#include "content/reports.h"

#include <array>

#include "base/runtime.h"
#include "core/reports/error_handler.h"

namespace content {

void ReportingModule::Report(const Failure& failure) const {
  constexpr std::array Reasons{"no_data",         "invalid_value",  "parse_error",
                               "serialize_error", "no_file",        "read_exception",
                               "write_exception", "download_error", "delete_exeption"};
  const std::string reason = Reasons.at(static_cast<std::size_t>(failure.reason));
  base::LogWarning(name, reason + ": " + failure.object.value_or("") + ": " + failure.message);
  core::Json::Object parameters{{"module", std::string(name)},
                                {"version", std::string(version)},
                                {"source", std::string(name)},
                                {"reason", reason}};
  if (failure.object) {
    parameters.emplace_back("object", *failure.object);
    parameters.emplace_back("message", failure.message);
  }
  core::SendAnalyticsEvent("game_handled_exception", parameters);
}

}  // namespace content
