// What the running game has told analytics.
#pragma once

#include <string>
#include <vector>

#include "core/services/project_context.h"
#include "platform/native/native_stand_in.h"

namespace test {

// Since the last time: `g_screen {"screen":"start","from":""}`.
std::vector<std::string> TakeEvents();

}  // namespace test
