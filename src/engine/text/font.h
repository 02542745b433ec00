// A font file with its distance fields. Those of every character that the texts use are baked into the
// packages; others are made when first needed. What a font lacks comes from the fallback fonts.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/ref.h"
#include "engine/draw/picture.h"

namespace engine {

class Engine;

// All lengths as fractions of the em.
struct Glyph {
  base::Rect plane;    // where the quad lies, from the pen on the baseline
  base::Rect texture;  // 0..1
  int page = 0;
};

struct ShapedGlyph {
  std::uint32_t glyph = 0;
  const class Font* font = nullptr;  // the fallback that has it
  std::uint32_t cluster = 0;         // index of its first code point in the shaped run
  float advance = 0;
  base::Vec2 offset;
};

class Font : public base::Tracked {
 public:
  virtual ~Font() = default;
  virtual float Ascent() const = 0;
  virtual float Descent() const = 0;  // below the baseline, positive
  virtual float LineHeight() const = 0;
  virtual float CapHeight() const = 0;
  // Left to right, as the code points stand; letters shaped by the game count as having no script.
  virtual void Shape(std::u32string_view run, std::vector<ShapedGlyph>& out) const = 0;
  virtual const Glyph& GetGlyph(std::uint32_t glyph) const = 0;
  virtual Texture* Page(int page) const = 0;
  // Digits of equal width where the font has them.
  virtual bool HasTabularDigits() const = 0;
};

// Names of fonts to try for characters that a font lacks, first one first.
void SetFallbackFonts(Engine& engine, std::vector<std::string> fonts);

}  // namespace engine
