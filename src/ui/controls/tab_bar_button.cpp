#include "ui/controls/tab_bar_button.h"

#include "engine/text/text.h"

namespace ui {

namespace {
constexpr float SmallestShare = 0.7f;  // of the size as designed
}

void TabBarButton::Describe(engine::Fields& fields) {
  fields("type", _type);
  fields("button", _button);
  fields("graphic", _graphics);
  fields("pill", _pill);
  fields("text", _text);
  fields("fontSize", _fontSize);
  fields("extraSpaceTablet", _extraButtonSpaceTablet);
  fields("activeColour", _enabledColour);
  fields("inactiveColour", _disabledColour);
}

void TabBarButton::SetState(bool isActive) {
  _state = isActive;
  for (const auto& graphic : _graphics)
    if (graphic) graphic->SetColour(isActive ? _enabledColour : _disabledColour);
  if (_pill) _pill->SetActive(isActive);
  if (_text) _text->SetBold(isActive);
}

void TabBarButton::OnSubscribe(std::function<void(TabBarButtonType)> onClick) {
  _onClick = _button->Subscribe([onClick = std::move(onClick), type = _type] { onClick(type); });
}

float TabBarButton::GetPreferredWidth() const {
  return (_text ? _text->PreferredWidth() : 0) + _extraButtonSpaceTablet;
}

void TabBarButton::Place(float x, float width) {
  node().SetAnchors({{0, 0}, {0, 1}});
  node().SetPivot({0, 0.5f});
  node().SetPosition({x, 0});
  node().SetSizeDelta({width, 0});
}

void TabBarButton::FitFont() {
  if (_text) _text->SetAutoSize(_fontSize * SmallestShare, _fontSize);
}

float TabBarButton::FontSize() const {
  return _text ? _text->FontSize() : _fontSize;
}

void TabBarButton::SetFontSize(float size) {
  if (!_text) return;
  _text->SetAutoSize(0, 0);
  _text->SetSize(size);
}

}  // namespace ui
