// This feature animates the points that the player earns in a level.
#pragma once

#include "core/services/binding.h"

namespace score_animation {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace score_animation
