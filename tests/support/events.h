// What the running game has told analytics.
#pragma once

#include <string>
#include <vector>

#include "core/services/project_context.h"
#include "platform/native/native_stand_in.h"

namespace test {

// Since the last time: `g_screen {"screen":"start","from":""}`.
inline std::vector<std::string> TakeEvents() {
  std::vector<std::string> events;
  for (const platform::NativeCall& call : core::ProjectContext::Get<platform::NativeStandIn>().TakeCalls())
    if (call.method == "Analytics.AnalyticsSendEvent")
      events.push_back(std::get<std::string>(call.arguments[0]) + " " +
                       std::get<std::string>(call.arguments[1]));
  return events;
}

}  // namespace test
