#include "engine/text/baked_font.h"

#include <hb-ot.h>

#include <algorithm>
#include <array>
#include <cstring>

#include "base/little_endian.h"
#include "engine/text/font.h"
#include "engine/text/glyph_pages.h"
#include "engine/text/shaping_handles.h"

namespace engine {

namespace {
constexpr std::array<std::uint8_t, 8> FileSignature{'F', 'I', 'E', 'L', 'D', 'S', '1', 0};
constexpr std::size_t HeaderSize = 16;

// The largest font, in bytes, that is stored completely. Larger fonts are reduced to the requested
// characters.
constexpr std::size_t MaxFullFontSize = 1 << 20;

// The OpenType features that can replace glyphs during shaping. 0 marks the end of the list.
constexpr std::array<hb_tag_t, 25> Features{HB_TAG('l', 'i', 'g', 'a'),
                                            HB_TAG('c', 'l', 'i', 'g'),
                                            HB_TAG('r', 'l', 'i', 'g'),
                                            HB_TAG('c', 'c', 'm', 'p'),
                                            HB_TAG('c', 'a', 'l', 't'),
                                            HB_TAG('l', 'n', 'u', 'm'),
                                            HB_TAG('t', 'n', 'u', 'm'),
                                            HB_TAG('n', 'u', 'k', 't'),
                                            HB_TAG('a', 'k', 'h', 'n'),
                                            HB_TAG('r', 'p', 'h', 'f'),
                                            HB_TAG('r', 'k', 'r', 'f'),
                                            HB_TAG('p', 'r', 'e', 'f'),
                                            HB_TAG('b', 'l', 'w', 'f'),
                                            HB_TAG('a', 'b', 'v', 'f'),
                                            HB_TAG('h', 'a', 'l', 'f'),
                                            HB_TAG('p', 's', 't', 'f'),
                                            HB_TAG('v', 'a', 't', 'u'),
                                            HB_TAG('c', 'j', 'c', 't'),
                                            HB_TAG('i', 'n', 'i', 't'),
                                            HB_TAG('p', 'r', 'e', 's'),
                                            HB_TAG('a', 'b', 'v', 's'),
                                            HB_TAG('b', 'l', 'w', 's'),
                                            HB_TAG('p', 's', 't', 's'),
                                            HB_TAG('h', 'a', 'l', 'n'),
                                            0};

template <class T>
void AppendNumber(std::vector<std::uint8_t>& file, T value) {
  file.resize(file.size() + sizeof(T));
  base::StoreNumber(&file[file.size() - sizeof(T)], value);
}

// The description of one glyph in the file. The texels of its distance field are stored elsewhere.
struct GlyphEntry {
  static constexpr std::size_t Size = 16;
  std::uint32_t glyph;
  DistanceField distanceField;
  std::size_t texelOffset;
};

GlyphEntry ReadGlyphEntry(std::span<const std::uint8_t> entry) {
  return {.glyph = base::LoadNumber<std::uint32_t>(&entry[0]),
          .distanceField = {.left = base::LoadNumber<std::int16_t>(&entry[4]),
                            .bottom = base::LoadNumber<std::int16_t>(&entry[6]),
                            .width = base::LoadNumber<std::uint16_t>(&entry[8]),
                            .height = base::LoadNumber<std::uint16_t>(&entry[10]),
                            .texels = {}},
          .texelOffset = base::LoadNumber<std::uint32_t>(&entry[12])};
}

std::size_t CountTexels(const DistanceField& field) {
  return static_cast<std::size_t>(field.width) * static_cast<std::size_t>(field.height);
}

bool IsValidEntry(const GlyphEntry& entry, std::size_t availableTexels) {
  const DistanceField& field = entry.distanceField;
  const bool fitsOnPage = field.width < GlyphPages::Size && field.height < GlyphPages::Size;
  const bool hasTexels =
      entry.texelOffset <= availableTexels && CountTexels(field) <= availableTexels - entry.texelOffset;
  return fitsOnPage && hasTexels;
}

// Returns std::nullopt if one of the entries is invalid.
std::optional<std::unordered_map<std::uint32_t, BakedGlyph>> ReadGlyphs(
    std::span<const std::uint8_t> entries, std::span<const std::uint8_t> texels) {
  std::unordered_map<std::uint32_t, BakedGlyph> glyphs;
  glyphs.reserve(entries.size() / GlyphEntry::Size);
  for (std::size_t offset = 0; offset < entries.size(); offset += GlyphEntry::Size) {
    GlyphEntry entry = ReadGlyphEntry(entries.subspan(offset, GlyphEntry::Size));
    if (!IsValidEntry(entry, texels.size())) return std::nullopt;
    const std::span<const std::uint8_t> texelsOfGlyph =
        texels.subspan(entry.texelOffset, CountTexels(entry.distanceField));
    glyphs.emplace(entry.glyph, BakedGlyph{std::move(entry.distanceField), texelsOfGlyph});
  }
  return glyphs;
}

std::vector<std::uint32_t> CollectGlyphs(hb_face_t* face, std::u32string_view characters) {
  constexpr hb_codepoint_t MissingGlyph = 0;  // shown in place of characters that the font doesn't contain
  const HarfBuzzPtr<hb_set_t> glyphs(hb_set_create());
  const HarfBuzzPtr<hb_font_t> font(hb_font_create(face));
  hb_set_add(glyphs.get(), MissingGlyph);
  for (const char32_t character : characters) {
    hb_codepoint_t glyph = 0;
    if (hb_font_get_nominal_glyph(font.get(), character, &glyph)) hb_set_add(glyphs.get(), glyph);
  }
  const HarfBuzzPtr<hb_set_t> substitutions(hb_set_create());
  hb_ot_layout_collect_lookups(face, HB_OT_TAG_GSUB, nullptr, nullptr, Features.data(), substitutions.get());
  hb_ot_layout_lookups_substitute_closure(face, substitutions.get(), glyphs.get());
  std::vector<std::uint32_t> glyphList;
  hb_codepoint_t glyph = HB_SET_VALUE_INVALID;
  while (hb_set_next(glyphs.get(), &glyph)) glyphList.push_back(glyph);
  return glyphList;
}

// Creates a font file with a single face. Unless `keepsAllCharacters` is true, it contains only the requested
// characters.
std::vector<std::uint8_t> CreateSubset(hb_face_t* face, std::u32string_view characters,
                                       bool keepsAllCharacters) {
  const HarfBuzzPtr<hb_subset_input_t> input(hb_subset_input_create_or_fail());
  hb_set_t* keptCharacters = hb_subset_input_unicode_set(input.get());
  if (keepsAllCharacters)
    hb_set_invert(keptCharacters);  // the set was empty
  else
    for (const char32_t character : characters) hb_set_add(keptCharacters, character);
  // By default, the library would remove some of these features, such as digits of equal width.
  hb_set_t* features = hb_subset_input_set(input.get(), HB_SUBSET_SETS_LAYOUT_FEATURE_TAG);
  for (const hb_tag_t feature : Features) {
    const bool isEndOfList = feature == 0;
    if (!isEndOfList) hb_set_add(features, feature);
  }
  const HarfBuzzPtr<hb_face_t> subset(hb_subset_or_fail(face, input.get()));
  if (!subset) return {};
  const HarfBuzzPtr<hb_blob_t> blob(hb_face_reference_blob(subset.get()));
  unsigned size = 0;
  const auto* data = reinterpret_cast<const std::uint8_t*>(hb_blob_get_data(blob.get(), &size));
  return {data, data + size};
}
}  // namespace

BakedFont ReadBakedFont(std::span<const std::uint8_t> file) {
  const bool isBakedFont =
      file.size() >= HeaderSize && std::equal(FileSignature.begin(), FileSignature.end(), file.begin());
  if (!isBakedFont) return {.font = file, .glyphs = {}};
  const std::size_t fontSize = base::LoadNumber<std::uint32_t>(&file[8]);
  const std::size_t glyphCount = base::LoadNumber<std::uint32_t>(&file[12]);
  const std::span<const std::uint8_t> content = file.subspan(HeaderSize);
  const bool isComplete =
      fontSize <= content.size() && glyphCount <= (content.size() - fontSize) / GlyphEntry::Size;
  if (!isComplete) return {};
  const std::span<const std::uint8_t> entries = content.subspan(fontSize, glyphCount * GlyphEntry::Size);
  const std::span<const std::uint8_t> texels = content.subspan(fontSize + entries.size());
  auto glyphs = ReadGlyphs(entries, texels);
  if (!glyphs) return {};
  return {.font = content.first(fontSize), .glyphs = *std::move(glyphs)};
}

std::optional<std::vector<std::uint8_t>> BakeFont(std::span<const std::uint8_t> fontFile, int face,
                                                  std::u32string_view characters) {
  const HarfBuzzPtr<hb_blob_t> blob(hb_blob_create(reinterpret_cast<const char*>(fontFile.data()),
                                                   static_cast<unsigned>(fontFile.size()),
                                                   HB_MEMORY_MODE_READONLY, nullptr, nullptr));
  const HarfBuzzPtr<hb_face_t> fullFace(hb_face_create(blob.get(), static_cast<unsigned>(face)));
  if (hb_face_get_glyph_count(fullFace.get()) == 0) return std::nullopt;
  const std::vector<std::uint8_t> font =
      CreateSubset(fullFace.get(), characters, fontFile.size() <= MaxFullFontSize);
  const HarfBuzzPtr<hb_blob_t> subsetBlob(hb_blob_create(reinterpret_cast<const char*>(font.data()),
                                                         static_cast<unsigned>(font.size()),
                                                         HB_MEMORY_MODE_READONLY, nullptr, nullptr));
  const HarfBuzzPtr<hb_face_t> subsetFace(hb_face_create(subsetBlob.get(), 0));
  DistanceFieldMaker fieldMaker(font);
  if (!fieldMaker.IsValid()) return std::nullopt;

  const std::vector<std::uint32_t> glyphs = CollectGlyphs(subsetFace.get(), characters);
  std::vector<std::uint8_t> file(FileSignature.begin(), FileSignature.end());
  std::vector<std::uint8_t> texels;
  AppendNumber(file, static_cast<std::uint32_t>(font.size()));
  AppendNumber(file, static_cast<std::uint32_t>(glyphs.size()));
  file.insert(file.end(), font.begin(), font.end());
  for (const std::uint32_t glyph : glyphs) {
    const DistanceField field = fieldMaker.Make(glyph);
    AppendNumber(file, glyph);
    AppendNumber(file, static_cast<std::uint16_t>(field.left));
    AppendNumber(file, static_cast<std::uint16_t>(field.bottom));
    AppendNumber(file, static_cast<std::uint16_t>(field.width));
    AppendNumber(file, static_cast<std::uint16_t>(field.height));
    AppendNumber(file, static_cast<std::uint32_t>(texels.size()));
    texels.insert(texels.end(), field.texels.begin(), field.texels.end());
  }
  file.insert(file.end(), texels.begin(), texels.end());
  return file;
}

}  // namespace engine
