// Reads the analytics events that the running game has sent.
#pragma once

#include <string>
#include <vector>

#include "core/services/project_context.h"
#include "platform/simulated_device/simulated_device.h"

namespace test {

// Returns the recorded analytics events, for example `g_screen {"screen":"start","from":""}`. Then forgets
// all recorded calls to the simulated device.
std::vector<std::string> TakeEvents();

}  // namespace test
