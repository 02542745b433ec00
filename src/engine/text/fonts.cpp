#include "engine/text/fonts.h"

#include <unicode/ubrk.h>
#include <unicode/uchar.h>

#include <algorithm>
#include <array>
#include <cstdio>

#include "base/runtime.h"
#include "engine/content/assets.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"

namespace engine {

namespace {
// The rules for line breaks: the normal ones, and those for Japanese. Japanese is written without spaces, so
// the normal rules would allow a break almost anywhere. The Japanese ones keep phrases together.
constexpr std::array LineBreakRules{"", "ja@lw=phrase"};
bool IsKana(char32_t c) {
  return c >= 0x3040 && c <= 0x30FF;
}
}  // namespace

struct Fonts::LineBreaker {
  std::array<UBreakIterator*, LineBreakRules.size()> iterators{};
  std::u16string text;
  std::vector<std::uint32_t> codePoints;  // for each UTF-16 code unit, the index of its code point
  ~LineBreaker() {
    for (UBreakIterator* iterator : iterators)
      if (iterator) ubrk_close(iterator);
  }
};

Fonts::Fonts() = default;
Fonts::~Fonts() = default;

const Font& Fonts::ChooseFont(const Font& font, char32_t character) {
  if (font.Has(character) ||
      u_hasBinaryProperty(static_cast<UChar32>(character), UCHAR_DEFAULT_IGNORABLE_CODE_POINT))
    return font;
  const Font* fallbackFont = nullptr;
  for (const Asset<Font>& fallback : fallbacks) {
    const Font* candidate = fallback.Get();
    if (!candidate || !candidate->Has(character)) continue;
    if (candidate->IsBold() == font.IsBold()) return *candidate;
    if (!fallbackFont) fallbackFont = candidate;
  }
  if (fallbackFont) return *fallbackFont;
  if (_missing.insert(character).second) {
    std::array<char, 16> code{};
    std::snprintf(code.data(), code.size(), "U+%04X", static_cast<unsigned>(character));
    base::LogWarning("Fonts.FontFor", std::string("no font has the character ") + code.data());
  }
  return font;
}

void Fonts::FindBreaks(std::u32string_view text, std::vector<bool>& mayBreakAfter) {
  if (!_lineBreaker) _lineBreaker = std::make_unique<LineBreaker>();
  LineBreaker& breaker = *_lineBreaker;
  UErrorCode status = U_ZERO_ERROR;
  const std::size_t ruleIndex = std::ranges::any_of(text, IsKana);
  UBreakIterator*& iterator = breaker.iterators[ruleIndex];
  if (!iterator) iterator = ubrk_open(UBRK_LINE, LineBreakRules[ruleIndex], nullptr, 0, &status);
  mayBreakAfter.assign(text.size(), false);
  breaker.text.clear();
  breaker.codePoints.clear();
  for (std::size_t i = 0; i < text.size(); ++i) {
    const char32_t character = text[i];
    if (character > 0xFFFF) {
      breaker.text.push_back(static_cast<char16_t>(0xD7C0 + (character >> 10)));
      breaker.codePoints.push_back(static_cast<std::uint32_t>(i));
    }
    breaker.text.push_back(
        static_cast<char16_t>(character > 0xFFFF ? 0xDC00 + (character & 0x3FF) : character));
    breaker.codePoints.push_back(static_cast<std::uint32_t>(i));
  }
  ubrk_setText(iterator, breaker.text.data(), static_cast<int>(breaker.text.size()), &status);
  if (U_FAILURE(status)) return;
  for (int end = ubrk_next(iterator); end != UBRK_DONE; end = ubrk_next(iterator))
    mayBreakAfter[breaker.codePoints[static_cast<std::size_t>(end - 1)]] = true;
}

void SetFallbackFonts(Engine& engine, std::vector<std::string> fonts) {
  Fonts& sharedFonts = engine.GetRenderer().GetFonts();
  sharedFonts.fallbacks.clear();
  for (std::string& font : fonts) sharedFonts.fallbacks.emplace_back(std::move(font));
  ++*sharedFonts.changes;
  engine.GetRenderer().RequestRedraw();
}

}  // namespace engine
