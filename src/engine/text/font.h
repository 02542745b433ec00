// A font file with its distance fields. Those of every character that the texts use are baked into the
// packages; others are made when first needed. What a font lacks comes from the fallback fonts.
//
//   std::unique_ptr<Font> font = LoadFont(engine, "fonts/manrope-semibold", bytes);
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/geometry.h"
#include "base/ref.h"

namespace engine {

class Engine;
class Font;

// All lengths as fractions of the em.
struct Glyph {
  base::Rect plane;    // where its field lies, from the pen on the baseline; empty for a blank
  base::Rect texture;  // on the glyph pages
};

struct ShapedGlyph {
  std::uint32_t glyph = 0;
  const Font* font = nullptr;  // the one that has it
  std::uint32_t cluster = 0;   // index of its first code point in the shaped run
  float advance = 0;
  base::Vec2 offset;
};

struct ShapeOptions {
  bool hasTabularDigits = false;  // all as wide as each other, for times and counters
  bool hasLigatures = true;       // off where characters are spaced one by one
};

class Font : public base::Tracked {
 public:
  virtual ~Font() = default;
  virtual float Ascent() const = 0;
  virtual float Descent() const = 0;  // below the baseline, positive
  virtual float LineHeight() const = 0;
  virtual float CapHeight() const = 0;
  virtual bool IsBold() const = 0;
  virtual bool Has(char32_t character) const = 0;
  // Left to right, as the code points stand; letters shaped by the game count as having no script.
  virtual void Shape(std::u32string_view run, ShapeOptions options, std::vector<ShapedGlyph>& out) const = 0;
  virtual const Glyph& GetGlyph(std::uint32_t glyph) const = 0;
};

// From a plain font file or a baked one. None when it is damaged, with a log line that names it.
std::unique_ptr<Font> LoadFont(Engine& engine, std::string_view name, std::vector<std::uint8_t> file);

// One file with a font and the distance fields of these characters, however they are shaped or set. `face` is
// its number in a collection. Of a font much larger than what is asked for, only those characters are kept.
// None when the font is damaged.
std::optional<std::vector<std::uint8_t>> BakeFont(std::span<const std::uint8_t> fontFile, int face,
                                                  std::u32string_view characters);

// Names of fonts to try for characters that a font lacks, first one first; a bold font prefers bold ones.
void SetFallbackFonts(Engine& engine, std::vector<std::string> fonts);

}  // namespace engine
