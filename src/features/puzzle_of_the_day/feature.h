// Adds the puzzle of the day to the game: one puzzle for each day, with leaderboards.
#pragma once

#include "core/services/binding.h"

namespace puzzle_of_the_day {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace puzzle_of_the_day
