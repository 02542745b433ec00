/*
 * Describes the fields of the text styles and applies a style to a text object. The wanted
 * distance between baselines is converted into spacing on top of the font's own line height.
 */
#include "ui/texts/font_styles.h"

#include "engine/content/assets.h"
#include "engine/text/font.h"

namespace ui {

void StyledFont::Describe(engine::Fields& fields) {
  fields("style", Style);
  fields("face", Face);
  fields("size", FontSize);
  fields("line", LineHeight);
  fields("letterSpacing", CharSpace);
}

float StyledFont::LineSpace() const {
  const engine::Font* face = Face.Get();
  // Size 16 and line height 24 give a ratio of 1.5, so a font with its own line height of 1.2
  // needs 30. Without a font the result is 0.
  return face ? (LineHeight / FontSize - face->LineHeight()) * 100 : 0;
}

void StyledFont::ApplyTo(engine::Text& text, bool withSettings) const {
  text.SetFont(Face.Name());
  if (!withSettings) return;
  text.SetSize(FontSize);
  text.SetSpacing(CharSpace, LineSpace());
}

void FontFile::Describe(engine::Fields& fields) {
  fields("font", Fonts);
}

}  // namespace ui
