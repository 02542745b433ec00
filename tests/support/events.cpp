/*
 * Takes the simulated device's recorded calls and turns each analytics event into one line: its
 * first two arguments, joined by a space.
 */
#include "tests/support/events.h"

namespace test {

std::vector<std::string> TakeEvents() {
  std::vector<std::string> events;
  for (const platform::NativeCall& call : core::ProjectContext::Get<platform::SimulatedDevice>().TakeCalls())
    if (call.method == "Analytics.AnalyticsSendEvent")
      events.push_back(std::get<std::string>(call.arguments[0]) + " " +
                       std::get<std::string>(call.arguments[1]));
  return events;
}

}  // namespace test
