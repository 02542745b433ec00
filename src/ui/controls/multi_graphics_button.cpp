/*
 * Passes a state colour on to two lists of graphics, the second with its opacity flipped, so that
 * one list can appear as the other disappears. Empty list entries are skipped.
 */
#include "ui/controls/multi_graphics_button.h"

namespace ui {

namespace {
// Makes opaque colours transparent, and transparent ones opaque. Semi-transparent colours stay unchanged.
base::Colour InvertAlpha(base::Colour colour) {
  // Only an alpha of exactly 0 becomes opaque, but near 1 there is a tolerance: 0.995 becomes 0,
  // while 0.005 stays.
  if (colour.a == 0) return colour.WithAlpha(1);
  return std::abs(colour.a - 1) <= 0.01f ? colour.WithAlpha(0) : colour;
}
}  // namespace

void MultiGraphicsButton::Describe(engine::Fields& fields) {
  Graphic::Describe(fields);
  fields("graphic", _graphics);
  fields("flippedAlpha", _flippedAlphaGraphics);
}

void MultiGraphicsButton::SetStateColour(base::Colour colour) {
  Graphic::SetStateColour(colour);
  for (const auto& graphic : _graphics)
    if (graphic) graphic->SetStateColour(colour);
  for (const auto& graphic : _flippedAlphaGraphics)
    if (graphic) graphic->SetStateColour(InvertAlpha(colour));
}

base::Colour ColorProviderGraphic::GetColor() const {
  const engine::Graphic* graphic = _graphic ? _graphic.Get() : node().Get<engine::Graphic>();
  return graphic ? graphic->GetColour() : base::Colour::Clear();
}

}  // namespace ui
