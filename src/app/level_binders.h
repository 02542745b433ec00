// The binders of the levels, of the player's games, and of the road from the menu into a level.
#pragma once

#include "app/binding.h"

namespace app {

void BindLevelsPack(Binding& project);  // wave one
void BindSaves(Binding& project);       // wave two, with the database
void BindHints(Binding& project);       // wave three: before the levels
void BindLevels(Binding& project);
void BindLevelRules(Binding& project);     // what a running level asks for
void BindStartOfLevels(Binding& project);  // after the sleep controller

}  // namespace app
