#include "platform/analytics/handled_exception.h"

#include "platform/analytics/vardimont_analytics.h"
#include "platform/native/vard_dispatcher.h"

namespace platform {

namespace {
VardimontAnalytics CreateEvent(const HandledFailure& failure) {
  VardimontAnalytics event = VardimontAnalytics::Create("game_handled_exception");
  event.AddParam("module", failure.module)
      .AddParam("source", failure.source)
      .AddParam("reason", failure.reason);
  return event;
}

HandledFailure MakeGameFailure(std::string_view source, HandledExceptionReason reason,
                               std::optional<std::string> object, std::optional<std::string> message) {
  return {"game", source, base::NameOf(reason), std::move(object), std::move(message), std::nullopt};
}
}  // namespace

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

void GameHandledException(std::string_view source, HandledExceptionReason reason,
                          std::optional<std::string> object, std::optional<std::string> message) {
  HandledException(MakeGameFailure(source, reason, std::move(object), std::move(message)));
}

void SendCustomHandledException(const HandledFailure& failure) {
  VardimontAnalytics event = CreateEvent(failure);
  event.AddParamIfNotNull("version", failure.version);
  if (failure.object) event.AddParamWithValidation("object", *failure.object);
  if (failure.message) event.AddParamWithValidation("message", *failure.message);
  event.Send();
}

void SendGameHandledException(std::string_view source, HandledExceptionReason reason,
                              std::optional<std::string> object, std::optional<std::string> message) {
  SendCustomHandledException(MakeGameFailure(source, reason, std::move(object), std::move(message)));
}

}  // namespace platform
