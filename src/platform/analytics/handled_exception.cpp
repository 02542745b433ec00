/*
 * Turns a failure into one analytics event and sends it at once. Both senders start from the same
 * three required parameters and differ in the order and the handling of the optional ones. Errors
 * of the platform services take the first route, with a fixed module name and the wrapper's
 * version filled in.
 */
#include "platform/analytics/handled_exception.h"

#include "platform/analytics/vardimont_analytics.h"
#include "platform/native/vard_dispatcher.h"

namespace platform {

// Returns the event unsent, so that each caller can append the optional parameters in its own
// order.
static VardimontAnalytics CreateEvent(const HandledFailure& failure) {
  VardimontAnalytics event = VardimontAnalytics::Create("game_handled_exception");
  event.AddParam("module", failure.module)
      .AddParam("source", failure.source)
      .AddParam("reason", failure.reason);
  return event;
}

void WrappersException(std::string_view source, HandledExceptionReason reason,
                       std::optional<std::string> object, std::string message) {
  HandledException({.module = "wrapper",
                    .source = source,
                    .reason = base::NameOf(reason),
                    .object = std::move(object),
                    .message = std::move(message),
                    .version = std::string(VardDispatcher::WrapperVersion)});
}

void HandledException(const HandledFailure& failure) {
  CreateEvent(failure)
      .AddParamIfNotNull("object", failure.object)
      .AddParamIfNotNull("message", failure.message)
      .AddParamIfNotNull("version", failure.version)
      .Send();
}

void SendCustomHandledException(const HandledFailure& failure) {
  VardimontAnalytics event = CreateEvent(failure);
  event.AddParamIfNotNull("version", failure.version);
  // The check comes first because an empty optional must not be dereferenced.
  if (failure.object) event.AddParamWithValidation("object", *failure.object);
  if (failure.message) event.AddParamWithValidation("message", *failure.message);
  event.Send();
}

}  // namespace platform
