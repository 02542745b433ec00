// Where the distance fields of all fonts lie together, so that any text is drawn in one go. A field says how
// far each of its texels is from the outline of the glyph: FieldMiddle on it, more inside.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "base/geometry.h"

namespace engine {

constexpr int TexelsPerEm = 64;
constexpr int FieldSpread = 6;  // texels from the outline to where it reaches its ends
constexpr int FieldMiddle = 128;
constexpr int FieldSteps = 127;  // from there to its ends

class GlyphPages {
 public:
  static constexpr int Size = 1024;  // of a page, square

  // Copies a field into a free place and answers where: fractions of the page, with the number of the page
  // added to x.
  base::Rect Add(int width, int height, std::span<const std::uint8_t> field);

  // --- for the renderer
  int Count() const { return static_cast<int>(_pages.size()); }
  std::span<const std::uint8_t> Texels(int page) const {
    return _pages[static_cast<std::size_t>(page)].texels;
  }
  struct Rows {
    int first = 0;
    int end = 0;
  };
  Rows TakeChanged(int page);  // since it was last asked
  void MarkAllChanged();

 private:
  // Glyphs of about the same height stand on one shelf.
  struct Shelf {
    int bottom = 0;
    int height = 0;
    int used = 0;  // a gap at the left end keeps the page's number from rounding down
  };
  struct Page {
    std::vector<std::uint8_t> texels;
    std::vector<Shelf> shelves;
    Rows changed;
  };
  Shelf* FindShelf(Page& page, int width, int height);

  std::vector<Page> _pages;
};

}  // namespace engine
