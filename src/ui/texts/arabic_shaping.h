// Arabic as the engine draws it: letters joined, in the order in which they are seen from left to right.
//
//   ShapeArabic("<b>المستوى</b> {0}", false, false)   "{0} <b>ىوتسملا</b>" with joined letters
//
// Each line by itself, and whatever is no Arabic reads on as it did: words, numbers with their signs, tags
// and placeholders. A shaped text must not be shaped again.
#pragma once

#include <string>
#include <string_view>

namespace ui {

// `keepMarks`: the small signs for vowels, which interface texts do without. `hinduDigits`: Arabic digits,
// not in placeholders.
std::string ShapeArabic(std::string_view text, bool keepMarks, bool hinduDigits);

}  // namespace ui
