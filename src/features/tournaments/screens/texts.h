// Texts that several of the screens put together.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "base/colour.h"

namespace tournaments {

// The games that are left, between <c_desc_h> marks in the pattern; not yet shaped. Arabic has them on a
// line of their own, and nothing after them.
std::string HighlightGamesLeft(std::string pattern, int count, base::Colour highlight, float alpha,
                               bool isArabic);
std::string PlainGamesLeft(std::string pattern, int count);

// The text if it fits, else as much of it as fits with the postfix. It is cut between characters, and none
// loses its marks.
std::string GetTrunkedText(std::string_view text, std::string_view postfix, float maxWidth,
                           const std::function<float(const std::string&)>& widthOf);

// Somebody's name as a Text takes it: it can't bring tags or lines, and Arabic is joined in every language.
std::string NameForDisplay(std::string name);

}  // namespace tournaments
