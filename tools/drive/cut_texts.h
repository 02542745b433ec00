// Finds visible text that players can't read properly because it is cut off, too large or too small.
#pragma once

#include <string>
#include <vector>

#include "tools/drive/screen.h"

namespace drive {

// Returns one message for each unreadable text, such as "pause/title 'Spielpause' is larger than its node".
std::vector<std::string> FindUnreadableTexts(const Screen& screen);

}  // namespace drive
