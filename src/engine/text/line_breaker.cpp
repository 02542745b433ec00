#include "engine/text/line_breaker.h"

#include <unicode/ubrk.h>

#include <algorithm>

namespace engine {

namespace {
// The rules for line breaks: the normal ones, and those for Japanese. Japanese is written without spaces, so
// the normal rules would allow a break almost anywhere. The Japanese ones keep phrases together.
constexpr std::array LineBreakRules{"", "ja@lw=phrase"};
constexpr std::size_t NormalRules = 0;
constexpr std::size_t JapaneseRules = 1;

bool IsKana(char32_t c) {
  return c >= 0x3040 && c <= 0x30FF;
}
bool IsHiragana(char32_t c) {
  return c >= 0x3040 && c <= 0x309F;
}
bool IsKanji(char32_t c) {
  return c >= 0x4E00 && c <= 0x9FFF;
}

// Returns whether a Japanese line may be broken between these characters. The phrases that ICU finds
// sometimes begin inside a word, such as いる in 空いている.
bool MayBeginPhrase(char32_t previous, char32_t first) {
  const auto isPreviousOneOf = [previous](std::u32string_view characters) {
    return characters.find(previous) != std::u32string_view::npos;
  };
  // Hiragana usually continues the word before it, for example as an ending, but not after these particles.
  if (IsHiragana(first)) return isPreviousOneOf(U"をがにへ、。・！？… \u3000\n");
  // Kanji often continue a word after other kanji, and after the hiragana in お試し, 行き詰まる and 読み込む.
  return !IsKanji(first) || !(IsKanji(previous) || isPreviousOneOf(U"おきみ"));
}
}  // namespace

LineBreaker::~LineBreaker() {
  for (UBreakIterator* iterator : _iterators)
    if (iterator) ubrk_close(iterator);
}

// Converts the text to UTF-16, which the iterators expect.
void LineBreaker::SetText(std::u32string_view text) {
  _utf16.clear();
  _codePoints.clear();
  for (std::size_t i = 0; i < text.size(); ++i) {
    const char32_t character = text[i];
    const bool needsTwoUnits = character > 0xFFFF;
    if (needsTwoUnits) {
      _utf16.push_back(static_cast<char16_t>(0xD7C0 + (character >> 10)));
      _codePoints.push_back(static_cast<std::uint32_t>(i));
    }
    const char32_t lastUnit = needsTwoUnits ? 0xDC00 + (character & 0x3FF) : character;
    _utf16.push_back(static_cast<char16_t>(lastUnit));
    _codePoints.push_back(static_cast<std::uint32_t>(i));
  }
}

void LineBreaker::FindBreaks(std::u32string_view text, std::vector<bool>& mayBreakAfter) {
  UErrorCode status = U_ZERO_ERROR;
  const std::size_t rules = std::ranges::any_of(text, IsKana) ? JapaneseRules : NormalRules;
  UBreakIterator*& iterator = _iterators.at(rules);
  if (!iterator) iterator = ubrk_open(UBRK_LINE, LineBreakRules[rules], nullptr, 0, &status);
  mayBreakAfter.assign(text.size(), false);
  SetText(text);
  ubrk_setText(iterator, _utf16.data(), static_cast<int>(_utf16.size()), &status);
  if (U_FAILURE(status)) return;
  for (int lineEnd = ubrk_next(iterator); lineEnd != UBRK_DONE; lineEnd = ubrk_next(iterator)) {
    const std::size_t last = _codePoints[static_cast<std::size_t>(lineEnd - 1)];
    const bool isEnd = last + 1 == text.size();
    mayBreakAfter[last] = rules == NormalRules || isEnd || MayBeginPhrase(text[last], text[last + 1]);
  }
}

}  // namespace engine
