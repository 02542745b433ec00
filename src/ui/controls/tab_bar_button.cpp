/*
 * Draws one tab's active or inactive look and reports taps together with the tab's type. Placement
 * and font size come from outside: the owner passes a position and width, lets the label fit
 * itself, and may then impose a common size.
 */
#include "ui/controls/tab_bar_button.h"

#include "engine/draw/image.h"
#include "ui/texts/localized_text.h"

namespace ui {

namespace {
constexpr float MinimumFontScale = 0.7f;  // relative to the font size in the layout
}

void TabBarButton::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("icon", _icon);
  fields("text", _text);
  fields("pill", _activePill);
  fields("fontSize", _fontSize);
  fields("extraSpaceTablet", _extraButtonSpaceTablet);
  fields("activeColour", _activeColour);
  fields("inactiveColour", _inactiveColour);
}

void TabBarButton::Setup(TabBarButtonType type, const std::string& icon, const std::string& textKey) {
  _type = type;
  // "menu_home" becomes "tab_home". Without an underscore, npos + 1 wraps to 0 and the whole key
  // is kept.
  node().SetName("tab_" + textKey.substr(textKey.find('_') + 1));
  _icon->SetPicture(icon);
  _text->SetKey(textKey);
}

void TabBarButton::SetState(bool isActive) {
  _state = isActive;
  const base::Colour colour = isActive ? _activeColour : _inactiveColour;
  _icon->SetColour(colour);
  _text->SetColour(colour);
  _text->SetBold(isActive);
  _activePill->SetActive(isActive);
}

void TabBarButton::OnSubscribe(std::function<void(TabBarButtonType)> onClick) {
  _onClick = _button->Subscribe([this, onClick = std::move(onClick)] { onClick(_type); });
}

float TabBarButton::GetPreferredWidth() const {
  return _text->PreferredWidth() + _extraButtonSpaceTablet;
}

void TabBarButton::SetPositionInBar(float x, float width) {
  node().SetAnchors({{0, 0}, {0, 1}});
  node().SetPivot({0, 0.5f});
  node().SetPosition({x, 0});
  // The anchors span the bar's height, so a height delta of 0 means full height.
  node().SetSizeDelta({width, 0});
}

void TabBarButton::FitFont() {
  // The default size of 12 allows 8.4 to 12.
  _text->SetAutoSize(_fontSize * MinimumFontScale, _fontSize);
}

float TabBarButton::FontSize() const {
  return _text->FontSize();
}

void TabBarButton::SetFontSize(float size) {
  // Turns automatic sizing off first, so that it can't override the fixed size.
  _text->SetAutoSize(0, 0);
  _text->SetSize(size);
}

}  // namespace ui
