#include "core/reports/error_handler.h"

#include <array>

#include "base/runtime.h"
#include "core/services/project_context.h"

namespace core {

namespace {
constexpr std::array<std::string_view, 3> Modules{"game", "events", "liveops"};
constexpr std::array<std::string_view, 8> Sources{"config",
                                                  "miniGameCallback",
                                                  "store",
                                                  "gameLogic",
                                                  "smartHints",
                                                  "dcSavedProgressMigration",
                                                  "loSavedProgressMigration",
                                                  "savedProgressMigration"};
constexpr std::array<std::string_view, 11> Reasons{
    "no_data",        "invalid_value",      "parse_error",
    "no_file",        "read_exception",     "write_exception",
    "database_error", "invalid_difficulty", "sudoku_of_the_day_awards",
    "logic_error",    "no_connection"};

template <class E, std::size_t N>
std::string Name(const std::array<std::string_view, N>& names, E value) {
  return std::string(names[static_cast<std::size_t>(value)]);
}
}  // namespace

void SendAnalyticsEvent(std::string_view eventId, const Json::Object& parameters) {
  if (auto* events = ProjectContext::GetInstance<IAnalyticsEvents>()) events->SendEvent(eventId, parameters);
}

void ErrorHandler::Send(const ErrorArgs& args) {
  const std::string source = Name(Sources, args.SourceType);
  const std::string reason = Name(Reasons, args.ReasonType);
  base::LogWarning("ErrorHandler", source + ", " + reason + ": " + args.ObjectName);
  SendAnalyticsEvent("game_handled_exception", {{"module", Name(Modules, args.ModuleType)},
                                                {"source", source},
                                                {"reason", reason},
                                                {"object", args.ObjectName}});
}

}  // namespace core
