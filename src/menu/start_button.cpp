#include "menu/start_button.h"

namespace menu {

void StartButton::Style::Describe(engine::Fields& fields) {
  fields("colour", Colour);
  fields("pressedColour", PressedColour);
  fields("textColour", TextColour);
  fields("shadowBlur", ShadowBlur);
  fields("shadowDrop", ShadowDrop);
  fields("height", Height);
}

void StartButton::Describe(engine::Fields& fields) {
  fields("text", _text);
  fields("shadow", _shadow);
  fields("alone", _prominentStyle);
  fields("second", _secondaryStyle);
}

void StartButton::SetProminent(bool isProminent) {
  _isProminent = isProminent;
  ApplyStyle();
}

void StartButton::ApplyStyle() {
  const Style& style = _isProminent ? _prominentStyle : _secondaryStyle;
  node().Get<ui::VardButton>()->SetButtonColours(style.Colour, style.PressedColour);
  _text->SetColour(style.TextColour);
  _shadow->SetSoftness(style.ShadowBlur);
  _shadow->node().SetY(-style.ShadowDrop);
  node().Get<engine::LayoutElement>()->SetPreferred({-1, style.Height.Value()});
}

}  // namespace menu
