// Creates the texts of an explanation in the player's language. They contain highlighted words and the digits
// of the hint. `zoneColour` is the colour for words that name an area of the board.
#pragma once

#include <string>

#include "base/colour.h"
#include "game/hints/explanation.h"
#include "ui/texts/localization_controller.h"

namespace game {

std::string HintTextOf(const ui::LocalizationController& localization, const HintText& text,
                       base::Colour zoneColour);

}  // namespace game
