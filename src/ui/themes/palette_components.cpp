#include "ui/themes/palette_components.h"

#include "core/device/screen_utils.h"
#include "core/services/project_context.h"
#include "ui/themes/game_theme_manager.h"

namespace ui {

// --- GraphicThemeColor

void GraphicThemeColor::Describe(engine::Fields& fields) {
  fields("color", _color);
  fields("colorTablet", _colorTablet);
}

void GraphicThemeColor::OnCreate() {
  FollowTheme(*this, [this](const Palette& palette) { Recolour(palette); });
}

void GraphicThemeColor::SetColor(PaletteColors color) {
  _color = color;
  if (const auto* themes = core::ProjectContext::GetInstance<GameThemeManager>())
    Recolour(themes->CurrentThemePalette());
}

void GraphicThemeColor::Recolour(const Palette& palette) {
  const bool usesTabletColour = _colorTablet != PaletteColors{} && core::ScreenUtils::IsTablet();
  const auto colour = palette.Find(usesTabletColour ? _colorTablet : _color);
  auto* graphic = node().Get<engine::Graphic>();
  if (colour && graphic) graphic->SetColour(*colour);
}

// --- ThemePictures

void ThemePictures::Describe(engine::Fields& fields) {
  const auto nameFor = [this](ThemeState theme) -> std::string& {
    return _names[static_cast<std::size_t>(theme)];
  };
  fields("sepia", nameFor(ThemeState::Sepia));
  fields("black", nameFor(ThemeState::Black));
  fields("color", nameFor(ThemeState::Color));
}

void ThemePictures::OnCreate() {
  auto& image = *node().Get<engine::Image>();
  for (std::string& name : _names)
    if (name.empty()) name = image.PictureName();
  FollowTheme(*this, [this, &image](const Palette&) {
    const auto theme = core::ProjectContext::Get<GameThemeManager>().CurrentTheme();
    image.SetPicture(_names[static_cast<std::size_t>(theme)]);
  });
}

// --- ButtonThemeColor

void ButtonThemeColor::Describe(engine::Fields& fields) {
  fields.Optional("button", _button);
  fields.Optional("text", _text);
  fields.Optional("icon", _icon);
  fields("type", _type);
  fields("updateThemeColor", _recoloursButton);
}

void ButtonThemeColor::OnCreate() {
  if (!_button) _button = node().Get<engine::Button>();
  if (_recoloursButton) {
    FollowTheme(*this, [this](const Palette& palette) { Recolour(palette); });
  } else if (const auto* themes = core::ProjectContext::GetInstance<GameThemeManager>()) {
    Recolour(themes->CurrentThemePalette());
  }
}

void ButtonThemeColor::Recolour(const Palette& palette) {
  const ColorsData::GameButtons& buttonColours = palette.Buttons;
  // indexed by ButtonType
  const std::array coloursByType{&buttonColours.DefaultButton, &buttonColours.TextButton,
                                 &buttonColours.SettingsButton, &buttonColours.WinTextButton};
  const ColorsData::ButtonColors& typeColours = *coloursByType[static_cast<std::size_t>(_type)];
  _pressedAlpha = typeColours.TextPressedA;
  if (!_recoloursButton || !_button) return;
  engine::StateColours colours = _button->Colours();
  colours.normal = colours.highlighted = colours.selected = typeColours.NormalColor;
  colours.pressed = typeColours.PressedColor;
  _button->SetColours(colours);
}

void ButtonThemeColor::OnPointerDown(engine::Pointer& pointer) {
  if (!pointer.isPrimary || !_button || !_button->IsInteractable()) return;
  _alphaBeforePress = _text ? _text->Alpha() : 1;
  if (_text) _text->SetAlpha(_pressedAlpha);
  if (_icon) _icon->SetAlpha(_pressedAlpha);
}

void ButtonThemeColor::OnPointerUp(engine::Pointer& pointer) {
  if (!pointer.isPrimary || !_alphaBeforePress) return;
  if (_text) _text->SetAlpha(*_alphaBeforePress);
  if (_icon) _icon->SetAlpha(1);
  _alphaBeforePress.reset();
}

}  // namespace ui
