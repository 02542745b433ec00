// The distance fields of all fonts are stored on shared pages, so that different texts can be drawn together.
// Each texel of a field contains the distance to the outline of the glyph. FieldMiddle is on the outline, and
// higher values are inside.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "base/geometry.h"

namespace engine {

constexpr int TexelsPerEm = 64;
constexpr int FieldSpread = 6;  // texels from the outline to the lowest and the highest value
constexpr int FieldMiddle = 128;
constexpr int FieldSteps = 127;  // difference between FieldMiddle and these two values

class GlyphPages {
 public:
  static constexpr int Size = 1024;  // width and height of a page

  // Copies a field to a free position on a page. Returns that position in fractions of the page, with the
  // number of the page added to x.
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
  Rows TakeChanged(int page);  // returns the rows that have changed since the last call
  void MarkAllChanged();

 private:
  // A horizontal strip of a page that contains glyphs of similar height.
  struct Shelf {
    int bottom = 0;
    int height = 0;
    // The occupied width. A strip starts with a small gap, because rounding could otherwise move the left
    // edge of the first glyph to the previous page.
    int used = 0;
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
