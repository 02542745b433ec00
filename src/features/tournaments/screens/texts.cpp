/*
 * Turns translated patterns and user names into strings for the tournament windows. The two
 * functions for remaining games replace the highlight tags of a pattern, with colour tags or with
 * nothing, and share InsertCount() for the number. Truncation and name preparation work on code
 * points instead of bytes, so that a multi-byte character is never split. The functions keep no
 * state, and the caller supplies the width measurement.
 */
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
std::string InsertCount(std::string pattern, int count) {
  return count == 1 ? pattern : base::Format(pattern, count);
}

// Starts a new line with the highlighted part, and leaves out the text after it.
std::string PutHighlightOnNewLine(const std::string& pattern, int count, const std::string& colourTag) {
  const std::size_t beginTag = pattern.find(HighlightBegin);
  const std::size_t endTag = pattern.find(HighlightEnd, beginTag);
  // Covers a missing opening tag too: `beginTag` is then npos, and a search that starts at npos
  // finds nothing.
  if (endTag == std::string::npos) return pattern;
  const std::size_t highlightStart = beginTag + HighlightBegin.size();
  const std::string highlight = pattern.substr(highlightStart, endTag - highlightStart);
  // Only the highlighted part receives the number. With a count of 5, "Win <c_desc_h>{0}
  // levels</c_desc_h> more" becomes "Win ", a line break, the colour tag, "5 levels" and the
  // closing tag; " more" is dropped.
  return pattern.substr(0, beginTag) + "\n" + colourTag + InsertCount(highlight, count) + "</color>";
}

// Returns true if a character modifies the one before it. This applies to accents, Arabic and Devanagari
// vowel signs, joiners, Japanese voicing marks, and variation selectors.
bool ModifiesPreviousLetter(char32_t character) {
  constexpr std::array<std::pair<char32_t, char32_t>, 8> Marks{{{0x300, 0x36F},
                                                                {0x64B, 0x65F},
                                                                {0x900, 0x903},
                                                                {0x93A, 0x93C},
                                                                {0x93E, 0x94F},
                                                                {0x200C, 0x200D},
                                                                {0x3099, 0x309A},
                                                                {0xFE00, 0xFE0F}}};
  return std::ranges::any_of(
      Marks, [character](auto range) { return character >= range.first && character <= range.second; });
}

}  // namespace

std::string FormatHighlightedGamesLeft(std::string pattern, int count, base::Colour highlight, float alpha,
                                       bool isArabic) {
  // Expects channels from 0 to 1, which give the two hex digits the tags need. The fraction is cut
  // off: 0.5 gives 127, written as 7F.
  const auto toByte = [](float channel) { return static_cast<int>(channel * 255); };
  const std::string colourTag = base::Format("<color=#{0:X2}{1:X2}{2:X2}>", toByte(highlight.r),
                                             toByte(highlight.g), toByte(highlight.b));
  const std::string alphaTag = base::Format("<alpha=#{0:X2}>", toByte(alpha));
  if (isArabic) return alphaTag + PutHighlightOnNewLine(pattern, count, colourTag);
  pattern = base::Replace(std::move(pattern), HighlightBegin, colourTag);
  // The alpha tag is repeated after the highlight, so that the text behind it is drawn with
  // `alpha` as well.
  pattern = base::Replace(std::move(pattern), HighlightEnd, "</color>" + alphaTag);
  return alphaTag + InsertCount(std::move(pattern), count);
}

std::string FormatGamesLeft(std::string pattern, int count) {
  return InsertCount(base::Replace(base::Replace(std::move(pattern), HighlightBegin, ""), HighlightEnd, ""),
                     count);
}

std::string GetTrunkedText(std::string_view text, std::string_view ellipsis, float maxWidth,
                           const std::function<float(const std::string&)>& measureWidth) {
  // The ellipsis isn't counted here, so a text that just fits is returned whole.
  if (measureWidth(std::string(text)) <= maxWidth) return std::string(text);
  const std::u32string characters = base::ToCodePoints(text);
  const auto truncateTo = [&](std::size_t count) {
    return base::ToUtf8(std::u32string_view(characters).substr(0, count)).append(ellipsis);
  };
  // Binary search for the longest cut that fits with its ellipsis. A cut at `tooLongCount` is
  // treated as too long, and one at `fittingCount` has been measured to fit, unless it is still 0.
  // With 10 characters, the first cut tried is 5; if it fits, the next is 7. Afterwards the cut
  // moves left while the first dropped character is a mark: for "e" and a combining accent, a cut
  // at 1 becomes 0.
  std::size_t fittingCount = 0;
  std::size_t tooLongCount = characters.size();
  while (tooLongCount > fittingCount + 1) {
    const std::size_t middle = (fittingCount + tooLongCount) / 2;
    const bool fits = measureWidth(truncateTo(middle)) < maxWidth;
    if (fits)
      fittingCount = middle;
    else
      tooLongCount = middle;
  }
  while (fittingCount > 0 && ModifiesPreviousLetter(characters[fittingCount])) --fittingCount;
  // If not even one character fits, this is the ellipsis alone, whatever its width.
  return truncateTo(fittingCount);
}

std::string PrepareNameForDisplay(std::string name) {
  std::u32string characters = base::ToCodePoints(name);
  std::ranges::replace(characters, U'<', U'‹');
  // Line breaks and tabs are below the space character, so they become spaces here.
  std::ranges::replace_if(
      characters, [](char32_t character) { return character < U' '; }, U' ');
  name = base::ToUtf8(characters);
  // One character from this range is enough to have the whole name shaped. It runs after the
  // replacements, so the shaping gets the cleaned name.
  const bool hasArabic = std::ranges::any_of(
      characters, [](char32_t character) { return character >= 0x600 && character <= 0x6FF; });
  constexpr bool keepsMarks = false, usesHinduDigits = false;
  return hasArabic ? ui::ShapeArabic(name, keepsMarks, usesHinduDigits) : name;
}

}  // namespace tournaments
