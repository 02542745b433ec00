// A font that was loaded from a file. It shapes text and provides the distance fields of glyphs, which either
// come from the file or are created on demand.
#include <hb-ot.h>

#include <array>
#include <unordered_map>

#include "base/runtime.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "engine/text/baked_font.h"
#include "engine/text/distance_field.h"
#include "engine/text/font.h"
#include "engine/text/fonts.h"
#include "engine/text/shaping_handles.h"

namespace engine {

namespace {
constexpr unsigned MinBoldWeight = 600;  // fonts with this weight class or a higher one are bold

class FontFile final : public Font {
 public:
  FontFile(Engine& engine, base::OwnedBytes file)
      : _engine(engine),
        _file(std::move(file)),
        _baked(ReadBakedFont(_file.bytes)),
        _fontChanges(engine.GetRenderer().GetFonts().changes) {
    const auto data = reinterpret_cast<const char*>(_baked.font.data());
    const HarfBuzzPtr<hb_blob_t> blob(hb_blob_create(data, static_cast<unsigned>(_baked.font.size()),
                                                     HB_MEMORY_MODE_READONLY, nullptr, nullptr));
    _face.reset(hb_face_create(blob.get(), 0));
    _font.reset(hb_font_create(_face.get()));
    _buffer.reset(hb_buffer_create());
    _emSize = static_cast<float>(hb_face_get_upem(_face.get()));
    ReadMetrics();
  }

  ~FontFile() override { ++*_fontChanges; }

  bool IsValid() const { return hb_face_get_glyph_count(_face.get()) > 0 && _ascent + _descent > 0; }

  float Ascent() const override { return _ascent; }
  float Descent() const override { return _descent; }
  float LineHeight() const override { return _lineHeight; }
  float CapHeight() const override { return _capHeight; }
  bool IsBold() const override { return _isBold; }

  bool Has(char32_t character) const override {
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(_font.get(), character, &glyph) != 0;
  }

  void Shape(std::u32string_view run, ShapeOptions options, std::vector<ShapedGlyph>& out) const override;
  const Glyph& GetGlyph(std::uint32_t glyph) const override;

 private:
  void ReadMetrics();
  void ShapeSection(std::u32string_view run, std::size_t first, std::size_t end, hb_script_t script,
                    ShapeOptions options, std::vector<ShapedGlyph>& out) const;

  Engine& _engine;
  base::OwnedBytes _file;
  BakedFont _baked;  // refers to parts of `_file`
  std::shared_ptr<std::uint32_t> _fontChanges;
  HarfBuzzPtr<hb_face_t> _face;
  HarfBuzzPtr<hb_font_t> _font;
  HarfBuzzPtr<hb_buffer_t> _buffer;
  float _emSize = 1;
  float _ascent = 0;
  float _descent = 0;
  float _lineHeight = 0;
  float _capHeight = 0;
  bool _isBold = false;
  mutable std::unordered_map<std::uint32_t, Glyph> _glyphs;  // the glyphs that have been requested so far
  mutable std::unique_ptr<DistanceFieldMaker> _fieldMaker;
};

void FontFile::ReadMetrics() {
  const auto read = [&](hb_ot_metrics_tag_t tag, float fallback) {
    hb_position_t value = 0;
    return hb_ot_metrics_get_position(_font.get(), tag, &value) ? static_cast<float>(value) / _emSize
                                                                : fallback;
  };
  _ascent = read(HB_OT_METRICS_TAG_HORIZONTAL_ASCENDER, 0);
  _descent = -read(HB_OT_METRICS_TAG_HORIZONTAL_DESCENDER, 0);
  _lineHeight = _ascent + _descent + read(HB_OT_METRICS_TAG_HORIZONTAL_LINE_GAP, 0);
  _capHeight = read(HB_OT_METRICS_TAG_CAP_HEIGHT, 0.7f);
  _isBold = hb_style_get_value(_font.get(), HB_STYLE_TAG_WEIGHT) >= MinBoldWeight;
}

// Letters of right-to-left scripts are already joined and in visual order. Treat them as characters without a
// script, so that HarfBuzz doesn't shape them again.
hb_script_t ScriptOf(char32_t character) {
  const hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), character);
  if (script == HB_SCRIPT_INHERITED) return HB_SCRIPT_COMMON;
  return hb_script_get_horizontal_direction(script) == HB_DIRECTION_RTL ? HB_SCRIPT_COMMON : script;
}

