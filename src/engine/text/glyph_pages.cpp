#include "engine/text/glyph_pages.h"

#include <algorithm>
#include <stdexcept>

namespace engine {

namespace {
constexpr int Gap = 1;              // empty texels between glyphs, so that smoothing doesn't mix them
constexpr int ShelfHeightStep = 4;  // the heights of shelves (rows of glyphs on a page) are multiples of this
constexpr int MaxUnusedHeight = 8;  // a shelf may be this much taller than the glyph
}  // namespace

GlyphPages::Shelf* GlyphPages::FindOrAddShelf(Page& page, int width, int height) {
  for (Shelf& shelf : page.shelves) {
    const bool hasSuitableHeight = shelf.height >= height && shelf.height <= height + MaxUnusedHeight;
    if (hasSuitableHeight && shelf.usedWidth + width <= Size) return &shelf;
  }
  const int bottom = page.shelves.empty() ? 0 : page.shelves.back().bottom + page.shelves.back().height;
  const int shelfHeight = (height + ShelfHeightStep - 1) / ShelfHeightStep * ShelfHeightStep;
  if (bottom + shelfHeight > Size) return nullptr;
  return &page.shelves.emplace_back(Shelf{.bottom = bottom, .height = shelfHeight, .usedWidth = Gap});
}

GlyphPages::Shelf& GlyphPages::GetShelfOnLastPage(int width, int height) {
  if (!_pages.empty())
    if (Shelf* shelf = FindOrAddShelf(_pages.back(), width, height)) return *shelf;
  Page& newPage = _pages.emplace_back();
  newPage.texels.resize(static_cast<std::size_t>(Size) * Size);
  return *FindOrAddShelf(newPage, width, height);
}

void GlyphPages::Rows::Add(Rows rows) {
  *this = IsEmpty() ? rows : Rows{.first = std::min(first, rows.first), .end = std::max(end, rows.end)};
}

void GlyphPages::Page::Write(int left, int bottom, int width, int height,
                             std::span<const std::uint8_t> field) {
  for (int row = 0; row < height; ++row)
    std::copy_n(field.begin() + row * width, width, texels.begin() + (bottom + row) * Size + left);
  changedRows.Add({.first = bottom, .end = bottom + height});
}

base::Rect GlyphPages::Add(int width, int height, std::span<const std::uint8_t> field) {
  if (width + Gap > Size || height + Gap > Size || field.size() < static_cast<std::size_t>(width * height))
    throw std::logic_error("a glyph is too large for a page, or its distance field is incomplete");
  Shelf& shelf = GetShelfOnLastPage(width + Gap, height + Gap);
  const int left = shelf.usedWidth;
  const int bottom = shelf.bottom;
  shelf.usedWidth += width + Gap;
  _pages.back().Write(left, bottom, width, height, field);
  const auto toFraction = [](int texels) { return static_cast<float>(texels) * (1.0f / Size); };
  // The shader finds the page by rounding down x.
  const auto pageIndex = static_cast<float>(_pages.size() - 1);
  return {.x = pageIndex + toFraction(left),
          .y = toFraction(bottom),
          .width = toFraction(width),
          .height = toFraction(height)};
}

GlyphPages::Rows GlyphPages::TakeChangedRows(int page) {
  return std::exchange(_pages[static_cast<std::size_t>(page)].changedRows, {});
}

void GlyphPages::MarkAllChanged() {
  for (Page& page : _pages) page.changedRows = {0, Size};
}

}  // namespace engine
