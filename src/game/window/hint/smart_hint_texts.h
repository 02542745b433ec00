// The sentences of an explanation in the player's language, with their marked words and digits.
#pragma once

#include <string>

#include "base/colour.h"
#include "game/hints/explanation.h"
#include "ui/texts/localization_controller.h"

namespace game {

std::string HintTextOf(const ui::LocalizationController& localization, const HintText& text,
                       base::Colour place);

}  // namespace game
