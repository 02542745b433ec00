// Prepares Arabic text for the engine, which can only draw characters from left to right. Joins the letters
// and puts them in the order they appear on the screen.
//
//   ShapeArabic("<b>المستوى</b> {0}", /*keepsMarks*/ false, /*usesHinduDigits*/ false)
//     returns "{0} <b>ىوتسملا</b>" with joined letters
//
// Other words, numbers, tags and placeholders stay readable. Don't shape a text twice.
#pragma once

#include <string>
#include <string_view>

namespace ui {

// `keepsMarks` keeps the small vowel marks, which user interfaces usually omit. `usesHinduDigits` replaces
// Western digits with Arabic-Indic ones, for example 3 with ٣.
std::string ShapeArabic(std::string_view text, bool keepsMarks, bool usesHinduDigits);

}  // namespace ui
