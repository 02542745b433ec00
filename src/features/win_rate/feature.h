// This feature provides the percentage of players who solve a level.
#pragma once

#include "core/services/binding.h"

namespace win_rate {

void Bind(core::Binding& project);

}  // namespace win_rate
