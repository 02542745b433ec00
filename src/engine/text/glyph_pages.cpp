#include "engine/text/glyph_pages.h"

#include <algorithm>
#include <stdexcept>

namespace engine {

namespace {
constexpr int Gap = 1;              // empty texels between glyphs, so that smoothing doesn't mix them
constexpr int ShelfHeightStep = 4;  // the heights of shelves (rows of glyphs on a page) are multiples of this
constexpr int MaxUnusedHeight = 8;  // a shelf may be this much taller than the glyph
}  // namespace

GlyphPages::Shelf* GlyphPages::FindShelf(Page& page, int width, int height) {
  for (Shelf& shelf : page.shelves)
    if (shelf.height >= height && shelf.height <= height + MaxUnusedHeight && shelf.usedWidth + width <= Size)
      return &shelf;
  const int bottom = page.shelves.empty() ? 0 : page.shelves.back().bottom + page.shelves.back().height;
  const int shelfHeight = (height + ShelfHeightStep - 1) / ShelfHeightStep * ShelfHeightStep;
  if (bottom + shelfHeight > Size) return nullptr;
  return &page.shelves.emplace_back(Shelf{bottom, shelfHeight, Gap});
}

base::Rect GlyphPages::Add(int width, int height, std::span<const std::uint8_t> field) {
  if (width + Gap > Size || height + Gap > Size || field.size() < static_cast<std::size_t>(width * height))
    throw std::logic_error("a glyph is too large for a page, or its distance field is incomplete");
  Shelf* shelf = _pages.empty() ? nullptr : FindShelf(_pages.back(), width + Gap, height + Gap);
  if (!shelf) {
    Page& page = _pages.emplace_back();
    page.texels.resize(static_cast<std::size_t>(Size) * Size);
    shelf = FindShelf(page, width + Gap, height + Gap);
  }
  Page& page = _pages.back();
  const int left = shelf->usedWidth;
  shelf->usedWidth += width + Gap;
  for (int row = 0; row < height; ++row)
    std::copy_n(field.begin() + row * width, width,
                page.texels.begin() + (shelf->bottom + row) * Size + left);
  page.changedRows = page.changedRows.first == page.changedRows.end
                         ? Rows{shelf->bottom, shelf->bottom + height}
                         : Rows{std::min(page.changedRows.first, shelf->bottom),
                                std::max(page.changedRows.end, shelf->bottom + height)};
  constexpr float TexelSize = 1.0f / Size;
  return {static_cast<float>(left) * TexelSize + static_cast<float>(_pages.size() - 1),
          static_cast<float>(shelf->bottom) * TexelSize, static_cast<float>(width) * TexelSize,
          static_cast<float>(height) * TexelSize};
}

GlyphPages::Rows GlyphPages::TakeChangedRows(int page) {
  return std::exchange(_pages[static_cast<std::size_t>(page)].changedRows, {});
}

void GlyphPages::MarkAllChanged() {
  for (Page& page : _pages) page.changedRows = {0, Size};
}

}  // namespace engine
