#include "menu/start_button.h"

namespace menu {

void StartButton::Look::Describe(engine::Fields& fields) {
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
  fields("alone", _alone);
  fields("second", _second);
}

void StartButton::SetAlone(bool isAlone) {
  _isAlone = isAlone;
  Apply();
}

void StartButton::Apply() {
  const Look& look = _isAlone ? _alone : _second;
  node().Get<ui::VardButton>()->SetButtonColours(look.Colour, look.PressedColour);
  _text->SetColour(look.TextColour);
  _shadow->SetSoftness(look.ShadowBlur);
  _shadow->node().SetY(-look.ShadowDrop);
  node().Get<engine::LayoutElement>()->SetPreferred({-1, look.Height.Value()});
}

}  // namespace menu
