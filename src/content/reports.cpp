/*
 * Writes each failure to the log as a warning and sends it to analytics, with the reporter's name
 * as both module and source.
 */
#include "content/reports.h"

#include "base/runtime.h"
#include "core/reports/error_handler.h"

namespace content {

void ErrorReporter::Report(const Failure& failure) const {
  const std::string reason(base::NameOf(failure.reason));
  // The log always contains the message. Without an object, its place stays empty, as in "no_data:
  // : message".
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
