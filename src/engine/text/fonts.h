// What all fonts of an engine share: the pages with their glyphs, the fonts that help out, and where lines
// may break.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_set>
#include <vector>

#include "base/vdr/vdr_mapping.h"
#include "engine/scene/fields.h"
#include "engine/text/font.h"
#include "engine/text/glyph_pages.h"

namespace engine {

class Fonts {
 public:
  Fonts();
  ~Fonts();

  GlyphPages pages;
  std::vector<Asset<Font>> fallbacks;
  // Counts up when the fallbacks change or a font goes: what was shaped before may be wrong by now. Shared,
  // for a font may outlive its engine.
  std::shared_ptr<std::uint32_t> changes = std::make_shared<std::uint32_t>(1);

  // The font itself if it has the character, else the best of the fallbacks; the font again, with one log
  // entry, where nobody has it.
  const Font& FontFor(const Font& font, char32_t character);
  // For each code point, whether a line may end after it, by the rules of Unicode.
  void FindBreaks(std::u32string_view text, std::vector<bool>& mayBreakAfter);

 private:
  struct Breaks;
  std::unique_ptr<Breaks> _breaks;  // made when a text first needs to wrap
  std::unordered_set<char32_t> _missing;
};

// As that of font.h, from bytes that need not be in memory.
std::unique_ptr<Font> LoadFont(Engine& engine, std::string_view name, base::HeldBytes file);

}  // namespace engine
