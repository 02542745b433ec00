// The distance fields of all fonts are stored on shared pages, so that text in different fonts can be drawn
// together. Each texel of a field stores the distance to the glyph's outline. On the outline, the value is
// DistanceFieldMiddle. Inside the glyph, it is higher.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "base/geometry.h"

namespace engine {

constexpr int TexelsPerEm = 64;
// The distance from the outline, in texels, at which the value reaches its minimum or maximum.
constexpr int DistanceFieldSpread = 6;
constexpr int DistanceFieldMiddle = 128;
constexpr int DistanceFieldSteps = 127;  // difference between DistanceFieldMiddle and the minimum or maximum

class GlyphPages {
 public:
  static constexpr int Size = 1024;  // width and height of a page

  // Copies a glyph's distance field to a free position on a page. Returns its rectangle in fractions of the
  // page, with the index of the page added to x.
  base::Rect Add(int width, int height, std::span<const std::uint8_t> field);

  // --- for the renderer
  int Count() const { return static_cast<int>(_pages.size()); }
  std::span<const std::uint8_t> Texels(int page) const {
    return _pages[static_cast<std::size_t>(page)].texels;
  }
  struct Rows {
    int first = 0;
    int end = 0;
    bool IsEmpty() const { return first == end; }
    void Add(Rows rows);  // extends the range to include these rows and all rows in between
  };
  Rows TakeChangedRows(int page);  // returns the rows that have changed since the last call
  void MarkAllChanged();

 private:
  // A horizontal strip of a page that contains glyphs of similar height.
  struct Shelf {
    int bottom = 0;
    int height = 0;
    // The occupied width, including a small gap at the left edge of the page. The shader finds a glyph's page
    // by rounding down its x coordinate. Without the gap, a rounding error could lead to the previous page.
    int usedWidth = 0;
  };
  struct Page {
    std::vector<std::uint8_t> texels;
    std::vector<Shelf> shelves;
    Rows changedRows;
    void Write(int left, int bottom, int width, int height, std::span<const std::uint8_t> field);
  };
  Shelf* FindOrAddShelf(Page& page, int width, int height);  // returns null if the page is full
  Shelf& GetShelfOnLastPage(int width, int height);          // adds a page if the last one is full

  std::vector<Page> _pages;
};

}  // namespace engine
