// Mends tags and placeholders of Arabic texts that were turned around as if they were words, as texts from
// elsewhere may be. Those of ShapeArabic() are whole, and texts written from left to right stay as they are.
//
//   FixArabic(">/b<ىلوأ>b<")   "<b>ىلوأ</b>"
#pragma once

#include <string>
#include <string_view>

namespace ui {

std::string FixArabic(std::string_view original);

// Its steps: the brackets of tags, the slashes of closing ones, the braces of placeholders with what belongs
// to their number.
std::u32string FixArabicHtmlBraces(std::u32string_view original);
std::u32string FixArabicTagSlashes(std::u32string_view original);
std::u32string FixArabicFigureBraces(std::u32string_view original);

// Writes the colour tags "<color=#{1}>…</color>" of a pattern so that turning the text around makes them
// right.
std::string PrepareColorTagForArabic(std::string_view text, int colorIndex);

}  // namespace ui
