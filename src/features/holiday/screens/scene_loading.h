// Loads the pictures of the holiday scene, and then shows it.
#pragma once

#include "engine/motion/routine.h"
#include "features/holiday/screens/appear_animation.h"
#include "features/holiday/screens/reveal.h"

namespace holiday {

struct EventPreparationData;

// Shows the scene as the player last saw it. The screen stays covered until all pictures are loaded,
// including those of the items that the next reveal shows. `resources` must belong to `event`.
engine::Routine ShowScene(std::shared_ptr<PreparationEvent> event, const EventPreparationData& resources,
                          RevealParts parts, EventPreparationScreenAppearAnimation& cover);

}  // namespace holiday
