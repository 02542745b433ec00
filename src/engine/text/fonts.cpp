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
constexpr std::size_t NormalRules = 0;
constexpr std::size_t JapaneseRules = 1;

bool IsKana(char32_t c) {
  return c >= 0x3040 && c <= 0x30FF;
}
}  // namespace

struct Fonts::LineBreaker {
  std::array<UBreakIterator*, LineBreakRules.size()> iterators{};
  std::u16string text;
  std::vector<std::uint32_t> codePoints;  // for each UTF-16 code unit, the index of its code point

  void SetText(std::u32string_view newText) {
    text.clear();
    codePoints.clear();
    for (std::size_t i = 0; i < newText.size(); ++i) {
      const char32_t character = newText[i];
      const bool needsTwoUnits = character > 0xFFFF;
      if (needsTwoUnits) {
        text.push_back(static_cast<char16_t>(0xD7C0 + (character >> 10)));
        codePoints.push_back(static_cast<std::uint32_t>(i));
      }
      const char32_t lastUnit = needsTwoUnits ? 0xDC00 + (character & 0x3FF) : character;
      text.push_back(static_cast<char16_t>(lastUnit));
      codePoints.push_back(static_cast<std::uint32_t>(i));
    }
  }

  ~LineBreaker() {
    for (UBreakIterator* iterator : iterators)
      if (iterator) ubrk_close(iterator);
  }
};

Fonts::Fonts(Engine& engine) : _engine(engine) {}
Fonts::~Fonts() = default;

void Fonts::SetFallbacks(std::vector<std::string> fonts) {
  _fallbacks.clear();
  for (std::string& font : fonts) _fallbacks.emplace_back(std::move(font));
  ++*changes;
  _engine.GetRenderer().RequestRedraw();
}

const Font& Fonts::ChooseFont(const Font& font, char32_t character) {
  if (font.Has(character)) return font;
  const bool isInvisible =
      u_hasBinaryProperty(static_cast<UChar32>(character), UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
  if (isInvisible) return font;
  const Font* fallbackOfOtherWeight = nullptr;
  for (const Asset<Font>& fallback : _fallbacks) {
    const Font* candidate = fallback.Get();
    if (!candidate || !candidate->Has(character)) continue;
    if (candidate->IsBold() == font.IsBold()) return *candidate;
    if (!fallbackOfOtherWeight) fallbackOfOtherWeight = candidate;
  }
  if (fallbackOfOtherWeight) return *fallbackOfOtherWeight;
  ReportMissing(character);
  return font;
}

void Fonts::ReportMissing(char32_t character) {
  const bool isFirstReport = _missing.insert(character).second;
  if (!isFirstReport) return;
  std::array<char, 16> code{};
  std::snprintf(code.data(), code.size(), "U+%04X", static_cast<unsigned>(character));
  base::LogWarning("Fonts.FontFor", std::string("no font has the character ") + code.data());
}

void Fonts::FindBreaks(std::u32string_view text, std::vector<bool>& mayBreakAfter) {
  if (!_lineBreaker) _lineBreaker = std::make_unique<LineBreaker>();
  LineBreaker& breaker = *_lineBreaker;
  UErrorCode status = U_ZERO_ERROR;
  const std::size_t rules = std::ranges::any_of(text, IsKana) ? JapaneseRules : NormalRules;
  UBreakIterator*& iterator = breaker.iterators[rules];
  if (!iterator) iterator = ubrk_open(UBRK_LINE, LineBreakRules[rules], nullptr, 0, &status);
  mayBreakAfter.assign(text.size(), false);
  breaker.SetText(text);
  ubrk_setText(iterator, breaker.text.data(), static_cast<int>(breaker.text.size()), &status);
  if (U_FAILURE(status)) return;
  for (int lineEnd = ubrk_next(iterator); lineEnd != UBRK_DONE; lineEnd = ubrk_next(iterator)) {
    const auto lastUnit = static_cast<std::size_t>(lineEnd - 1);
    mayBreakAfter[breaker.codePoints[lastUnit]] = true;
  }
}

}  // namespace engine
