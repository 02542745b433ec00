// Sends "game_handled_exception" events for a feature. `module` and `version` are the feature's name and
// version.
#pragma once

#include "platform/analytics/vardimont_analytics.h"

namespace platform {

struct ModuleExceptions {
  std::string_view module;
  std::string_view version;

  void Send(std::string_view source, std::string_view reason, std::optional<std::string_view> object,
            std::optional<std::string_view> message) const {
    VardimontAnalytics::Create("game_handled_exception")
        .AddParam("module", module)
        .AddParam("version", version)
        .AddParam("source", source)
        .AddParam("reason", reason)
        .AddParamIfNotNull("object", object)
        .AddParamIfNotNull("message", message)
        .Send();
  }
};

}  // namespace platform
