// Prepares text for the tournament windows.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "base/colour.h"

namespace tournaments {

// Inserts the number of remaining levels into the pattern and colours the part between its <c_desc_h> tags.
// In Arabic, this part gets a line of its own, and the text after it is left out. The result must still be
// passed to ui::ToDisplayText.
std::string FormatHighlightedGamesLeft(std::string pattern, int count, base::Colour highlight, float alpha,
                                       bool isArabic);
std::string FormatGamesLeft(std::string pattern, int count);

// Returns the text if it fits into `maxWidth`. If it doesn't, returns as much of it as fits, followed by the
// ellipsis. A letter is never separated from its accents.
std::string GetTrunkedText(std::string_view text, std::string_view ellipsis, float maxWidth,
                           const std::function<float(const std::string&)>& measureWidth);

// Prepares a user's name for display. Replaces characters that could start a tag or a new line. Connects
// Arabic letters even if the game is in another language.
std::string PrepareNameForDisplay(std::string name);

}  // namespace tournaments
