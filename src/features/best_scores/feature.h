// This feature shows the player's best scores of the day, the week, the month and all time.
#pragma once

#include "core/services/binding.h"

namespace best_scores {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace best_scores
