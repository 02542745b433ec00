// A font whose glyphs are stored as distance fields, which makes them sharp at every size. The build creates
// the fields for all characters in the game's text. The fields for other characters are created when they are
// first needed. If a font doesn't contain a character, it is taken from a fallback font.
//
//   const Font* font = engine.GetAssets().Find<Font>("fonts/manrope-semibold");
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "base/geometry.h"
#include "base/ref.h"
#include "base/vdr/vdr_mapping.h"

namespace engine {

class Engine;
class Font;

// All lengths in this file are fractions of the em, except those of `texture`.
struct Glyph {
  base::Rect bounds;   // the rectangle of the glyph, relative to the pen on the baseline; empty for a space
  base::Rect texture;  // where the glyph is stored on the glyph pages
};

struct ShapedGlyph {
  std::uint32_t glyph = 0;
  const Font* font = nullptr;  // the font that contains the glyph
  std::uint32_t cluster = 0;   // index of its first code point in the shaped text
  float advance = 0;
  base::Vec2 offset;
};

struct ShapeOptions {
  bool hasTabularDigits = false;  // all digits have the same width, for times and counters
  bool hasLigatures = true;       // must be false for text with custom letter spacing
  bool operator==(const ShapeOptions&) const = default;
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
  // Converts code points to glyphs, from left to right in the given order. Letters of right-to-left scripts
  // must already be in their joined forms, because this function doesn't join them.
  virtual void Shape(std::u32string_view text, ShapeOptions options,
                     std::vector<ShapedGlyph>& glyphs) const = 0;
  virtual const Glyph& GetGlyph(std::uint32_t glyph) const = 0;
};

// Loads a normal font file, or one that BakeFont has created. If it is damaged, logs an error that mentions
// `name` and returns null.
std::unique_ptr<Font> LoadFont(Engine& engine, std::string_view name, base::OwnedBytes file);

}  // namespace engine
