#include "engine/text/distance_field.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_MODULE_H

#include "engine/text/glyph_pages.h"

namespace engine {

struct FieldMaker::Impl {
  FT_Library library = nullptr;
  FT_Face face = nullptr;

  ~Impl() {
    if (face) FT_Done_Face(face);
    if (library) FT_Done_FreeType(library);
  }
};

FieldMaker::FieldMaker(std::span<const std::uint8_t> font, int face) : _impl(std::make_unique<Impl>()) {
  if (FT_Init_FreeType(&_impl->library) != 0) return;
  const FT_Int spread = FieldSpread;
  FT_Property_Set(_impl->library, "sdf", "spread", &spread);
  if (FT_New_Memory_Face(_impl->library, font.data(), static_cast<FT_Long>(font.size()), face,
                         &_impl->face) != 0)
    _impl->face = nullptr;
  else
    FT_Set_Pixel_Sizes(_impl->face, TexelsPerEm, TexelsPerEm);
}

FieldMaker::~FieldMaker() = default;

bool FieldMaker::IsGood() const {
  return _impl->face != nullptr;
}

DistanceField FieldMaker::Make(std::uint32_t glyph) {
  if (!IsGood() || FT_Load_Glyph(_impl->face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return {};
  const FT_GlyphSlot slot = _impl->face->glyph;
  if (slot->format != FT_GLYPH_FORMAT_OUTLINE || slot->outline.n_points == 0) return {};
  if (FT_Render_Glyph(slot, FT_RENDER_MODE_SDF) != 0) return {};
  const FT_Bitmap& bitmap = slot->bitmap;
  const auto width = static_cast<int>(bitmap.width);
  const auto height = static_cast<int>(bitmap.rows);
  DistanceField field{slot->bitmap_left, slot->bitmap_top - height, width, height, {}};
  for (int row = 0; row < height; ++row)
    field.texels.insert(field.texels.end(), bitmap.buffer + row * bitmap.pitch,
                        bitmap.buffer + row * bitmap.pitch + width);
  return field;
}

}  // namespace engine
