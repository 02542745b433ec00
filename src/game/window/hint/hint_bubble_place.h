// Finds a place for the bubble that recommends explained hints.
#pragma once

#include "engine/scene/node.h"

namespace game {

// Makes the bubble as wide as its text, and moves it horizontally as close to the hint button as possible.
// The bubble never reaches beyond the digit buttons.
void AlignBubbleWithHintButton(engine::Node& bubble, const engine::Node& hintButton);

}  // namespace game
