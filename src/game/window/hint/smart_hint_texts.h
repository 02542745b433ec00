// Creates the text of a hint's explanation in the player's language, with highlighted words and the hint's
// digits. `zoneColour` is the colour for words that name an area of the board.
#pragma once

#include <string>

#include "base/colour.h"
#include "game/hints/explanation.h"
#include "ui/texts/localization_controller.h"

namespace game {

std::string FormatHintText(const ui::LocalizationController& localization, const HintText& text,
                           base::Colour zoneColour);

}  // namespace game
