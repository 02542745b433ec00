// Prepares Arabic text for the engine, which can only draw characters from left to right. Joins the letters
// and puts them in the order they appear on the screen.
//
//   ShapeArabic("<b>المستوى</b> {0}", false, false)   "{0} <b>ىوتسملا</b>" with joined letters
//
// Each line is processed separately. Everything that isn't Arabic stays readable: other words, numbers with
// their signs, tags and placeholders. Don't shape a text twice.
#pragma once

#include <string>
#include <string_view>

namespace ui {

// With `keepsMarks`, keeps the small vowel marks, which are usually omitted in user interfaces. With
// `usesHinduDigits`, converts digits to Hindu digits, except in placeholders.
std::string ShapeArabic(std::string_view text, bool keepsMarks, bool usesHinduDigits);

}  // namespace ui
