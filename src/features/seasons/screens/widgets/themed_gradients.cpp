/*
 * Applies the event's theme to two kinds of background. Each OnApply() reads a state that selects
 * the plain or the gradient look, where a missing state means gradient, and then sets the colours
 * it gets from GetColors() in the shared base class. Colours or sprites that the theme lacks leave
 * the current ones in place.
 */
#include "features/seasons/screens/widgets/themed_gradients.h"

namespace seasons {

void LiveOpsThemedGradientBase::Describe(engine::Fields& fields) {
  fields("keyTop", _gradientKeyTop);
  fields("keyBottom", _gradientKeyBottom);
}

auto LiveOpsThemedGradientBase::GetColors(const ui::ThemeManager& themes) const -> std::optional<Colours> {
  const auto top = themes.GetColor(_gradientKeyTop);
  const auto bottom = themes.GetColor(_gradientKeyBottom);
  return top && bottom ? std::optional(Colours{*top, *bottom}) : std::nullopt;
}

void LiveOpsBannerGradient::Describe(engine::Fields& fields) {
  LiveOpsThemedGradientBase::Describe(fields);
  fields("image", _image);
  fields("gradient", _gradient);
  fields("solidStateKey", _solidColorStateKey);
  fields("solidColorKey", _solidColorKey);
}

void LiveOpsBannerGradient::OnApply(const ui::ThemeManager& themes) {
  const bool isSolid = themes.GetState(_solidColorStateKey).value_or(false);
  _gradient->SetEnabled(!isSolid);
  // White removes the tint that an earlier plain theme may have left on the image.
  _image->SetColour(isSolid ? themes.GetColor(_solidColorKey).value_or(_image->GetColour())
                            : base::Colour::White());
  if (const auto colours = GetColors(themes)) _gradient->SetColours(colours->top, colours->bottom);
}

void LiveOpsPostcardGradient::Describe(engine::Fields& fields) {
  LiveOpsThemedGradientBase::Describe(fields);
  fields("solid", _solidBg);
  fields("top", _gradientTop);
  fields("bottom", _gradientBottom);
  fields("solidStateKey", _solidStateKey);
  fields("solidSpriteKey", _solidSpriteKey);
}

void LiveOpsPostcardGradient::OnApply(const ui::ThemeManager& themes) {
  const bool isSolid = themes.GetState(_solidStateKey).value_or(false);
  _solidBg->node().SetActive(isSolid);
  _gradientTop->node().SetActive(!isSolid);
  _gradientBottom->node().SetActive(!isSolid);
  if (const auto sprite = themes.GetSprite(_solidSpriteKey)) _solidBg->SetPicture(sprite->Value);
  // The gradients are coloured even while they are hidden.
  if (const auto colours = GetColors(themes)) {
    const base::Colour middle = colours->top;
    const base::Colour ends = colours->bottom;
    // The upper colour comes first. With red as the top colour and blue as the bottom one, the
    // halves run blue to red and red to blue, so they join without an edge.
    _gradientTop->SetColours(ends, middle);
    _gradientBottom->SetColours(middle, ends);
  }
}

}  // namespace seasons
