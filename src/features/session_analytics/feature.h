// What analytics hear at the start of a session.
#pragma once

#include "core/services/binding.h"

namespace session_analytics {

void Bind(core::Binding& project);

}  // namespace session_analytics
