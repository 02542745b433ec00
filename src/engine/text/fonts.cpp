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
// The rules for line breaks: the normal ones, and those for Japanese, which is written without spaces. The
// Japanese rules keep phrases together. The normal ones would allow a break almost anywhere.
constexpr std::array Rules{"", "ja@lw=phrase"};
bool IsKana(char32_t c) {
  return c >= 0x3040 && c <= 0x30FF;
}
}  // namespace

struct Fonts::Breaks {
  std::array<UBreakIterator*, Rules.size()> iterators{};
  std::u16string text;
  std::vector<std::uint32_t> codePoints;  // for each UTF-16 code unit, the index of its code point
  ~Breaks() {
    for (UBreakIterator* iterator : iterators)
      if (iterator) ubrk_close(iterator);
  }
};

Fonts::Fonts() = default;
Fonts::~Fonts() = default;

const Font& Fonts::FontFor(const Font& font, char32_t character) {
  if (font.Has(character) ||
      u_hasBinaryProperty(static_cast<UChar32>(character), UCHAR_DEFAULT_IGNORABLE_CODE_POINT))
    return font;
  const Font* found = nullptr;
  for (const Asset<Font>& fallback : fallbacks) {
    const Font* other = fallback.Get();
    if (!other || !other->Has(character)) continue;
    if (other->IsBold() == font.IsBold()) return *other;
    if (!found) found = other;
  }
  if (found) return *found;
  if (_missing.insert(character).second) {
    std::array<char, 16> code{};
    std::snprintf(code.data(), code.size(), "U+%04X", static_cast<unsigned>(character));
    base::LogWarning("Fonts.FontFor", std::string("no font has the character ") + code.data());
  }
  return font;
}

void Fonts::FindBreaks(std::u32string_view text, std::vector<bool>& mayBreakAfter) {
  if (!_breaks) _breaks = std::make_unique<Breaks>();
  Breaks& b = *_breaks;
  UErrorCode status = U_ZERO_ERROR;
  const std::size_t rules = std::ranges::any_of(text, IsKana);
  UBreakIterator*& iterator = b.iterators[rules];
  if (!iterator) iterator = ubrk_open(UBRK_LINE, Rules[rules], nullptr, 0, &status);
  mayBreakAfter.assign(text.size(), false);
  b.text.clear();
  b.codePoints.clear();
  for (std::size_t i = 0; i < text.size(); ++i) {
    const char32_t c = text[i];
    if (c > 0xFFFF) {
      b.text.push_back(static_cast<char16_t>(0xD7C0 + (c >> 10)));
      b.codePoints.push_back(static_cast<std::uint32_t>(i));
    }
    b.text.push_back(static_cast<char16_t>(c > 0xFFFF ? 0xDC00 + (c & 0x3FF) : c));
    b.codePoints.push_back(static_cast<std::uint32_t>(i));
  }
  ubrk_setText(iterator, b.text.data(), static_cast<int>(b.text.size()), &status);
  if (U_FAILURE(status)) return;
  for (int end = ubrk_next(iterator); end != UBRK_DONE; end = ubrk_next(iterator))
    mayBreakAfter[b.codePoints[static_cast<std::size_t>(end - 1)]] = true;
}

void SetFallbackFonts(Engine& engine, std::vector<std::string> fonts) {
  Fonts& all = engine.GetRenderer().GetFonts();
  all.fallbacks.clear();
  for (std::string& font : fonts) all.fallbacks.emplace_back(std::move(font));
  ++*all.changes;
  engine.GetRenderer().RequestRedraw();
}

}  // namespace engine
