// A service container for tests, with an analytics service that only records the events.
#pragma once

#include "core/reports/error_handler.h"
#include "core/services/project_context.h"

namespace core {

struct Events final : IAnalyticsEvents {
  void SendEvent(std::string_view eventId, const Json::Object& parameters) override {
    sent.push_back(std::string(eventId) + " " + Json(parameters).ToText());
  }
  std::vector<std::string> sent;
};

struct TestProject {
  ProjectContext context;
  Events& events =
      static_cast<Events&>(context.Services().Bind<IAnalyticsEvents>(std::make_unique<Events>()));
};

}  // namespace core