void FontFile::Shape(std::u32string_view run, ShapeOptions options, std::vector<ShapedGlyph>& out) const {
  // Divide the text into parts that each have one font and one script. A character without a script, such as
  // a space, belongs to the part before it.
  Fonts& fonts = _engine.GetRenderer().GetFonts();
  const Font* font = this;
  hb_script_t script = HB_SCRIPT_COMMON;
  std::size_t first = 0;
  const auto shapeSection = [&](std::size_t end) {
    if (end > first) static_cast<const FontFile*>(font)->ShapeSection(run, first, end, script, options, out);
    first = end;
  };
  for (std::size_t i = 0; i < run.size(); ++i) {
    const Font* characterFont = &fonts.ChooseFont(*this, run[i]);
    const hb_script_t characterScript = ScriptOf(run[i]);
    const bool hasScript = characterScript != HB_SCRIPT_COMMON;
    if (characterFont != font || (hasScript && script != HB_SCRIPT_COMMON && characterScript != script)) {
      shapeSection(i);
      font = characterFont;
      script = characterScript;
    } else if (hasScript) {
      script = characterScript;
    }
  }
  shapeSection(run.size());
}

void FontFile::ShapeSection(std::u32string_view run, std::size_t first, std::size_t end, hb_script_t script,
                            ShapeOptions options, std::vector<ShapedGlyph>& out) const {
  hb_buffer_t* buffer = _buffer.get();
  hb_buffer_clear_contents(buffer);
  hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(run.data()),
                      static_cast<int>(run.size()), static_cast<unsigned>(first),
                      static_cast<int>(end - first));
  hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
  hb_buffer_set_script(buffer, script);
  hb_buffer_set_language(buffer, hb_language_from_string("en", -1));
  const auto makeFeature = [](hb_tag_t tag, bool isOn) {
    return hb_feature_t{tag, isOn ? 1u : 0u, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END};
  };
  // Use digits that are as tall as capital letters, even if the font has other digits by default.
  const std::array features{makeFeature(HB_TAG('l', 'n', 'u', 'm'), true),
                            makeFeature(HB_TAG('t', 'n', 'u', 'm'), options.hasTabularDigits),
                            makeFeature(HB_TAG('l', 'i', 'g', 'a'), options.hasLigatures),
                            makeFeature(HB_TAG('c', 'l', 'i', 'g'), options.hasLigatures)};
  hb_shape(_font.get(), buffer, features.data(), features.size());
  unsigned count = 0;
  const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
  const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
  for (unsigned i = 0; i < count; ++i)
    out.push_back({infos[i].codepoint,
                   this,
                   infos[i].cluster,
                   static_cast<float>(positions[i].x_advance) / _emSize,
                   {static_cast<float>(positions[i].x_offset) / _emSize,
                    static_cast<float>(positions[i].y_offset) / _emSize}});
}

const Glyph& FontFile::GetGlyph(std::uint32_t glyph) const {
  const auto [entry, isNew] = _glyphs.try_emplace(glyph);
  if (!isNew) return entry->second;
  DistanceField glyphField;
  std::span<const std::uint8_t> texels;
  if (const auto baked = _baked.fields.find(glyph); baked != _baked.fields.end()) {
    glyphField = baked->second.field;
    texels = baked->second.texels;
  } else {
    if (!_fieldMaker) _fieldMaker = std::make_unique<DistanceFieldMaker>(_baked.font);
    glyphField = _fieldMaker->Make(glyph);
    texels = glyphField.texels;
  }
  if (glyphField.width == 0) return entry->second;
  constexpr float EmPerTexel = 1.0f / TexelsPerEm;
  entry->second = {
      {static_cast<float>(glyphField.left) * EmPerTexel, static_cast<float>(glyphField.bottom) * EmPerTexel,
       static_cast<float>(glyphField.width) * EmPerTexel, static_cast<float>(glyphField.height) * EmPerTexel},
      _engine.GetRenderer().GetFonts().pages.Add(glyphField.width, glyphField.height, texels)};
  return entry->second;
}
}  // namespace

std::unique_ptr<Font> LoadFont(Engine& engine, std::string_view name, std::vector<std::uint8_t> file) {
  return LoadFont(engine, name, base::OwnedBytes::FromBytes(std::move(file)));
}

std::unique_ptr<Font> LoadFont(Engine& engine, std::string_view name, base::OwnedBytes file) {
  auto font = std::make_unique<FontFile>(engine, std::move(file));
  if (font->IsValid()) return font;
  base::LogError("LoadFont", "damaged font: " + std::string(name));
  return nullptr;
}

}  // namespace engine
