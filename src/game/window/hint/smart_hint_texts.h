// Creates the text of a hint's explanation in the player's language.
#pragma once

#include <string>

#include "base/colour.h"
#include "game/hints/explanation.h"
#include "ui/texts/localization_controller.h"

namespace game {

struct HintTextColours {
  base::Colour Zones;  // of words for an area of the board, such as "row"
  base::Colour Cells;  // of words for the highlighted cells and digits
};

std::string FormatHintText(const ui::LocalizationController& localization, const HintText& text,
                           const HintTextColours& colours);

}  // namespace game
