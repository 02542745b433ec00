// This feature sends data to analytics at the start of each session.
#pragma once

#include "core/services/binding.h"

namespace session_analytics {

void Bind(core::Binding& project);

}  // namespace session_analytics
