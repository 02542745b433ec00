// The team race: a live event in which the player's team competes against four others. Each level that the
// player wins adds to the team's score.
#pragma once

#include "core/services/binding.h"

namespace team_race {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace team_race
