// Adds the team race to the game. In this live event, the player's team competes against four others, and
// each level that the player wins adds to the team's score.
#pragma once

#include "core/services/binding.h"

namespace team_race {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace team_race
