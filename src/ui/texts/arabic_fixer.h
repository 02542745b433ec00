// Repairs tags and placeholders in Arabic text. If a string wasn't prepared by ShapeArabic(), it may have
// been reversed as a whole, including its tags and placeholders. Correct strings usually stay unchanged, but
// two tags of the same type are always treated as a pair: `<br>a<br>` becomes `<br>a</br>`, and nested colour
// tags are damaged.
//
//   FixArabic(">/b<ىلوأ>b<")   "<b>ىلوأ</b>"
#pragma once

#include <string>
#include <string_view>

namespace ui {

std::string FixArabic(std::string_view original);

// FixArabic() calls these three functions in this order. They repair the brackets of tags, then the slashes
// of closing tags, then placeholders with their braces, numbers and percent signs.
std::u32string FixArabicHtmlBraces(std::u32string_view original);
std::u32string FixArabicTagSlashes(std::u32string_view original);
std::u32string FixArabicFigureBraces(std::u32string_view original);

// Reverses the colour tags "<color=#{1}>…</color>" of a format string, so that they are correct again after
// the whole text has been reversed.
std::string PrepareColorTagForArabic(std::string_view text, int colorIndex);

}  // namespace ui
