// Prepares Arabic text for the engine, which draws characters from left to right. Joins the letters and puts
// them into the order in which they appear from left to right.
//
//   ShapeArabic("<b>المستوى</b> {0}", false, false)   "{0} <b>ىوتسملا</b>" with joined letters
//
// Each line is processed separately. Everything that isn't Arabic stays readable: other words, numbers with
// their signs, tags and placeholders. Don't shape a text twice.
#pragma once

#include <string>
#include <string_view>

namespace ui {

// `keepMarks`: keep the small marks for vowels, which texts of the user interface usually omit.
// `hinduDigits`: convert digits to Hindu digits, except in placeholders.
std::string ShapeArabic(std::string_view text, bool keepMarks, bool hinduDigits);

}  // namespace ui
