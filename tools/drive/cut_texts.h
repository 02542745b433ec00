// Finds visible texts that a player can't read completely. Missing text keys and characters aren't checked
// here, because the game logs them itself.
#pragma once

#include <string>
#include <vector>

#include "tools/drive/screen.h"

namespace drive {

// Returns one sentence for each of these texts, such as "pause/title 'Spielpause' is larger than its place".
std::vector<std::string> FindCutTexts(const Screen& screen);

}  // namespace drive
