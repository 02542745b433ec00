// The texts on the screen that a player can't read whole: cut short, larger than their place, or shrunk too
// far. A missing key or character is not looked for, since the game logs it.
#pragma once

#include <string>
#include <vector>

#include "tools/drive/screen.h"

namespace drive {

// One sentence for each: "pause/title 'Spielpause' is larger than its place".
std::vector<std::string> FindCutTexts(const Screen& screen);

}  // namespace drive
