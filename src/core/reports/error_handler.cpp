#include "core/reports/error_handler.h"

#include "base/runtime.h"
#include "core/services/project_context.h"

namespace core {

void SendAnalyticsEvent(std::string_view eventId, const Json::Object& parameters) {
  if (auto* events = ProjectContext::GetInstance<IAnalyticsEvents>()) events->SendEvent(eventId, parameters);
}

void ErrorHandler::Send(const ErrorArgs& args) {
  const std::string source(base::NameOf(args.SourceType));
  const std::string reason(base::NameOf(args.ReasonType));
  base::LogWarning("ErrorHandler", source + ", " + reason + ": " + args.ObjectName);
  SendAnalyticsEvent("game_handled_exception", {{"module", std::string(base::NameOf(args.ModuleType))},
                                                {"source", source},
                                                {"reason", reason},
                                                {"object", args.ObjectName}});
}

}  // namespace core
