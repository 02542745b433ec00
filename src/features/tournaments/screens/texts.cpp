#include "features/tournaments/screens/texts.h"

#include <algorithm>
#include <array>

#include "base/text.h"
#include "ui/texts/arabic_shaping.h"

namespace tournaments {

namespace {

constexpr std::string_view HighlightBegin = "<c_desc_h>";
constexpr std::string_view HighlightEnd = "</c_desc_h>";

// Inserts the number of levels into the text. The text for exactly one level has no placeholder for the
// number.
std::string WithCount(std::string pattern, int count) {
  return count == 1 ? pattern : base::Format(pattern, count);
}

// Returns whether a character modifies the one before it. This applies to accents, Arabic and Devanagari
// vowel signs, joiners, Japanese voicing marks, and variation selectors.
bool ModifiesPreviousLetter(char32_t c) {
  constexpr std::array<std::pair<char32_t, char32_t>, 8> Marks{{{0x300, 0x36F},
                                                                {0x64B, 0x65F},
                                                                {0x900, 0x903},
                                                                {0x93A, 0x93C},
                                                                {0x93E, 0x94F},
                                                                {0x200C, 0x200D},
                                                                {0x3099, 0x309A},
                                                                {0xFE00, 0xFE0F}}};
  return std::ranges::any_of(Marks, [c](auto range) { return c >= range.first && c <= range.second; });
}

}  // namespace

std::string HighlightGamesLeft(std::string pattern, int count, base::Colour highlight, float alpha,
                               bool isArabic) {
  const auto toByte = [](float channel) { return static_cast<int>(channel * 255); };
  const std::string colourTag = base::Format("<color=#{0:X2}{1:X2}{2:X2}>", toByte(highlight.r),
                                             toByte(highlight.g), toByte(highlight.b));
  const std::string alphaTag = base::Format("<alpha=#{0:X2}>", toByte(alpha));
  if (!isArabic) {
    pattern = base::Replace(std::move(pattern), HighlightBegin, colourTag);
    return alphaTag +
           WithCount(base::Replace(std::move(pattern), HighlightEnd, "</color>" + alphaTag), count);
  }
  const std::size_t begin = pattern.find(HighlightBegin);
  const std::size_t end = pattern.find(HighlightEnd, begin);
  if (end == std::string::npos) return alphaTag + pattern;
  const std::size_t inner = begin + HighlightBegin.size();
  return alphaTag + pattern.substr(0, begin) + "\n" + colourTag +
         WithCount(pattern.substr(inner, end - inner), count) + "</color>";
}

std::string PlainGamesLeft(std::string pattern, int count) {
  return WithCount(base::Replace(base::Replace(std::move(pattern), HighlightBegin, ""), HighlightEnd, ""),
                   count);
}

std::string GetTrunkedText(std::string_view text, std::string_view postfix, float maxWidth,
                           const std::function<float(const std::string&)>& widthOf) {
  if (widthOf(std::string(text)) <= maxWidth) return std::string(text);
  const std::u32string letters = base::ToCodePoints(text);
  const auto cutAt = [&](std::size_t count) {
    return base::ToUtf8(std::u32string_view(letters).substr(0, count)).append(postfix);
  };
  std::size_t fits = 0;
  for (std::size_t tooMany = letters.size(); tooMany > fits + 1;) {
    const std::size_t middle = (fits + tooMany) / 2;
    (widthOf(cutAt(middle)) < maxWidth ? fits : tooMany) = middle;
  }
  while (fits > 0 && ModifiesPreviousLetter(letters[fits])) --fits;
  return cutAt(fits);
}

std::string NameForDisplay(std::string name) {
  std::u32string letters = base::ToCodePoints(name);
  std::ranges::replace(letters, U'<', U'‹');
  std::ranges::replace_if(
      letters, [](char32_t c) { return c < U' '; }, U' ');
  name = base::ToUtf8(letters);
  const bool hasArabic = std::ranges::any_of(letters, [](char32_t c) { return c >= 0x600 && c <= 0x6FF; });
  return hasArabic ? ui::ShapeArabic(name, false, false) : name;
}

}  // namespace tournaments
