// Creates the text of a hint's explanation in the player's language. `zoneColour` highlights words for an
// area of the board, such as "row".
#pragma once

#include <string>

#include "base/colour.h"
#include "game/hints/explanation.h"
#include "ui/texts/localization_controller.h"

namespace game {

std::string FormatHintText(const ui::LocalizationController& localization, const HintText& text,
                           base::Colour zoneColour);

}  // namespace game
